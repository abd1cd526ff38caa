/*
 * Fits the common brain to a practice stage: cards, mana, deploy and revive times come from the
 * stage and the mode's settings, and where a setting is zero the usual value stays. Mana for a
 * wave row is paid on the frame on which the opponent sends that row. For this the brain keeps its
 * own copy of the list and its own due frame, but reads the position from the room's
 * wave_sequence, which it doesn't change.
 */
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_Player.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/cards/LogicMatchCardDeck_SingleMode.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RuneState.h"
#include "refdata/modes/RefSingleMode.h"

namespace tarnhold {

void LogicMatchBrain_SingleMode_Player::init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) {
    LogicMatchBrain::init(room, member);
    _match_room_singlemode = getMatchRoom<LogicMatchRoom_SingleMode>();
    _mana = IntFloat::zero;
    // A stage without rows leaves the list empty here, and startGame() then throws when it asks
    // for the first row.
    if (const auto* waves =
            RefSingleModeWave::GetWaveList(_match_room_singlemode->chapter_id(), _match_room_singlemode->stage_id()))
        _ref_wave_list = *waves;
    UnlockCardNow_SelectedCard();
}

void LogicMatchBrain_SingleMode_Player::InitRuneOption(const Shared<BattleCardItem>&) {
    // The hero card is ignored: the parameter object exists, but it is built on a default rune
    // state.
    hero_rune_param = std::make_unique<LogicBattleRuneParam>(makeShared<RuneState>());
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_SingleMode_Player::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_SingleMode>();
}

// The first six different cards go into the hand, and later ones are left out. Entries 4, 0, 4, 9
// put 4 in slot 0 and 9 in slot 1. The hero is handed to the deck apart from these and takes no
// slot. The cast holds because makeCardDeck() makes that type.
void LogicMatchBrain_SingleMode_Player::UnlockCardNow_SelectedCard() {
    constexpr std::size_t hand_slots = 6;
    std::vector<int> ids;
    for (const auto& entry : _match_room_singlemode->arr_user_decks())
        if (entry->card_id > 0 && std::ranges::find(ids, entry->card_id) == ids.end()) ids.push_back(entry->card_id);

    const int hero_id = _match_room_singlemode->ref_single_mode().user_hero_ref_id;
    if (hero_id > 0) dynamic_cast<LogicMatchCardDeck_SingleMode&>(getCardDeck()).UpdateValidHero(hero_id);
    for (std::size_t slot = 0; slot < std::min(ids.size(), hand_slots); ++slot)
        UnlockCardNow(static_cast<int>(slot), ids[slot]);
}

void LogicMatchBrain_SingleMode_Player::startGame() {
    LogicMatchBrain::startGame();
    // Set after the base has started, so that the stage's values replace those it may have put
    // there.
    _mana = IntFloat::fromInt(_match_room_singlemode->ref_single_mode().start_mana);
    _refill_mana_amount =
        IntFloat::fromInt(RefSingleModeConfig::GetValue(GameConst::SingleMode::Config::single_mode_castle_mana));
    _refill_mana_amount_boost1 = _refill_mana_amount_boost2 = IntFloat::zero;
    ResetNextWaveTime(_ref_wave_list.at(0)->time);
}

int LogicMatchBrain_SingleMode_Player::GetSlotDeckId(int slot_index) const {
    return _match_room_singlemode->getUserDeckId(slot_index);
}

// ---- mana

IntFloat LogicMatchBrain_SingleMode_Player::getRefillManaDelta() const {
    const IntFloat amount = _match_room_singlemode->mode_cfg_refill_mana_amount;
    return amount != IntFloat::zero ? amount : LogicMatchBrain::getRefillManaDelta();
}

int LogicMatchBrain_SingleMode_Player::frameAfter(int delay_time) const {
    const int frame = getTimer().futureFrameRound(static_cast<float>(delay_time));
    // Frame 0 means that nothing is due, so a first wave at time 0 has to be moved to frame 1 or
    // its mana would never come.
    return frame == 0 ? 1 : frame;
}

void LogicMatchBrain_SingleMode_Player::doStep() {
    LogicMatchBrain::doStep();
    doStep_SingleMode_Step();
}

// The opponent's brain counts the waves; it steps after this one.
void LogicMatchBrain_SingleMode_Player::doStep_SingleMode_Step() {
    if (_next_wave_frame == 0 || getFrame() < _next_wave_frame) return;
    // Because of that order the sequence still names the row about to be sent: 1 pays the first
    // row. If the opponent stepped first, the player would get the mana of the row after, and the
    // last payment would run past the end of the list.
    const std::size_t next = _match_room_singlemode->wave_sequence;
    AddMana(IntFloat::fromInt(_ref_wave_list.at(next - 1)->gain_mana), MatchLog_Summery::ManaGainType::Unknown);
    // As an index from 0, next is already the following row. Its frame is worked out as in the
    // opponent's startWave(), which keeps the two brains together.
    if (next < _ref_wave_list.size())
        _next_wave_frame = getTimer().futureFrameRound(
            static_cast<float>(_ref_wave_list[next]->time - _match_room_singlemode->elapsedSeconds()));
    else
        _next_wave_frame = 0;
}

// ---- what the mode sets in place of the rows

float LogicMatchBrain_SingleMode_Player::preTranslateDeployDuration(const RefActor& ref_actor) const {
    // Stays 0 for other actor types, which therefore keep the time of their own row.
    float seconds = 0;
    if (ref_actor.type == Const::ActorType_Building) seconds = _match_room_singlemode->mode_cfg_building_time;
    if (ref_actor.type == Const::ActorType_Character) seconds = _match_room_singlemode->mode_cfg_deploy_time;
    return seconds > 0 ? seconds : ref_actor.deploy_time;
}

int LogicMatchBrain_SingleMode_Player::getHeroReviveFrame(const RefHero& ref_hero) const {
    const float mode_time = _match_room_singlemode->mode_cfg_hero_revive_time;
    const float seconds = mode_time != 0 ? mode_time : ref_hero.revive_time;
    const IntFloat discount = getAbilityParam1(GameConst::MatchAbility::Type::hero_revive_time);
    if (discount == IntFloat::zero) return getTimer().timeToFrameRound(seconds);
    // The discount is a fraction of the time: 20 seconds with 0.25 become 15.
    return getTimer().timeToFrameRound((IntFloat(seconds) * (IntFloat::one - discount)).toFloat());
}

IntFloat LogicMatchBrain_SingleMode_Player::CalcHeroRefillHpRatioInDeck(const RefHero& ref_hero) const {
    const IntFloat ratio = _match_room_singlemode->mode_cfg_hero_refill_hp_ratio;
    return ratio != IntFloat::zero ? ratio : ref_hero.refill_hp_ratio_on_deck;
}

int LogicMatchBrain_SingleMode_Player::ProcessSync_Event_SpawnActor_Spell(const Shared<LogicMatchCard_Spell>& card,
                                                                          Vector2 position) {
    // The stage's cool time must be on the card before it starts below. It starts only on result
    // 0, so a cast that returns something else costs no waiting.
    card->RenewCoolTime(IntFloat::fromInt(_match_room_singlemode->ref_single_mode().spell_cooltime));
    const int result = LogicMatchBrain::ProcessSync_Event_SpawnActor_Spell(card, position);
    if (result == 0) card->StartCoolTime();
    return result;
}

// ---- the end

void LogicMatchBrain_SingleMode_Player::ForceSurrendEvent() {
    getPlayEventMaker().sendSurrender();
}

void LogicMatchBrain_SingleMode_Player::OnBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker) {
    LogicMatchBrain::OnBuildingDestroyed(building, attacker);
    // The mirror of the opponent's check: here the player loses the building they had to guard,
    // and gives up.
    if (_match_room_singlemode->battle_end_type() == GameConst::SingleMode::BattleEndType::defence_in_time &&
        building.getRefId() == _match_room_singlemode->ref_single_mode().battle_end_param)
        ForceSurrendEvent();
}

void LogicMatchBrain_SingleMode_Player::hashState(StateHash& hash) const {
    LogicMatchBrain::hashState(hash);
    // The script frame is left out, since no rule depends on it.
    hash.add(_next_wave_frame);
}

}  // namespace tarnhold
