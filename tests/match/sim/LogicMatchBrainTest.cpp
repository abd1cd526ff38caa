/*
 * Plays out the rules of one player's side: mana, population, builders, tiers, the hero and the
 * army. The fixture starts a small match and mostly talks to the first brain through events, as a
 * client would, then reads back mana, cards and logs. BrainState reaches into the brain to set
 * values that play would take long to produce. Time passes only through match.step(), ten frames
 * to a second, so the frame counts in the tests are part of what they check. A refused event
 * mostly shows as nothing spent and nothing spawned.
 */
#include "match/sim/brain/LogicMatchBrain.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "support/BrainState.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::BrainState;
using support::TinyMatch;
using support::TinyTables;
namespace Spawn = GameConst::CheckSpawnResult;

class LogicMatchBrainTest : public testing::Test {
protected:
    // The brain is bound before start() runs, so start() must keep the same object. The tables
    // come first among the members, as the match needs them installed.
    LogicMatchBrainTest() { match.start(); }
    Shared<LogicMatchCard> card(int ref_id) { return brain.getCardDeck().FindCard(ref_id); }
    // In the hand and ready.
    Shared<LogicMatchCard> unlocked(int slot, int ref_id) {
        brain.UnlockCardNow(slot, ref_id);
        return card(ref_id);
    }
    void apply(int type, std::initializer_list<PlayEventValue> values) {
        // Goes the way of an event from outside, with all its checks, unlike direct calls such as
        // SpawnCard or UnlockCardNow.
        brain.ProcessSync_Event(PlayEvent::createReq(type, values));
    }
    // The position is in field units for units and the hero, but in cells for buildings: {0, -500}
    // and {12, 20}.
    void spawn(int ref_id, IntVector2 position) { apply(SyncConst::Event_SpawnActor, {ref_id, position}); }

    struct Tables : TinyTables {
        static constexpr int elite = 130;  // of the third tier
        Tables() {
            actor(elite, "LogicCharacter", Const::ActorType_Character, 4, 60, 15).tier = 3;
            install();
        }
    } tables;
    TinyMatch match;
    LogicMatchBrain& brain = match.brain(0);
};

TEST_F(LogicMatchBrainTest, ManaFlowsBelowTheMaximumOnly) {
    // Mana starts at 20 and gets 3 in every twentieth frame, so frame 19 still shows the old
    // value.
    match.step(19);
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(20));
    match.step();
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(23));

    brain.setAddMana(MatchLog_Summery::ManaGainType::Unknown, IntFloat::fromInt(100));
    match.step();
    // 23 + 100 is cut to the maximum of 50.
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(50));
    brain.setAddMana(MatchLog_Summery::ManaGainType::Unknown, IntFloat::fromInt(7));
    // Forty frames cover two refills, which add nothing at the maximum. If they or the 7 were kept
    // for later, more than 40 would be left after paying 10.
    match.step(40);
    brain.ConsumeMana(Const::ManaConsumeType_Etc, 10);
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(40));  // the seven are lost

    // The check rounds the mana first: 4.5 becomes 4 and can't pay 5, while 5.5 becomes 6 and can
    // pay 6.
    BrainState::mana(brain) = IntFloat(4.5);
    EXPECT_FALSE(brain.canConsumeMana(5));
    BrainState::mana(brain) = IntFloat(5.5);
    EXPECT_TRUE(brain.canConsumeMana(6));  // halves go to the even number
}

TEST_F(LogicMatchBrainTest, ChecksNameTheFirstThingThatIsMissing) {
    const auto fighter = unlocked(0, TinyTables::fighter);
    const auto tower = unlocked(1, TinyTables::tower);
    EXPECT_EQ(brain.canSpawnCard(nullptr), Spawn::card_is_null);
    EXPECT_EQ(brain.canSpawnCard(fighter), Spawn::ok);
    // Ten is the whole population at the start, so nobody else fits. It is given back before the
    // next check, or the camp might be named again.
    brain.getCardDeck().addPopulation(IntFloat::fromInt(10));
    EXPECT_EQ(brain.canSpawnCard(fighter), Spawn::need_more_camp);
    brain.getCardDeck().subPopulation(IntFloat::fromInt(10));
    BrainState::builders(brain) = 0;
    EXPECT_EQ(brain.canSpawnCard(tower), Spawn::not_enough_builder);
    BrainState::mana(brain) = IntFloat::zero;
    EXPECT_EQ(brain.canSpawnCard(fighter), Spawn::not_enough_mana);
    // A mine has a result of its own for missing mana, and that is named although there is no
    // builder either.
    EXPECT_EQ(brain.canSpawnCard(card(TinyTables::mine)), Spawn::not_enough_mana_for_mine);
}

TEST_F(LogicMatchBrainTest, EventsPayOnlyForWhatHappens) {
    const auto& summery = *match.room().GetMatchLog_Summery(0);
    // The number holds deck index and slot: 503 / 100 = 5 is the card and 503 % 100 = 3 the slot.
    apply(SyncConst::Event_AddDeckItem, {503});  // the fighter into slot 3
    const auto fighter = card(TinyTables::fighter);
    ASSERT_TRUE(fighter);
    EXPECT_EQ(fighter->getIndex(), 3);
    apply(SyncConst::Event_AddDeckItem, {603});  // the slot is taken
    // Still one unlock in the log: the refused card leaves no trace there.
    EXPECT_EQ(summery.unit_unlock.size(), 1u);

    fighter->setUnlockRemainFrame(5);
    // Nothing is paid for a locked card; the check of the mana below covers this order too.
    spawn(TinyTables::fighter, {0, -500});  // still locked
    fighter->UnlockNow();
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(20));
    spawn(TinyTables::fighter, {0, -500});
    // The fighter costs 4 mana and takes 2 of the population.
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(16));
    EXPECT_EQ(brain.getCardDeck().getPopulation(), IntFloat::two);
    EXPECT_EQ(summery.unit_build_count.at(TinyTables::fighter), 1);
    EXPECT_EQ(fighter->getAmountInField(), 1);

    spawn(TinyTables::mine, {12, 20});  // no mine field there
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(16));
    EXPECT_FALSE(summery.building_construct_count.contains(TinyTables::mine));

    BrainState::mana(brain) = IntFloat::zero;
    fighter->addAmountInDeck(2);  // units that came back are free, also without mana
    spawn(TinyTables::fighter, {0, -500});
    EXPECT_EQ(fighter->getAmountInField(), 2);
    // An event that players may not send is an error and throws, whereas an order that merely
    // comes at a bad time is dropped quietly.
    EXPECT_THROW(apply(SyncConst::Event_Despawn_All_Actor, {}), ArgumentError);
}

// A changed client may send what no player can do.
TEST_F(LogicMatchBrainTest, CardsComeDownOnGroundThatTheTeamHolds) {
    const auto fighter = unlocked(0, TinyTables::fighter);
    const auto tower = unlocked(1, TinyTables::tower);
    // Enough mana for everything, so that only the ground can be the reason for a refusal.
    BrainState::mana(brain) = IntFloat::fromInt(50);
    const Vector2 gate = match.brain(1).getTownHallActor()->getPosition();
    // All three orders aim just in front of the other castle: a unit, a building given by its
    // cell, and the hero.
    spawn(TinyTables::fighter, IntVector2(gate - Vector2::fromInts(0, 120)));
    spawn(TinyTables::tower, brain.getDominationData().MakeCellPos(gate - Vector2::fromInts(0, 200)));
    apply(SyncConst::Event_SpawnActor, {TinyTables::hero, IntVector2(gate - Vector2::fromInts(0, 120)), 100.0f});
    EXPECT_EQ(fighter->getAmountInField() + tower->getAmountInField(), 0);
    EXPECT_FALSE(brain.getHeroActor());
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(50));

    // Nobody loses a soldier to a bad link: the camp has fallen while it was silent.
    const IntVector2 outpost(12, 20);
    const Vector2 beside = brain.getDominationData().MakeCellPos(outpost) + Vector2::fromInts(0, 150);
    // SpawnCard is called directly to put the camp there without the checks of an event. It takes
    // the cell as a vector, while the later orders use the field position.
    LogicActor& camp = *brain.SpawnCard(card(TinyTables::camp), Vector2::fromInts(outpost.x, outpost.y));
    // A camp needs 40 frames to be built, so it stands by now and holds ground.
    match.step(60);
    camp.AddDamage(*match.brain(1).getTownHallActor(), IntFloat::fromInt(9999), Const::DamageType_Melee, false);
    // 190 frames after the fall the ground still counts for a late order, but 390 frames after it
    // no longer does. A new limit has to lie between these.
    match.step(190);
    spawn(TinyTables::fighter, IntVector2(beside));
    EXPECT_EQ(fighter->getAmountInField(), 1);
    match.step(200);
    spawn(TinyTables::fighter, IntVector2(beside));
    EXPECT_EQ(fighter->getAmountInField(), 1);
}

TEST_F(LogicMatchBrainTest, NobodyGetsAheadOfTheRules) {
    BrainState::mana(brain) = IntFloat::fromInt(50);
    BrainState::deck(brain).push_back(makeShared<BattleCardItem>(Tables::elite, 1, 0));
    // The index of the last card times 100 asks for the new elite in slot 0. It is of the third
    // tier, and the castle isn't there yet.
    apply(SyncConst::Event_AddDeckItem, {100 * (static_cast<int>(brain.getDeckList().size()) - 1)});
    EXPECT_FALSE(card(Tables::elite));
    // Tier 3 can't be ordered from tier 1; the next test but two shows that 2 can.
    apply(SyncConst::Event_UpgradeTownHall, {3});
    EXPECT_FALSE(brain.getTownHallActor()->isUpgrading());

    namespace Custom = GameConst::SyncEventCustom;
    apply(SyncConst::Event_Custom, {Custom::makeParamIValue(Custom::Type::select_ability_end, 1)});  // without a pick
    // The count stays at 0 and doesn't drop below it, which would upset later picks.
    EXPECT_EQ(brain.getPlayerAbility()->getRemainSelectCount(), 0);
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(50));
}

// A member with newer tables brings it.
TEST_F(LogicMatchBrainTest, AnUnknownCardStaysInTheDeckAndDisturbsNobody) {
    // No table has a row for 9999. The card keeps its level of 3, but has no data, can't be put in
    // the hand and is never offered.
    BrainState::deck(brain).push_back(makeShared<BattleCardItem>(9999, 3, 0));
    const int index = static_cast<int>(BrainState::deck(brain).size()) - 1;
    EXPECT_EQ(brain.canAddDeck(index, 0), 1);
    EXPECT_EQ(BrainState::deck(brain)[index]->growth_level(), 3);
    EXPECT_EQ(BrainState::deck(brain)[index]->actor_data(), "");

    std::vector<Shared<BattleCardItem>> offered;
    brain.pickAvailableCardsForRandom(0, offered);
    EXPECT_FALSE(std::ranges::count(offered, BrainState::deck(brain)[index]));
    EXPECT_NO_THROW(brain._startUnlockCardNow());
}

TEST_F(LogicMatchBrainTest, ABuildingKeepsItsBuilderUntilItStands) {
    const int free_builders = brain.getBuilderRemain();
    // The builder is taken with the order and comes back when the camp stands, after at most 40
    // frames. The room for 5 more people comes at the same time, not before.
    spawn(TinyTables::camp, {12, 6});
    ASSERT_EQ(brain.getBuilderRemain(), free_builders - 1);
    EXPECT_EQ(brain.getCardDeck().getPopulationMax(), IntFloat::fromInt(10));
    match.step(40);
    EXPECT_EQ(brain.getBuilderRemain(), free_builders);
    EXPECT_EQ(brain.getCardDeck().getPopulationMax(), IntFloat::fromInt(15));
}

TEST_F(LogicMatchBrainTest, ATierCostsManaAndTime) {
    // Tier 7 is refused without cost. Tier 2 costs 10 and takes up to 50 frames, during which no
    // other upgrade can begin.
    apply(SyncConst::Event_UpgradeTownHall, {7});
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(20));
    apply(SyncConst::Event_UpgradeTownHall, {2});
    EXPECT_EQ(brain.getMana(), IntFloat::fromInt(10));
    EXPECT_EQ(brain.checkUpgradeTownHall(), GameConst::CheckUpgradeTownHallResult::is_upgrading);
    match.step(50);
    EXPECT_EQ(brain.getTier(), 2);
    // The new tier raises the maximum of mana from 50 to 80 and the population from 10 to 14.
    EXPECT_EQ(brain.getManaMax(), IntFloat::fromInt(80));
    EXPECT_EQ(brain.getCardDeck().getPopulationMax(), IntFloat::fromInt(14));
}

TEST_F(LogicMatchBrainTest, TheHeroLivesReturnsAndRevives) {
    const auto hero_card = brain.getHeroCard();
    EXPECT_EQ(hero_card->hp(), IntFloat::fromInt(150));
    // The last value is the hit points the client claims for its hero. 100 is below the card's 150
    // and is taken over.
    apply(SyncConst::Event_SpawnActor, {TinyTables::hero, IntVector2(0, -500), 100.0f});
    ASSERT_TRUE(brain.getHeroActor());
    EXPECT_EQ(brain.canSpawnCard(hero_card), Spawn::hero_is_not_dead);
    match.step();
    EXPECT_EQ(hero_card->hp(), IntFloat::fromInt(100));

    brain.OnReturnCompleted(*brain.getHeroActor());
    // 100 + 75 would be 175, cut to 150.
    EXPECT_EQ(hero_card->hp(), IntFloat::fromInt(150));  // half of the maximum on top, but no more than it
    EXPECT_EQ(hero_card->state(), Const::HeroState_OnDeck_Alive);

    apply(SyncConst::Event_SpawnActor, {TinyTables::hero, IntVector2(0, -500), 100.0f});
    match.room().OnCharacterDead(*brain.getHeroActor(), match.brain(1).getTownHallActor());
    EXPECT_EQ(match.room().GetMatchLog_Summery(1)->unit_build_count.at(MatchLog_Summery::hero_kill_count), 1);
    EXPECT_EQ(match.room().GetMatchLog_Summery(0)->unit_build_count.at(MatchLog_Summery::hero_death_count), 1);
    // Reviving takes 100 frames. After 99 the order is still refused, and one step later the hero
    // is ready with half of its 150.
    match.step(99);
    EXPECT_EQ(brain.canSpawnCard(hero_card), Spawn::hero_is_dead_remain_revive_time);
    apply(SyncConst::Event_SpawnActor, {TinyTables::hero, IntVector2(0, -500), 150.0f});
    EXPECT_FALSE(brain.getHeroActor());
    match.step();
    EXPECT_EQ(brain.canSpawnCard(hero_card), Spawn::ok);
    EXPECT_EQ(hero_card->hp(), IntFloat::fromInt(75));

    apply(SyncConst::Event_SpawnActor, {TinyTables::hero, IntVector2(0, -500), 5000.0f});
    // The claim is cut to what the card has, so 5000 gives 75.
    EXPECT_EQ(brain.getHeroActor()->getHp(), IntFloat::fromInt(75));  // whatever a changed client says
}

TEST_F(LogicMatchBrainTest, AReturnCostsAShareOfTheArmyAndCancellingRefundsIt) {
    unlocked(0, TinyTables::fighter);
    unlocked(1, TinyTables::archer);
    match.step(20);  // skills start cold
    EXPECT_EQ(brain.canControlHero(Const::HeroSkillType_Return, {}, 0),
              GameConst::CheckControlHeroResult::no_one_to_return);
    spawn(TinyTables::fighter, {0, -500});
    spawn(TinyTables::archer, {50, -500});
    match.step(5);
    // (4 + 6) / 2 = 5.
    EXPECT_EQ(brain.CalcReturnCost().cost, 5);  // half of four and six
    EXPECT_EQ(brain.CalcReturnCost().count, 2);

    // The mana is read just before the order, with no step between, so a refill can't blur the
    // difference.
    const IntFloat mana = brain.getMana();
    apply(SyncConst::Event_ControlHero, {Const::HeroSkillType_Return, 0.0f, IntVector2()});
    EXPECT_EQ(brain.getMana(), mana - IntFloat::fromInt(5));
    // Those already on their way back aren't counted again, so a second return would find nobody.
    EXPECT_EQ(brain.CalcReturnCost().count, 0);
    // Half of 5 is 2.5, limited to 2, and 5 - 2 = 3 comes back.
    EXPECT_EQ(brain.CalcCancelReturnCost().cost, 3);  // less half of it, but no more than two
    // Numbers outside the known skills are refused with a result and must not be used as an index.
    for (const int none : {-1, 9, 1000}) EXPECT_EQ(brain.canControlHero(Const::HeroSkillType{none}, {}, 0), 1);
}

TEST_F(LogicMatchBrainTest, TheArmyMarchesOnTheCastleStepByStep) {
    unlocked(0, TinyTables::fighter);
    spawn(TinyTables::fighter, {0, -500});
    // The fighter has just been spawned, so it is the last in the list of its team.
    LogicActor& unit = *match.room().getField().getActorList(0).back();
    const IntFloat castle_y = match.brain(1).getTownHallActor()->getPosition().y;
    const Vector2 ahead = brain.getAttackMoveDestination(unit, Vector2::fromInts(100, -300));
    // A cell is 40 units here, so the goal is 240 ahead: y goes from -300 to -60 and x stays as it
    // is.
    EXPECT_EQ(ahead, Vector2::fromInts(100, -300 + 6 * 40));  // a sight range of six cells
    // From the castle's own height the goal stays within 200 units below it and doesn't drop back.
    EXPECT_GT(brain.getAttackMoveDestination(unit, {IntFloat::zero, castle_y}).y, castle_y - IntFloat::fromInt(200));

    // A unit that has turned to the castle doesn't turn away when others push it back.
    const Vector2 beside(IntFloat::fromInt(300), castle_y - IntFloat::fromInt(30));
    // The goal is set on the unit first, because the next call looks at the destination it already
    // has.
    unit.setDestination(brain.getAttackMoveDestination(unit, beside));
    const Vector2 pushed = beside - Vector2::fromInts(0, 40);
    EXPECT_EQ(brain.getAttackMoveDestination(unit, pushed), unit.getDestinationPos());
    unit.setDestination({});
    // Without a destination to keep, the same place gives a goal straight ahead again, which shows
    // that the check before depended on it.
    EXPECT_EQ(brain.getAttackMoveDestination(unit, pushed).x, pushed.x);
}

}  // namespace
}  // namespace tarnhold
