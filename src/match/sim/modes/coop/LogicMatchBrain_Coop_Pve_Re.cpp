/*
 * Runs one side of a cooperative match, either a player or the scripted enemy; most rules branch
 * on the team. Units that don't appear at once wait in _list_current_spawn_actor, which doStep
 * works off: players' units are placed directly on every client, the enemy's are requested as
 * spawn events. For players it also manages the hand, dealing cards to random places and moving
 * the queue up after each play. Random draws come from the room's source, so their number and
 * order must match on all clients.
 */
#include "match/sim/modes/coop/LogicMatchBrain_Coop_Pve_Re.h"

#include <algorithm>
#include <numeric>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck_Coop_Pve.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace Config = GameConst::CoopPvE::Config;
namespace PosIndex = GameConst::CoopPvE::PosIndex;

namespace {

constexpr int players = LogicMatchRoom_Coop_Pve_Re::team_type_player;

}  // namespace

// ---- its life

void LogicMatchBrain_Coop_Pve_Re::init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) {
    // Set before the base init, so that overrides called from there already find the room.
    _match_room_coop_pve = dynamic_cast<LogicMatchRoom_Coop_Pve_Re*>(&room);
    LogicMatchBrain::init(room, member);
}

bool LogicMatchBrain_Coop_Pve_Re::isAI() const {
    return _client_id == Const::AI_Client_ID;
}

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_Coop_Pve_Re::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_Coop_Pve>();
}

void LogicMatchBrain_Coop_Pve_Re::createCardDeck() {
    LogicMatchBrain::createCardDeck();
    if (_team_type != players) return;
    _list_unlock_view_index.resize(_card_deck->getConfigSlotCount());
    // These are the free places, 0 to n - 1, from which _sortPlayerDeckCard deals. The other side
    // has no visible hand and needs none.
    std::iota(_list_unlock_view_index.begin(), _list_unlock_view_index.end(), 0);
}

void LogicMatchBrain_Coop_Pve_Re::startGame() {
    LogicMatchBrain::startGame();
    // The mode's values follow the base start, so that they replace what it has set.
    _refill_mana_amount = RefCoopPvEConfig::GetValueIntFloat(Config::ingame_match_mana_refill_amount);
    _mana = RefCoopPvEConfig::GetValueIntFloat(Config::ingame_match_mana_startup);
    _mana_max = RefCoopPvEConfig::GetValueIntFloat(Config::ingame_mana_amount_max);
    _startUnlockCardNow();
    if (_team_type != players) _startGameAI();
}

void LogicMatchBrain_Coop_Pve_Re::doStep() {
    LogicMatchBrain::doStep();
    _doStep_Match();
}

// ---- costs and limits

GameConst::CheckSpawnResult::Enum LogicMatchBrain_Coop_Pve_Re::canSpawnCard(const Shared<LogicMatchCard>& card) {
    // A card locked by the mode is turned down with its own result before the general checks run.
    if (card && card->isLock_Mode()) return GameConst::CheckSpawnResult::coop_wating_card;
    return LogicMatchBrain::canSpawnCard(card);
}

int LogicMatchBrain_Coop_Pve_Re::getTrainingCost(const Row<RefActor>& ref_actor) const {
    const auto rule = ref_actor && _team_type == players ? RefCoopPvECard::getCoopCard(ref_actor->id) : nullptr;
    // Without a rule there is nothing to replace, and a unit that is free stays with the base cost
    // even if its rule names one. A missing ref_actor also ends here, as it leaves no rule.
    if (!rule || ref_actor->training_cost == 0) return LogicMatchBrain::getTrainingCost(ref_actor);
    // The discount is applied to the mode's cost: 4 at a rate of 0.5 becomes 2.
    return (IntFloat::fromInt(rule->training_cost) * getTrainingCostDiscountRate(ref_actor->tier)).toInt();
}

int LogicMatchBrain_Coop_Pve_Re::getSpawnCount(const Row<RefActor>& ref_actor) const {
    // Only players' cards bring groups; the enemy's numbers are in its spawn plan instead.
    if (_team_type != players || ref_actor->type == Const::ActorType_Hero) return 1;
    const auto rule = RefCoopPvECard::getCoopCard(ref_actor->id);
    return rule ? rule->spawn_count : 1;
}

IntFloat LogicMatchBrain_Coop_Pve_Re::getMaxPopulation() const {
    // The enemy is in effect free of the population limit, so it can't hold back a wave.
    if (_team_type != players) return IntFloat::maxValue;
    return RefCoopPvEConfig::GetValueIntFloat(Config::ingame_population_max) + rune_param().add_population_limit();
}

int LogicMatchBrain_Coop_Pve_Re::getCardGrowthLevel(const LogicMatchCard& card) const {
    return _team_type == players ? LogicMatchBrain::getCardGrowthLevel(card) : card.getLevel();
}

// The level of the other side's castle doesn't count.
IntFloat LogicMatchBrain_Coop_Pve_Re::getRefBasePowerParam(const RefActorBasePower& power, int paramIndex) const {
    return power.GetParam(paramIndex);
}

// Bosses wait until the wave's time begins.
float LogicMatchBrain_Coop_Pve_Re::preTranslateDeployDuration(const RefActor& ref_actor) const {
    if (ref_actor.role_type != Const::ActorRoleType_Coop_Boss)
        return LogicMatchBrain::preTranslateDeployDuration(ref_actor);
    return getTimer().frameToTime(_match_room_coop_pve->getWaitDelayFrame());
}

// ---- cards that bring several units

Ptr<LogicActor> LogicMatchBrain_Coop_Pve_Re::SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) {
    // A card for 3 units places one now and reserves 2. The index end marks them as bound to the
    // stored position instead of one of the room's numbered places.
    const int count = card->getSpawnCount();
    if (count > 1) {
        SpawnActorInfo& following =
            _reserveSpawnActor(_list_current_spawn_actor, card->getRefId(), count - 1, PosIndex::end, 0);
        // The delay and the position are set right away, while the reference is valid; it leads
        // into the plan and may not outlive its next change.
        following.setSpawnDelay(_match_room_coop_pve->getAiSpawnDelayFrame());
        following.setSpawnPos(position);
        return placeUnit(card, position);
    }
    const Ptr<LogicActor> actor = LogicMatchBrain::SpawnCard(card, position);
    // While a skip is being processed, a player's single unit is removed as soon as it has
    // spawned.
    if (_team_type == players && _match_room_coop_pve->isProcessingSkip()) actor->ForceErase();
    return actor;
}

Ptr<LogicActor> LogicMatchBrain_Coop_Pve_Re::placeUnit(const Shared<LogicMatchCard>& card, Vector2 position) {
    // The unit gets an ID from this brain, enters the field at its position and cell, and is then
    // counted for its card. _doStep_Match comes here for each follower, so the whole group is
    // counted.
    LogicActor& actor = _match_room->getActorFactory().createActor(card, _team_type, GenerateActorID());
    getField().spawnActor(actor, position, getDominationData().MakeCellPos(position));
    InformWhenRevealed(actor);
    _card_deck->addFieldCountCard(card->getRefActor(), 1);
    return &actor;
}

void LogicMatchBrain_Coop_Pve_Re::OnReturnCompleted(LogicActor& actor) {
    LogicMatchBrain::OnReturnCompleted(actor);
    // The room hears of it only after the base has finished the return.
    _match_room_coop_pve->onCharacterGone(actor);
}

// All clients do so in the same frame, without a play event.
void LogicMatchBrain_Coop_Pve_Re::spawnCardPlayer(const Shared<LogicMatchCard>& card, Vector2 position) {
    // Nothing is sent here, so the position must come out the same everywhere; that is why scatter
    // uses the room's source. If no safe place is found, the scattered position stands.
    position = scatter(position);
    Ptr<NavMesh2D_Triangle> triangle;
    Vector2 safe;
    if (getField().getNavMesh().FindClosestSafePosition(position, triangle, safe)) position = safe;
    placeUnit(card, position);
}

Vector2 LogicMatchBrain_Coop_Pve_Re::scatter(Vector2 position) {
    PrivateRandom& random = _match_room->getRandom();
    // The upper bound is left out, so each offset runs from -3 to 2. Two statements fix the order
    // of the draws, x before y.
    position.x += IntFloat::fromInt(random.Next(-3, 3));
    position.y += IntFloat::fromInt(random.Next(-3, 3));
    return position;
}

// ---- what is still to be released

SpawnActorInfo& LogicMatchBrain_Coop_Pve_Re::_reserveSpawnActor(SpawnPlan& plan, int ref_id, int count, int pos_index,
                                                                int partition_index) {
    // Units of the same kind, place and partition share one entry, so reserving 2 and then 3
    // leaves a single entry with a count of 5.
    auto info = std::ranges::find_if(plan, [&](const SpawnActorInfo& i) {
        return i.ref_id == ref_id && i.pos_index == pos_index && i.partition_index == partition_index;
    });
    if (info == plan.end()) info = plan.emplace(info, ref_id, pos_index, partition_index);
    info->AddSpawnCount(count);
    return *info;
}

Vector2 LogicMatchBrain_Coop_Pve_Re::getSpawnPos(const SpawnActorInfo& spawn_info) const {
    if (spawn_info.pos_index == PosIndex::end) return spawn_info.spawn_pos;
    return _match_room_coop_pve->getMatchPos(spawn_info.pos_index);
}

// Units may spawn others, so the plan can grow meanwhile.
void LogicMatchBrain_Coop_Pve_Re::_doStep_Match() {
    SpawnPlan& plan = _list_current_spawn_actor;
    // An index is used instead of an iterator, and plan[i] is looked up anew each time, because a
    // spawn may add entries and move the existing ones.
    for (std::size_t i = 0; i < plan.size(); ++i) {
        // With a delay of 3, the entry is ready in the third step; with 0, at once.
        if (!plan[i].doStep()) continue;
        const int ref_id = plan[i].ref_id;
        // Taken off before the unit is placed. An entry of 2 goes to 1, then to 0, and is erased
        // below. A player's unit whose card isn't found uses up its turn all the same.
        const int count = plan[i].count--;
        if (_team_type == players) {
            if (const auto card = _card_deck->FindCard(ref_id)) spawnCardPlayer(card, getSpawnPos(plan[i]));
        } else {
            // Only the enemy waits again after each unit. Once a player's first delay is over, the
            // rest of the group follows one per frame.
            plan[i].setSpawnDelay(_match_room_coop_pve->getAiSpawnDelayFrame());
            const Vector2 position = scatter(getSpawnPos(plan[i]));
            if (count > 0) reqEventSpawnCardAI(ref_id, 1, position);
        }
    }
    // Erasing waits until the loop is done, since it would shift the entries still to be visited.
    std::erase_if(plan, [](const SpawnActorInfo& info) { return info.count < 1; });
}

// ---- the players' hand

int LogicMatchBrain_Coop_Pve_Re::ProcessSync_Event_AddDeckItem(const PlayEvent& event) {
    const int result = LogicMatchBrain::ProcessSync_Event_AddDeckItem(event);
    // The slot is in the last two digits of the parameter: 203 means slot 3. An event that was
    // refused must not use up a place.
    if (result == 0 && _team_type == players) _sortPlayerDeckCard(event.param_i % 100);
    return result;
}

int LogicMatchBrain_Coop_Pve_Re::ProcessSync_Event_SpawnActor(const PlayEvent& event) {
    const int result = LogicMatchBrain::ProcessSync_Event_SpawnActor(event);
    if (result == 0 && _team_type == players) _rearrangementPlayerDeckCard(event.param_i);
    return result;
}

// Cards are dealt to random places.
void LogicMatchBrain_Coop_Pve_Re::_sortPlayerDeckCard(int slot_index) {
    // Cards beyond the configured slots have no place in the hand or the queue.
    if (slot_index >= _card_deck->getConfigSlotCount()) return;
    // A drawn place is removed from the list, so no two cards share one: from 0, 1, 2, 3 a draw at
    // index 2 gives place 2 and leaves 0, 1, 3. There may be no more cards to deal than places
    // left.
    const int at = _match_room->getRandom().Next(0, static_cast<int>(_list_unlock_view_index.size()));
    _card_deck->changeCardViewIndex(_list_unlock_view_index.at(at), *_card_deck->getCards()[slot_index]);
    _list_unlock_view_index.erase(_list_unlock_view_index.begin() + at);
}

// The played card goes to the end of the queue, and the first card that waits comes into the hand instead. This takes
// effect with the spawn itself: two cards played at once must not claim the same places.
void LogicMatchBrain_Coop_Pve_Re::_rearrangementPlayerDeckCard(int spawn_card_id) {
    const int places = _card_deck->getConfigSlotCount(), hand = _card_deck->getUseSlotCount();
    const LogicMatchCardDeck::Cards cards = _card_deck->getCards(places);
    const auto played =
        std::ranges::find_if(cards, [&](const auto& card) { return card && card->getRefId() == spawn_card_id; });
    if (played == cards.end()) return;  // the hero, or what everybody has
    // Remembered before the loop, which gives the played card a new place.
    const int free_place = (*played)->getViewIndex();
    if (free_place >= places) return;
    // With 8 places, a hand of 4 and a card played from place 1, that card goes to 7, the one at 4
    // comes to 1, and 5, 6, 7 move up to 4, 5, 6. Places 0, 2 and 3 stay, so each place still has
    // one card.
    for (const auto& card : cards) {
        if (!card) continue;
        const int place = card->getViewIndex();
        if (card == *played)
            _card_deck->changeCardViewIndex(places - 1, *card);
        else if (place >= hand)
            _card_deck->changeCardViewIndex(place == hand ? free_place : place - 1, *card);
    }
    // Listeners are told only when all cards have moved, and learn which place was refilled.
    _event_bridge.invokeValue(LogicEventConst::Brain::custom_event_co_op_move_card, free_place);
}

void LogicMatchBrain_Coop_Pve_Re::hashState(StateHash& hash) const {
    LogicMatchBrain::hashState(hash);
    hash.add(_ai_mode_level, _reserve_add_mana);
    // Both plans are hashed in their order, with the waiting times and positions, because each of
    // these decides when and where a unit will appear.
    for (const SpawnPlan* plan : {&_list_current_spawn_actor, &_list_reserve_spawn_actor})
        for (const SpawnActorInfo& info : *plan)
            hash.add(info.ref_id, info.count, info.pos_index, info.partition_index, info.remain_spawn_frame,
                     info.spawn_pos);
    for (const int place : _list_unlock_view_index) hash.add(place);
}

}  // namespace tarnhold
