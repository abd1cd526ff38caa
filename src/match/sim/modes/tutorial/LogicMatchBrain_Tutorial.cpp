/*
 * Runs the new player's side of the tutorial battle: a finished camp at the start, three times the
 * startup mana, and a step that heals the camp and the castle back to half. The director's
 * settings are plain fields, read whenever a card is checked, placed or spawned, so a change
 * counts from the next card on. Startup has to run before the steps, since it fills the list of
 * buildings that are healed.
 */
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"

#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicMatchBrain_Tutorial::spawnStartupActors() {
    LogicMatchCardDeck& deck = getCardDeck();
    const auto camp = SpawnCard(deck.FindCard(Const::ActorID_Camp), Vector2::fromInts(4, 15));
    auto* building = dynamic_cast<LogicBuilding*>(camp.get());
    // If no building comes out of the card, the list stays empty and the castle isn't healed
    // either.
    if (!building) return;
    building->AddBuffEffect(building->getTeamType(), building->getID(), tutorial_player_unit_hp_buff_id,
                            Const::BuffType_Hp_Max, INT32_MAX, IntFloat::fromInt(100), {});
    building->completeBuild();
    building->ForceStartBuffUpdate();
    _list_already_spawn_building = {building, getTownHallActor()};
    for (int i = 0; i < 2; ++i) deck.OnAddCamp();
}

void LogicMatchBrain_Tutorial::startGame() {
    LogicMatchBrain::startGame();
    // Set after the base has started, so this value stands: a startup value of 5 gives 15.
    _mana = IntFloat::three * RefMatchConfig::GetValueIntFloat(Const::MatchConfig_ManaStartup);
}

void LogicMatchBrain_Tutorial::doStep() {
    LogicMatchBrain::doStep();
    for (const auto& building : _list_already_spawn_building) {
        const IntFloat hp = building->getHp();
        const bool is_below_half = hp.toFloat() < building->getHpMax().toFloat() * 0.5f;
        // With a maximum of 1000 and 430 left this heals 70. At zero nothing is healed, so a
        // destroyed building isn't brought back.
        if (hp > IntFloat::zero && is_below_half) building->Heal(building->getHpMax() * IntFloat::half - hp, false);
    }
}

void LogicMatchBrain_Tutorial::RefillMana() {
    if (refill_mana_active) LogicMatchBrain::RefillMana();
}

// ---- spawning

GameConst::CheckSpawnResult::Enum LogicMatchBrain_Tutorial::canSpawnCard(const Shared<LogicMatchCard>& card) {
    constexpr auto refused = GameConst::CheckSpawnResult::card_is_null;
    const int ref_id = card ? card->getRefId() : 0;
    if ((block_camp && ref_id == Const::ActorID_Camp) || (block_mine && ref_id == Const::ActorID_Mine)) return refused;
    const auto result = LogicMatchBrain::canSpawnCard(card);
    if (result != GameConst::CheckSpawnResult::ok) return result;
    // Comes after the base check, so a card refused there uses up nothing. With a limit of 2, two
    // checks pass and the third is refused; a passing check counts whether or not a spawn follows.
    if (limit_count == 0) return refused;
    if (limit_count > 0) --limit_count;
    return result;
}

void LogicMatchBrain_Tutorial::LockSpawnPosition(Vector2 position, int rx, int ry) {
    is_lock_spawn_position = true;
    hold_spawn_position = position;
    range_x = rx;
    yrange_y = ry;
}

// Buildings are held by their cell.
void LogicMatchBrain_Tutorial::holdPlace(const LogicMatchCard& card, IntVector2& cell, Vector2& position) const {
    if (!is_lock_spawn_position) return;
    const LogicDominationData& grid = getMatchRoom().getDominationData();
    const auto type = card.getRefActor()->dominationType();
    // For type 0 the held point is a field position. For other types its coordinates are cell
    // numbers, cut to whole numbers, and the position is derived from that cell.
    cell = type == 0 ? grid.MakeCellPos(hold_spawn_position)
                     : IntVector2(hold_spawn_position.x.toInt(), hold_spawn_position.y.toInt());
    position = type == 0 ? hold_spawn_position : grid.MakeCellPosSnap(type, cell);
}

Ptr<LogicActor> LogicMatchBrain_Tutorial::SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) {
    if (card->getRefId() == Const::ActorID_TownHall) return LogicMatchBrain::SpawnCard(card, position);
    if (is_lock_spawn_position) {
        const int x = Random::Range(-range_x, range_x), y = Random::Range(-yrange_y, yrange_y);
        position = hold_spawn_position + Vector2::fromInts(x, y);
    } else if (first_spawn && _dic_unit_spawn_count.size() == 2) {
        // The startup camp counts as one kind. The first unit of another kind makes two, so the
        // next unlocked spawn, of whatever kind, lands here, once.
        first_spawn = false;
        position = Vector2::fromInts(15, 9);
    }
    ++_dic_unit_spawn_count[card->getRefId()];
    return LogicMatchBrain::SpawnCard(card, position);
}

// ---- the castle

int LogicMatchBrain_Tutorial::ProcessSync_Event_UpgradeLogicTownHall(const PlayEvent& event) {
    constexpr int refused = -1;
    const int tier = event.param_i;
    if (tier != 2) return refused;
    const int cost = getTierUpgradeCost(tier);
    // A cost of zero skips both the mana check and the payment. The refusals all come before mana
    // is taken.
    if ((cost > 0 && !canConsumeMana(cost)) || _town_hall_actor->isUpgrading()) return refused;
    if (cost > 0) ConsumeMana(Const::ManaConsumeType_Etc, cost);
    _town_hall_actor->startCommandUpgrade(getTimer().timeToFrameRound(townhall_build_time), tier);
    ++_revision;
    return 0;
}

}  // namespace tarnhold
