/*
 * Passes the player's deploys and abilities to the base class and shows on the screen what came of
 * them. An accepted deploy gets a ghost under its request id, which the synced event later
 * removes; a refused one is looked up in a table for its text, sound and hint. The object owns the
 * input machine, which updateRealtime() runs, and the ghosts, which doStep() checks for their
 * time-out.
 */
#include "match/client/input/MatchClient_PlayEventMaker.h"

#include "app/sound/SoundControl.h"
#include "core/constants/Const.h"
#include "match/client/BattleHud.h"
#include "match/client/MatchClient.h"
#include "match/client/input/MatchClientInputFSM.h"
#include "match/client/input/MatchClientInputModule.h"
#include "match/client/input/MatchClientWaitSpawn.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/popups/UIInform.h"
#include "ui/framework/popups/UIPopupRoot.h"

namespace tarnhold {

namespace {

// How the player learns that a card can't be played.
struct SpawnRefusal {
    enum Form { toast, bubble };
    static constexpr int no_slot = -1;

    int result;
    const char* text;
    Form form;
    // Null for a refusal that stays silent.
    const char* sound = nullptr;
    int attention = no_slot;  // the slot of the hand that would help
    // Starts the sound even while it is still playing.
    bool sound_overlaps = false;
};

constexpr const char *cooltime_sound = "snd_ui_ingame.sys_cooltime", *camp_sound = "snd_ui_ingame.sys_camp",
                     *mana_sound = "snd_ui_ingame.sys_mana";

namespace Spawn = GameConst::CheckSpawnResult;

// Searched by result; one that isn't listed, such as ok, shows nothing. not_enough_mana_for_mine
// has the text and sound of not_enough_mana, but draws attention to no slot.
constexpr SpawnRefusal spawn_refusals[] = {
    {Spawn::limit_deploy_count, "ALARM_BATTLE_LIMIT_DEPLOY_CNT", SpawnRefusal::toast, cooltime_sound,
     SpawnRefusal::no_slot, true},
    {Spawn::reach_max_population, "ALARM_BATTLE_SUPPLY", SpawnRefusal::bubble, nullptr, BattleHud::camp_slot},
    {Spawn::need_more_camp, "ALARM_BATTLE_MORECAMP", SpawnRefusal::bubble, camp_sound, BattleHud::camp_slot},
    {Spawn::not_enough_mana, "ALARM_BATTLE_MANA", SpawnRefusal::bubble, mana_sound, BattleHud::mine_slot},
    {Spawn::not_enough_builder, "ALARM_BATTLE_NOT_ENOUGH_BUILDER", SpawnRefusal::toast},
    {Spawn::cooltime, "ALARM_BATTLE_COOLTIME", SpawnRefusal::toast, cooltime_sound},
    {Spawn::not_enough_mana_for_mine, "ALARM_BATTLE_MANA", SpawnRefusal::bubble, mana_sound},
    {Spawn::cannot_dominate, "ALARM_BATTLE_CRYSTALS", SpawnRefusal::bubble},
};

}  // namespace

Shared<MatchClient_PlayEventMaker> MatchClient_PlayEventMaker::create(MatchClient& match_client) {
    return makeShared<MatchClient_PlayEventMaker>(match_client);
}

MatchClient_PlayEventMaker::MatchClient_PlayEventMaker(MatchClient& match_client)
    : _match_client(match_client),
      _input_fsm(MatchClientInputFSM::create(match_client)),
      _wait_spawn(MatchClientWaitSpawn::create(match_client)) {}

void MatchClient_PlayEventMaker::start() {
    // The brain has to be bound first, since the input states reach it through this object.
    init(_match_client.getPlayerBrain());
    _input_fsm->start();
}

void MatchClient_PlayEventMaker::stop() {
    // Input ends first, so that no touch can add another ghost after the reset.
    _input_fsm->stop();
    _wait_spawn->reset();
}

void MatchClient_PlayEventMaker::restart() {
    _send_surrender = false;  // it may have been lost with the link
    // The brain stays bound from start(), so only the input has to begin again.
    _input_fsm->start();
}

void MatchClient_PlayEventMaker::updateRealtime() {
    _input_fsm->run();
}

// ---- inside the room's step, which nothing of the screen may cut short

void MatchClient_PlayEventMaker::doStep() {
    guarded("ghosts", [this] { _wait_spawn->updateFixed(); });
}

void MatchClient_PlayEventMaker::onPlayEventSynced(const Shared<PlayEvent>& event) {
    // param_v2.x carries the request id under which the ghost was filed; 0 is passed over as no
    // request.
    if (event->type != SyncConst::Event_SpawnActor || event->param_v2.x == 0) return;
    guarded("ghosts", [&] { _wait_spawn->remove(event->param_v2.x); });
}

void MatchClient_PlayEventMaker::customShowInform(int show_type, std::initializer_list<int> values) {
    // An empty list is turned away because the first value is read below. Further values are
    // ignored: {50, 3} moves 50.
    if (show_type != GameConst::CustomShowInformType::coop_time_bonus_mana || values.size() == 0) return;
    guarded("bonus mana", [&] { battleHud().moveManaCoop(*values.begin()); });
}

// ---- commands

Spawn::Enum MatchClient_PlayEventMaker::spawnActor(const Shared<LogicMatchCard>& card, Vector2 field_pos,
                                                   IntVector2 cell_position, int) {
    // The id that the caller gives is ignored. A new one goes both to the command and to the
    // ghost, which is how the synced event finds that ghost again.
    const int req_id = generateReqID();
    const auto result = LogicPlayEventMaker::spawnActor(card, field_pos, cell_position, req_id);
    // The result is settled before the ghost is made, and the caller gets it unchanged in either
    // case.
    if (result == Spawn::ok)
        guarded("ghosts", [&] { _wait_spawn->spawn(*card, field_pos, req_id); });
    else
        informSpawnActorResult(result);
    return result;
}

int MatchClient_PlayEventMaker::addAbility(int ability_id) {
    const int result = LogicPlayEventMaker::addAbility(ability_id);
    informAddAbilityResult(result);
    return result;
}

void MatchClient_PlayEventMaker::informSpawnActorResult(Spawn::Enum result) const {
    const auto* refusal = std::ranges::find(spawn_refusals, result, &SpawnRefusal::result);
    if (refusal == std::end(spawn_refusals)) return;

    const std::string text = StringManager::FindUIString(refusal->text);
    if (refusal->form == SpawnRefusal::toast) {
        UIInform::Single(UIInform::Type_Warn, text);
    } else {
        // The bubble stands at the touch that was found last, converted from screen pixels to the
        // coordinates of the popup root.
        const Float2 touch = _match_client.getInputModule()->getTouchedScreenPosition();
        UIPopupRoot::SpawnTargetState(text, "", engine::toLocal(UIPopupRoot::instance()->node(), touch), 1);
    }
    const auto place = battleHud().battleScreen();
    // Repeated taps without enough mana don't stack the sound while it plays; limit_deploy_count,
    // the one entry with sound_overlaps, starts it each time.
    if (refusal->sound && (refusal->sound_overlaps || !SoundControl::IsPlayingGroupSound(refusal->sound, place)))
        SoundControl::PlayGroupSound(refusal->sound, place);
    if (refusal->attention != SpawnRefusal::no_slot) battleHud().StartAttentionEffect(refusal->attention);
}

// Faults of the tables, which no player should meet.
void MatchClient_PlayEventMaker::informAddAbilityResult(int result) {
    // Results other than these two show nothing here.
    if (result == GameConst::CheckAbilityResult::not_found_ability)
        UIInform::Single(UIInform::Type_Warn, "#RefCoopAbility 없음!!!");
    if (result == GameConst::CheckAbilityResult::player_ability_null)
        UIInform::Single(UIInform::Type_Warn, "#_ability_manager null!!");
}

}  // namespace tarnhold
