// Commands of the member: from a confirmed frame to their effect. Received events may hold anything; what is
// refused is refused alike on all clients, before anything is paid.

#include <algorithm>

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchEventRecorder.h"
#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/MatchConfig.h"
#include "match/sim/Placement.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace Spawn = GameConst::CheckSpawnResult;
namespace Event = LogicEventConst::Brain;
using namespace Const;

// ---- requesting and reserving

void LogicMatchBrain::reqPlayEvent(int type, std::initializer_list<PlayEventValue> values) {
    // Only queues the request; nothing in the match changes here. The effect comes when the event
    // returns inside a sync frame and ProcessSync applies it, so a caller can't count on the
    // result right after this call.
    _play_event_req_container->add(PlayEvent::createReq(type, values));
}

void LogicMatchBrain::reserveSync(const SyncFrameMember& member) {
    // Frames are only stored here. ProcessReservedSync later takes each one out by its number, so
    // receiving a frame and applying it are separate steps.
    for (const auto& frame : member.frame_list) _play_event_container->reserveFrame(frame);
}

void LogicMatchBrain::ProcessReservedSync(int frame) {
    // A number without a reserved frame is skipped silently.
    if (const auto sync_frame = _play_event_container->getFrame(frame)) ProcessSync(*sync_frame);
}

// One bad event of one peer must not stop the frame.
void LogicMatchBrain::ProcessSync(const SyncFrame& sync_frame) {
    // The guard sits inside the loop, around one event at a time, so the events after a throwing
    // one are still applied, in list order.
    for (const auto& event : sync_frame.event_list) guarded("play event", [&] { ProcessSync_Event(event); });
}

// ---- applying

void LogicMatchBrain::ProcessSync_Event(const Shared<PlayEvent>& event) {
    // The event is applied first, then the maker is told of it whether it was accepted or refused,
    // and only a result of 0 reaches the recorder. If applyEvent throws, as it does for an unknown
    // type, neither of the later steps runs.
    const int result = applyEvent(event);
    _play_event_maker->onPlayEventSynced(event);
    if (result == 0) _match_room->getEventRecorder().record_ProcessPlayEvent(*this, *event);
}

// Returns 0 for an applied event. Any other value keeps it out of the recorder: a refusal code
// from the handler, or -1 where there is nothing to record.
int LogicMatchBrain::applyEvent(const Shared<PlayEvent>& event) {
    constexpr int not_recorded = -1;
    switch (event->type) {
        case SyncConst::Event_SpawnActor:
            return ProcessSync_Event_SpawnActor(*event);
        case SyncConst::Event_Camera_Work:
            // Camera work is handed to the listeners of the bridge and changes nothing in this
            // class, hence the result that keeps it out of the record.
            _event_bridge.invokeValue(Event::custom_play_event, event);
            return not_recorded;
        case SyncConst::Event_UpgradeTownHall:
            return ProcessSync_Event_UpgradeLogicTownHall(*event);
        case SyncConst::Event_Custom:
            return ProcessSync_Event_Custom(event);
        case SyncConst::Event_ControlHero:
            return ProcessSync_Event_ControlHero(event);
        case SyncConst::Event_Emotion:
            return ProcessSync_Event_Emotion(event);
        case SyncConst::Event_AddDeckItem_Random:
            return ProcessSync_Event_AddDeckItemRandom(*event);
        case SyncConst::Event_AddDeckItem:
            return ProcessSync_Event_AddDeckItem(*event);
        case SyncConst::Event_Surrender:
            return ProcessSync_Event_Surrender();
        case SyncConst::Event_Changed_RandomSpell:
            return ProcessSync_Event_ChangedRandomSpell(*event, false);
        case SyncConst::Event_Changed_RandomSpell_Use:
            return ProcessSync_Event_ChangedRandomSpell(*event, true);
    }
    // Every case above returns, so this is reached only by a type that has none. A new event type
    // needs its own case or it ends here.
    throw ArgumentError(formatText("unkown play event type : {0}", event->type));
}

int LogicMatchBrain::ProcessSync_Event_Emotion(const Shared<PlayEvent>& event) {
    _event_bridge.invokeValue(Event::custom_event_emotion, event);
    // The frame of the last emotion is kept in match frames, not in wall time.
    _last_use_emotion = getFrame();
    // Only the last four decimal digits go to the record: 1230045 % 10000 gives 45. The listeners
    // above get the event with the full number.
    _match_room->record_UseEmotion(*this, event->param_i % 10000);
    return 0;
}

// The other team's castle counts as the destroyer of this one.
int LogicMatchBrain::ProcessSync_Event_Surrender() {
    const Ptr<LogicActor> winner = _match_room->getTeamTownHall(getOpponentTeamType());
    // The kill is recorded before the match is ended. Without a town hall there is nothing to
    // record, but the surrender still ends the match.
    if (_town_hall_actor) _match_room->getEventRecorder().record_Killed(winner, *_town_hall_actor);
    _match_room->processMatchEnd_Surrender(_member_id);
    return 0;
}

int LogicMatchBrain::ProcessSync_Event_Custom(const Shared<PlayEvent>& event) {
    using namespace GameConst::SyncEventCustom;
    // One integer carries both the kind of custom event and its value. A kind without a case below
    // falls through to the last return and counts as applied, so it is recorded too.
    const auto [type, value] = decompositeParamIValue(event->param_i);
    switch (type) {
        case Type::select_ability_start:
            _event_bridge.invokeValue(Event::custom_event_start_select_ability, event);
            return 0;
        case Type::select_ability_end:
            // The choice is taken only if there is an ability manager, at least one selection is
            // left and the manager accepts the value as next. This stops a repeated or invented
            // event from giving an ability that was not offered.
            if (!_ability_manager || _ability_manager->getRemainSelectCount() < 1 || !_ability_manager->isNext(value))
                return GameConst::CheckAbilityResult::player_ability_null;
            // Each accepted choice uses up one selection, so a second event for the same offer
            // fails the count check once none remain.
            _ability_manager->addRemainSelectCount(-1);
            return _play_event_maker->addAbility(value);
        case Type::change_card_view_idnex: {
            // The same integer is split a second way here, into three parts, and the third index
            // travels in param_f because param_i has no room left.
            const auto [same_type, move_index, target_index] = decompositeParamIValue2(event->param_i);
            _card_deck->changeViewIndex(move_index, target_index, toInt32(event->param_f));
            return 0;
        }
    }
    return 0;
}

int LogicMatchBrain::ProcessSync_Event_ChangedRandomSpell(const PlayEvent& event, bool is_use) {
    // The last digit is the slot and the rest is the id to stand for: 1234 gives slot 4 and id
    // 123. The remainder of a negative number is zero or negative in C++, so the check below must
    // look for values under 0 as well.
    const int slot = event.param_i % 10;
    const auto& cards = _card_deck->getCards();
    if (slot < 0 || slot >= static_cast<int>(cards.size())) return 1;
    // The slot only has to exist: there is one such card.
    const auto card =
        std::dynamic_pointer_cast<LogicMatchCard_Spell_Random>(_card_deck->FindRealCard(ActorID_Spell_Random));
    // A missing card or an id that standFor turns down ends the event before Use, so a refused
    // change never uses the card. An accepted one raises the revision and informs the listeners in
    // both modes.
    if (!card || !card->standFor(event.param_i / 10)) return 1;
    if (is_use) card->Use();
    _card_deck->addRevision();
    _event_bridge.invoke(Event::custom_event_change_random_spell);
    return 0;
}

// ---- cards for the hand

int LogicMatchBrain::canAddDeck(int card_index, int slot_index, bool also_hero) const {
    // The checks run in this order because each makes the next one possible: the index must be in
    // range before the entry is read, and the entry must be present and known before its id and
    // row are used. Results are 1 for the card, 2 for a slot out of range, 3 for a slot that takes
    // no card, 4 for a card already there and 6 for a tier above the member's.
    if (card_index < 0 || card_index >= static_cast<int>(_deck_list.size())) return 1;
    if (!_deck_list[card_index] || !_deck_list[card_index]->isKnown()) return 1;
    if (slot_index < 0 || slot_index >= static_cast<int>(_card_deck->getCards().size())) return 2;
    if (!_card_deck->CanAddDeck(slot_index)) return 3;
    const int ref_id = _deck_list[card_index]->ref_id;
    // The flag chooses the lookup that decides whether the card is already there: FindCard for the
    // random way, FindRealCard for the paid one.
    if (also_hero ? _card_deck->FindCard(ref_id) : _card_deck->FindRealCard(ref_id)) return 4;
    return _deck_list[card_index]->ref_data()->tier > _tier ? 6 : 0;
}

int LogicMatchBrain::canAddDeck(int card_index, int slot_index) const {
    // The cost is looked up only after the index has passed, since a bad one would read outside
    // the deck list. Code 5, too little mana, comes last.
    const int refused = canAddDeck(card_index, slot_index, false);
    if (refused != 0) return refused;
    return canConsumeMana(toInt32(getUnlockCost(_deck_list[card_index]))) ? 0 : 5;
}

int LogicMatchBrain::ProcessSync_Event_AddDeckItem(const PlayEvent& event) {
    // Card and slot share one number: 305 is card 3 for slot 5. _startUnlockCardNow packs it the
    // same way, so both must change together. A negative number is caught by canAddDeck: -1 gives
    // card 0 and slot -1, which is refused with 2.
    const int card_index = event.param_i / 100, slot_index = event.param_i % 100;
    const int refused = canAddDeck(card_index, slot_index);
    if (refused != 0) return refused;

    const Shared<BattleCardItem> item = _deck_list[card_index];
    // Paid only after all checks have passed; the price is the same getUnlockCost that canAddDeck
    // has just compared with the mana.
    ConsumeMana(ManaConsumeType_Etc, toInt32(getUnlockCost(item)));
    const Shared<LogicMatchCard> card = _card_deck->AddDeck(slot_index, item, false);
    if (!card) return 0;
    const LogicMatchRoomCreateInfo& info = _match_room->getCreateInfo();
    // True only on clients whose own team is this member's, so this step runs on some clients of a
    // match and not on others.
    if (info.getTeamTypeFromClientID(info.getClientID()) == _team_type)
        _match_room->getTeam(_team_type).getDeckWatcher().onRevealed(_member_id, card->getRefId());
    // In co-op play the card skips its unlock time and can be used at once.
    if (getMatchType() == GameConst::MatchType::co_op_pve) card->UnlockNow();
    return 0;
}

int LogicMatchBrain::ProcessSync_Event_AddDeckItemRandom(const PlayEvent& event) {
    const int card_index = event.param_i / 100, slot_index = event.param_i % 100;
    // The shared checks are used without their mana part, because a random card has its own price
    // by match type, slot and tier instead of the unlock cost. Mana is therefore compared below,
    // with the same code 5.
    const int refused = canAddDeck(card_index, slot_index, true);
    if (refused != 0) return refused;

    const Shared<BattleCardItem> item = _deck_list[card_index];
    const int cost = MatchConfig::getRandomCardCost(getMatchType(), slot_index, item->ref_data()->tier, 0);
    if (!canConsumeMana(cost)) return 5;
    ConsumeMana(ManaConsumeType_Etc, cost);
    _card_deck->AddDeckRandom(slot_index, item);
    return 0;
}

int LogicMatchBrain::getCardIndexInDeck(const Shared<BattleCardItem>& item) const {
    // Compares pointers, not ids: another item with the same ref_id is not found. The result is
    // the position that event numbers are built from, or -1.
    const auto found = std::ranges::find(_deck_list, item);
    return found == _deck_list.end() ? -1 : static_cast<int>(found - _deck_list.begin());
}

Shared<BattleCardItem> LogicMatchBrain::FindBattleCardItem(int ref_id) const {
    return LogicMatchCardDeck::FindBattleCardItem(_deck_list, ref_id);
}

GameConst::CheckUnlockCardResult::Enum LogicMatchBrain::canUnlockCard(int, const Shared<BattleCardItem>& item) const {
    namespace Result = GameConst::CheckUnlockCardResult;
    // Membership is asked first, so an item from outside the deck is refused before its cost
    // matters.
    if (getCardIndexInDeck(item) < 0) return Result::not_in_deck;
    return canConsumeMana(toInt32(getUnlockCost(item))) ? Result::ok : Result::not_enough_mana;
}

void LogicMatchBrain::UnlockCardNow(int slot_index, int ref_id) {
    // No mana is asked for or taken on this way. An id that is not in the deck list, or a slot
    // that takes no card, leaves everything as it was.
    const Shared<BattleCardItem> item = FindBattleCardItem(ref_id);
    const Shared<LogicMatchCard> card = item ? _card_deck->AddDeck(slot_index, item, false) : nullptr;
    if (!card) return;
    if (ref_id == ActorID_Spell_Seer)
        card->UnlockSecond(item->unlock_time());
    else
        card->UnlockNow();
}

// Fills the slots from 0 upwards with the first cards of the deck that qualify, at most as many as
// asked for. Unknown cards, heroes and the ids listed below are passed over without using up a
// slot.
void LogicMatchBrain::_startUnlockCardNow(int most) {
    int slot = 0;
    for (std::size_t i = 0; i < _deck_list.size() && slot < most; ++i) {
        const Shared<BattleCardItem> item = _deck_list[i];
        if (!item || !item->isKnown()) continue;
        const int id = item->ref_id;
        if (id == ActorID_TownHall || id == ActorID_Mine || id == ActorID_Camp || id == ActorID_Spell_Seer ||
            item->is_hero())
            continue;
        if (getMatchType() == GameConst::MatchType::challenge) UnlockCardNow(slot, id);
        // The deck position and the slot run apart once a card is skipped: if entry 0 is skipped
        // and entries 1 and 2 qualify, the requests are 100 and 201.
        reqPlayEvent(SyncConst::Event_AddDeckItem, {static_cast<int>(i) * 100 + slot});
        ++slot;
    }
}

void LogicMatchBrain::pickAvailableCardsForRandom(int tier, std::vector<Shared<BattleCardItem>>& list) const {
    // Adds to the list without clearing it, so a caller can gather several tiers in a row. The
    // null test has to stay first, as the deck list can have empty entries. Cards that FindCard
    // already finds in the deck are left out, and the tier must match exactly.
    for (const auto& item : _deck_list)
        if (item && item->isKnown() && !item->is_builtin() && !item->is_hero() && item->ref_id != ActorID_Spell_Seer &&
            item->ref_data()->type != ActorType_Random && !_card_deck->FindCard(item->ref_id) &&
            item->ref_data()->tier == tier)
            list.push_back(item);
}

void LogicMatchBrain::LockStateChangeMatchCard(int view_index, Const::MatchCard_ModeLock_State state) {
    // A view index without a card is ignored.
    if (const auto card = _card_deck->FindCard_FromViewIndex(view_index)) card->setModeLockCondition(state);
}

void LogicMatchBrain::LockStateChangeMatchCard(const std::vector<int>& view_indexes,
                                               Const::MatchCard_ModeLock_State state) {
    for (const int view_index : view_indexes) LockStateChangeMatchCard(view_index, state);
}

// ---- spawning: what makers ask before

Spawn::Enum LogicMatchBrain::populationLimitResult() const {
    // Picks the reason to report, not whether there is room. If the limit has already grown to the
    // member's maximum, or the map has the 3v3 style, more camps would not help; otherwise the
    // answer points to building one.
    const bool at_the_end = _card_deck->getPopulationMax() >= getMaxPopulation() || _match_room->is3v3MapStyle();
    return at_the_end ? Spawn::reach_max_population : Spawn::need_more_camp;
}

// Only asks and pays nothing; the spawn handlers further down check again when the event arrives,
// as mana and population may have changed by then. A card of none of the four kinds is accepted.
Spawn::Enum LogicMatchBrain::canSpawnCard(const Shared<LogicMatchCard>& card) {
    if (!card) return Spawn::card_is_null;
    if (card->isBuilding()) return canSpawnCard_Building(*card);
    if (card->isHero()) return canSpawnCard_Hero(*card);
    if (card->isCharacter()) return canSpawnCard_Character(*card);
    if (card->isSpell()) return canSpawnCard_Spell(dynamic_cast<const LogicMatchCard_Spell&>(*card));
    return Spawn::ok;
}

Spawn::Enum LogicMatchBrain::canSpawnCard_Building(const LogicMatchCard& card) {
    // The order decides which reason is reported when several apply: population comes before mana
    // here, while for characters mana comes first.
    if (!canAddPopulation(card.getTotalPopulation())) return populationLimitResult();
    if (!canConsumeMana(card.getTrainingCost()))
        return card.getRefId() == ActorID_Mine ? Spawn::not_enough_mana_for_mine : Spawn::not_enough_mana;
    if (!card.canSpawnDeployCount()) return Spawn::limit_deploy_count;
    // One free builder is needed, the one that SpawnCard then takes.
    return _builder_remain < 1 ? Spawn::not_enough_builder : Spawn::ok;
}

Spawn::Enum LogicMatchBrain::canSpawnCard_Character(const LogicMatchCard& card) {
    if (!canConsumeMana(card.getTrainingCost())) return Spawn::not_enough_mana;
    if (!canAddPopulation(card.getTotalPopulation())) return populationLimitResult();
    return card.canSpawnDeployCount() ? Spawn::ok : Spawn::limit_deploy_count;
}

Spawn::Enum LogicMatchBrain::canSpawnCard_Spell(const LogicMatchCard_Spell& card) {
    // Mana before readiness, the same order as in the spell event, so both give the same reason.
    if (!canConsumeMana(card.getTrainingCost())) return Spawn::not_enough_mana;
    return card.CanUse() ? Spawn::ok : Spawn::cooltime;
}

Spawn::Enum LogicMatchBrain::canSpawnCard_Hero(const LogicMatchCard& card) {
    // A hero with a deadly blow on its way still counts as out: it has to be revived first.
    const int state = getHeroCard()->state();
    if (state == HeroState_InField) return Spawn::hero_is_not_dead;
    if (state == HeroState_OnDeck_Dead) return Spawn::hero_is_dead_remain_revive_time;
    return canConsumeMana(card.getTrainingCost()) ? Spawn::ok : Spawn::not_enough_mana;
}

// ---- spawning: the event

int LogicMatchBrain::ProcessSync_Event_SpawnActor(const PlayEvent& event) {
    const Shared<LogicMatchCard_Hero> hero = getHeroCard();
    // The id is compared with the member's hero first, and only another id is looked up in the
    // deck. An id that fits neither is refused below.
    const Shared<LogicMatchCard> card =
        hero->getRefId() == event.param_i ? Shared<LogicMatchCard>(hero) : _card_deck->FindRealCard(event.param_i);
    if (!card) return Spawn::card_is_null;
    if (card->isLock()) return Spawn::card_is_lock;
    if (isOfCoopAbility(card->getRefId())) {
        // Cards of this kind must be owed to the member. One entry is used up for each event, so
        // an id listed twice can be spawned twice and a third event is refused.
        const auto due = std::ranges::find(_due_to_abilities, card->getRefId());
        if (due == _due_to_abilities.end()) return Spawn::card_is_null;
        _due_to_abilities.erase(due);
    }
    const Vector2 position = Vector2::fromInts(event.param_v.x, event.param_v.y);
    // For a building param_v already is a cell; for the others it is a field position that has to
    // be turned into one. Mixing up the two would test the wrong place.
    if (!couldSpawn(*card, card->isBuilding() ? event.param_v : getDominationData().MakeCellPos(position)))
        return Spawn::cannot_dominate;
    if (card->isBuilding()) return spawnBuilding(card, event.param_v);
    if (card->isCharacter()) return spawnCharacter(card, position);
    if (card->isHero()) return spawnHeroCard(*hero, position, IntFloat(event.param_f));
    if (card->isSpell())
        return ProcessSync_Event_SpawnActor_Spell(std::dynamic_pointer_cast<LogicMatchCard_Spell>(card), position);
    if (!card->isArtifact()) return -1;
    // They cost nothing and stay. Members get one for each level of an ability, so more can only be a flood.
    constexpr int most_artifacts = 10;
    if (card->getAmountInField() >= most_artifacts) return Spawn::limit_deploy_count;
    SpawnCard(card, position);
    return 0;
}

// Bots may place their cards where no player could.
bool LogicMatchBrain::couldSpawn(const LogicMatchCard& card, IntVector2 cell) const {
    // Cards that are none of these three kinds, such as spells, need no ground and pass at any
    // position.
    const bool needs_ground = card.isBuilding() || card.isCharacter() || card.isHero();
    return !needs_ground || _client_id == Const::AI_Client_ID || Placement(*this).couldSpawn(card, cell);
}

// All refusals stand before addPopulation, the first line that changes anything, so a refused
// building costs nothing.
int LogicMatchBrain::spawnBuilding(const Shared<LogicMatchCard>& card, IntVector2 cell) {
    const RefActor& row = *card->getRefActor();
    const IntFloat population = row.total_population();
    const int cost = card->getTrainingCost();
    // A building without population skips this check, so it can still be placed when the member
    // has no room left.
    if (population > IntFloat::zero && !canAddPopulation(population)) return Spawn::need_more_camp;
    if (!card->canSpawnDeployCount()) return Spawn::limit_deploy_count;
    if (!canConsumeMana(cost)) return Spawn::not_enough_mana;
    if (_builder_remain < 1) return Spawn::not_enough_builder;
    if (!getDominationData().CanDominateBuilding(_team_type, cell, row.dominationType())) return Spawn::cannot_dominate;

    _card_deck->addPopulation(population);
    // Built-in buildings and towers are charged under separate kinds of mana use, though the
    // amount is found the same way.
    ConsumeMana(card->isBuiltIn() ? ManaConsumeType_BuiltInBuilding : ManaConsumeType_DefenseTower, cost);
    SpawnCard(card, Vector2::fromInts(cell.x, cell.y));
    return 0;
}

int LogicMatchBrain::spawnCharacter(const Shared<LogicMatchCard>& card, Vector2 position) {
    if (!card->canSpawnDeployCount()) return Spawn::limit_deploy_count;
    if (card->getAmountInDeck() >= 1) {
        // Neither mana nor population is checked or charged on this branch, only the deploy limit
        // above.
        _card_deck->WithdrawCard(*card, 1);  // a unit that came back is free
    } else {
        const int cost = card->getTrainingCost();
        if (!canConsumeMana(cost)) return Spawn::not_enough_mana;
        // Both checks come before either charge, so a unit that fails on population has not taken
        // mana.
        if (!canAddPopulation(card->getTotalPopulation())) return Spawn::need_more_camp;
        _card_deck->addPopulation(card->getTotalPopulation());
        ConsumeMana(ManaConsumeType_Unit, cost);
    }
    SpawnCard(card, position);
    ++_return_cost_revision;
    return 0;
}

// The hit points are the sender's word: no hero comes with more than its card has kept.
int LogicMatchBrain::spawnHeroCard(const LogicMatchCard_Hero& card, Vector2 position, IntFloat hp) {
    if (const int refused = canSpawnCard_Hero(card); refused != Spawn::ok) return refused;
    if (const int cost = card.getTrainingCost(); cost != 0) ConsumeMana(ManaConsumeType_Unit, cost);
    // Bounded from above by the hit points of the card and from below by one. With 400 kept, a
    // sent 900 becomes 400 and a sent -5 becomes 1, so a hero can't enter the field without hit
    // points.
    SpawnHero(position, std::max(std::min(hp, card.hp()), IntFloat::one));
    ++_return_cost_revision;
    return 0;
}

int LogicMatchBrain::ProcessSync_Event_SpawnActor_Spell(const Shared<LogicMatchCard_Spell>& card, Vector2 position) {
    const int cost = card->getTrainingCost();
    // Both conditions are tested before mana is taken or the card is used, so a spell that is not
    // ready costs nothing.
    if (!canConsumeMana(cost)) return Spawn::not_enough_mana;
    if (!card->CanUse()) return Spawn::cooltime;
    ConsumeMana(ManaConsumeType_Spell, cost);
    card->Use();
    SpawnCard(card, position);
    return 0;
}

// For buildings and obstacles the position is a cell.
Ptr<LogicActor> LogicMatchBrain::SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) {
    // Checks nothing and takes no mana or population: the caller must have done so. The row comes
    // from getRefActor, so a replaced card is placed and counted by its replacement.
    const RefActor& row = *card->getRefActor();
    const IntVector2 cell(position);
    if (row.type == ActorType_Building || row.type == ActorType_Obstacle) {
        LogicDominationData& grid = getDominationData();
        // The cell is claimed for the team before the actor exists. The position, until now cell
        // numbers, is then exchanged for the field position of that cell and snapped to fit the
        // domination type.
        grid.Dominate(cell, row.dominationType(), _team_type, false);
        position = grid.MakeCellPos(cell);
        grid.Snap(row.dominationType(), position);
    }
    LogicActor& actor = _match_room->getActorFactory().createActor(card, _team_type, GenerateActorID());
    getField().spawnActor(actor, position, cell);
    // Obstacles claim ground as well, but only an actor that is a building takes a builder.
    // Callers test for a free one beforehand, or the count would fall below zero.
    if (actor.isBuilding()) {
        --_builder_remain;
        ++_builder_revision;
    }
    InformWhenRevealed(actor);
    // This raises the field count that the deploy and artifact limits are compared with.
    _card_deck->addFieldCountCard(card->getRefActor(), 1);
    return &actor;
}

void LogicMatchBrain::InformWhenRevealed(LogicActor& actor) {
    const int id = actor.getRefId();
    // Town hall, barracks, mine and camp are left out, as they are not treated as cards to be
    // revealed.
    if (id == ActorID_TownHall || id == ActorID_Barracks || id == ActorID_Mine || id == ActorID_Camp) return;
    const LogicMatchOpponentDeckWatcher& watcher = _match_room->getTeam(_team_type).getDeckWatcher();
    // Only a card that the watcher does not yet list as revealed for this member makes the actor
    // inform.
    if (!watcher.isRevealed(_member_id, watcher.cardOf(actor))) actor.InformWhenRevealed();
}

void LogicMatchBrain::reqEventSpawnCardAI(int ref_id, int count, Vector2 position) {
    const Shared<LogicMatchCard> card = _card_deck->FindCard(ref_id);
    if (!card) return;
    IntVector2 cell = getDominationData().MakeCellPos(position);
    // Cell and position are handed over for adjusting, and without a suitable place nothing is
    // requested.
    if (!_play_event_maker->snapToSafeDomination(card, cell, position)) return;
    // Makes one spawn request per unit, all for the same place. Each is checked and paid on its
    // own when it is applied, so some may succeed and the later ones fail for lack of mana.
    for (int i = 0; i < count; ++i) _play_event_maker->spawnActor(card, position, cell, 0);
}

}  // namespace tarnhold
