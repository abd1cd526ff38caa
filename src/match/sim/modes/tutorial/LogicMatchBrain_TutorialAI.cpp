/*
 * Plays the tutorial opponent: it prepares a base, then sends its waves. ResetNextSpawnTime sets
 * the opening frame; once that is reached, UpdateSpawnIndex fills the order list and
 * UpdateSpawnCard works through it, beginning in the same step. The first three waves run once
 * each and wait for such a call; the one after them sets its own next time.
 */
#include "match/sim/modes/tutorial/LogicMatchBrain_TutorialAI.h"

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/log/MatchLog_Summery.h"

namespace tarnhold {

using namespace Const;

// ---- its base

void LogicMatchBrain_TutorialAI::InitDeckList(const std::vector<Shared<BattleCardItem>>& deck) {
    _deck_list = deck;
    _deck_list.push_back(makeShared<BattleCardItem>(ActorID_ArcherTower, 2, 0));
}

void LogicMatchBrain_TutorialAI::spawnStartupActors() {
    LogicMatchBrain::spawnStartupActors();
    LogicMatchCardDeck& deck = getCardDeck();
    const Shared<LogicMatchCard> mine = deck.FindCard(ActorID_Mine);
    // The levels are set before the price of a mine is asked and before the spawns below use these
    // cards.
    mine->setModeLevel(7);
    deck.FindCard(ActorID_Camp)->setModeLevel(7);
    for (int i = 0; i < 10; ++i) {
        deck.OnAddCamp();
        AddMana(IntFloat::fromInt(getTrainingCost(mine)), MatchLog_Summery::ManaGainType::Unknown);
    }
    for (const IntVector2 cell : {IntVector2(6, 37), IntVector2(20, 41)}) spawnComplete(ActorID_Mine, cell);
    for (const IntVector2 cell : {IntVector2(4, 27), IntVector2(6, 34), IntVector2(15, 34)})
        spawnComplete(ActorID_Camp, cell);

    int slot = 0;
    for (const int ref_id : {ActorID_Goblin, ActorID_Archer, ActorID_Viking})
        deck.AddDeck(slot++, makeShared<BattleCardItem>(ref_id, 3, 0), false);
}

void LogicMatchBrain_TutorialAI::spawnComplete(int ref_id, IntVector2 cell) {
    const auto actor = SpawnCard(getCardDeck().FindCard(ref_id), Vector2::fromInts(cell.x, cell.y));
    if (auto* building = dynamic_cast<LogicBuilding*>(actor.get())) building->completeBuild();
}

// ---- its waves

void LogicMatchBrain_TutorialAI::startGame() {
    LogicMatchBrain::startGame();
    // Leaves -1 behind, which would fall into the repeating wave of the switch.
    _building_index = 0;
    _cur_spawn_index = 0;
}

void LogicMatchBrain_TutorialAI::ResetNextSpawnTime(float delay_time) {
    _next_spawn_frame = getTimer().futureFrameRound(delay_time);
}

void LogicMatchBrain_TutorialAI::doStep() {
    LogicMatchBrain::doStep();
    UpdateSpawnIndex();
    UpdateSpawnCard();
}

void LogicMatchBrain_TutorialAI::UpdateSpawnIndex() {
    if (_next_spawn_frame == 0 || getFrame() < _next_spawn_frame) return;
    // Cleared before the switch, because the last wave sets a new time there. Orders of the former
    // wave that still wait are dropped.
    _next_spawn_frame = 0;
    _cur_spawn_index = 0;
    _param_list.clear();
    switch (_building_index) {
        case 0:
            addOrders(ActorID_Goblin, 10, {5, 23});
            break;
        case 1:
            addOrders(ActorID_Goblin, 6, {3, 21});
            addOrders(ActorID_Viking, 2, {3, 21});
            addOrders(ActorID_Archer, 2, {4, 21});
            break;
        case 2:
            // This wave is the hero alone, spawned at once; the order list stays empty.
            FullHPSpawnHero(getDominationData().MakeCellPos(3, 24));
            break;
        default:  // from now on every ten seconds
            addOrders(ActorID_Goblin, 3, {12, 38});
            addOrders(ActorID_Archer, 2, {12, 38});
            ResetNextSpawnTime(10);
            // Returns before the index goes up, so it stays at 3 and this wave repeats.
            return;
    }
    ++_building_index;
}

void LogicMatchBrain_TutorialAI::addOrders(int ref_id, int count, IntVector2 cell) {
    // A delay of 1 costs a step before each unit: ten goblins take 20 steps, counting the one in
    // which the wave opens.
    _param_list.insert(_param_list.end(), count, {ref_id, 1, getDominationData().MakeCellPos(cell)});
}

// One unit every second frame.
void LogicMatchBrain_TutorialAI::UpdateSpawnCard() {
    if (_cur_spawn_index >= _param_list.size()) return;
    CommnadParam& order = _param_list[_cur_spawn_index];
    if (order.delay > 0) {
        --order.delay;
        return;
    }
    // An order whose card isn't found yields no unit, but the index still moves on, so the orders
    // behind it aren't held up.
    if (const auto card = getCardDeck().FindCard(order.ref_id)) SpawnCard(card, order.pos);
    ++_cur_spawn_index;
}

// ---- its hero

Ptr<LogicHero> LogicMatchBrain_TutorialAI::FullHPSpawnHero(Vector2 pos) {
    // Asked again while the hero is set, it gives back the same one and ignores the new position.
    if (_hero_actor) return _hero_actor;
    const Shared<LogicMatchCard_Hero> card = getHeroCard();
    _hero_actor = dynamic_cast<LogicHero*>(SpawnCard(card, pos).get());
    if (_hero_actor) {
        _hero_actor->OnHeroSpawn(card, _hero_actor->getHpMax());
        card->OnSpawn();
    }
    return _hero_actor;
}

void LogicMatchBrain_TutorialAI::RemoveActorBuff() {
    // Does nothing without a hero, so it has to be called after the hero's spawn.
    if (!_hero_actor) return;
    _hero_actor->RemoveBuffEffect(tutorial_ai_unit_add_hp_buff_id, BuffType_Hp_Max);
    _hero_actor->ForceStartBuffUpdate();
}

void LogicMatchBrain_TutorialAI::UseSkill() {
    getPlayEventMaker().controlHero(HeroSkillType_Active, Vector2::zero, 0);
}

void LogicMatchBrain_TutorialAI::hashState(StateHash& hash) const {
    LogicMatchBrain::hashState(hash);
    // Two runs whose waves drift apart thus differ in their hash even before a unit shows it.
    hash.add(_building_index, _next_spawn_frame, _cur_spawn_index);
}

}  // namespace tarnhold
