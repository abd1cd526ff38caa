/*
 * Tests the single tactics of the bot and the field status they decide by. Some tests ask a tactic
 * or status object directly, with mana and units set to known values; others order a tactic by a
 * graph and look at the field afterwards. The units of side 0 are the opponent's, those of side 1
 * the bot's, which has its castle at the top. Every test also fails when something was logged as
 * an error.
 */
#include <gtest/gtest.h>

#include "match/ai/module/LogicAIReference.h"
#include "match/ai/status/LogicAIFieldStatus_Defense.h"
#include "match/ai/tactics/army/Deployment.h"
#include "match/ai/tactics/army/LogicAITactic_EarlyRush.h"
#include "match/ai/tactics/army/LogicAITactic_NewOffense.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildMine_ForLogic.h"
#include "match/ai/tactics/economy/LogicAITactic_UpgradeTownHall.h"
#include "refdata/battle/RefActor.h"
#include "support/BotGame.h"

namespace tarnhold {
namespace {

struct TacticsTest : testing::Test, support::BotGame {
    TacticsTest() { startBlank(); }
    void TearDown() override { EXPECT_EQ(errors, std::vector<std::string>()); }

    // With mana to spare.
    void run(const std::string& steps, int frames = 20) {
        // Mana is set again before each step, so no order has to wait for it. The frames must
        // suffice for the whole graph, delays included, at ten frames for each second of delay.
        addGraph(steps);
        for (; frames > 0; --frames, step()) setMana(200);
        EXPECT_EQ(graphsLeft(), 0u) << steps;
    }
};

TEST_F(TacticsTest, TheFieldStatusScoresWhatTheBotSees) {
    LogicAIFieldStatus& status = bot().getAIFieldStatus();
    spawn(0, tank, {12, 10});  // in the fog
    status.process();
    // Whether there is an enemy at all is known through the fog, while the list of cells holds
    // just what the bot sees.
    EXPECT_TRUE(status.isEnemyUnitInField());
    EXPECT_TRUE(status.getEnemyUnitCellList().empty());

    for (const int column : {5, 6}) spawn(0, tank, {column, 41});
    spawn(1, archer, {4, 42});
    step(4);
    ASSERT_EQ(status.getEnemyUnitCellList().size(), 1u);
    EXPECT_EQ(status.getEnemyUnitCellList()[0]->getIndex(), IntVector2(0, 3));
    // Both tanks and the archer fall into one cell. Its score adds what the enemy's units cost and
    // takes off the bot's own.
    EXPECT_EQ(status.getEnemyUnitTotalScore(), 2 * bot().getTrainingCost(tank) - bot().getTrainingCost(archer));

    const int revision = status.getRevision();
    step(8);
    // The status is worked out anew every four frames, so eight frames make two revisions.
    EXPECT_EQ(status.getRevision(), revision + 2);
    // A position outside the field has no key and gives -1, and the corner on the next line gives
    // the first.
    EXPECT_EQ(status.getKey(Vector2::fromInts(0, 473)), -1);
    EXPECT_EQ(status.getKey(Vector2::fromInts(-400, -500)), 0);
}

TEST_F(TacticsTest, AForwardCampWidensAndLengthensItsLane) {
    LogicAIFieldStatus_Defense& lanes = *bot().getAIFieldStatusDefense();
    const auto rects = [&] {
        lanes.updateFieldStatus();
        return std::vector{lanes.cells()[0].rect(), lanes.cells()[1].rect(), lanes.cells()[2].rect()};
    };
    // The first two numbers are the columns. Without a camp the three lanes share the 25 columns
    // almost evenly.
    EXPECT_EQ(rects(), (std::vector<CellRect>{{0, 8, 44, 32}, {9, 16, 44, 32}, {17, 24, 44, 32}}));
    // A sight of 8 around the camp's column 12 gives the middle lane the columns 12 - 8 = 4 to 12
    // + 8 = 20. The neighbours keep what is left, 0 to 3 and 21 to 24.
    const_cast<RefActor&>(*RefActor::GetActor(Const::ActorID_Camp)).sight_range = IntFloat::fromInt(8);
    spawn(1, Const::ActorID_Camp, {12, 30});
    step(150);
    EXPECT_EQ(rects(), (std::vector<CellRect>{{0, 3, 44, 32}, {4, 20, 44, 18}, {21, 24, 44, 32}}));
}

TEST_F(TacticsTest, CountersAreRated) {
    const auto ratio = [&](int defender, int attacker) {
        LogicMatchCardDeck* own = &bot().getCardDeck();
        return LogicAIReference::calcCounterRatio({own, -1, defender}, {own, -1, attacker});
    };
    // A card against itself rates 100, which is the measure for the others: 150 is a good answer,
    // 0 is none.
    EXPECT_EQ(ratio(tank, tank), 100);
    EXPECT_EQ(ratio(flyer, tank), 0);
    EXPECT_EQ(ratio(archer, 201), 150);  // it shoots farther
    EXPECT_EQ(ratio(swarm, Const::ActorID_Gorilla), 0);
}

TEST_F(TacticsTest, AnUpgradeIsUrgentWithManaToSpare) {
    for (const int card : {swarm, tank}) unlock(1, card);
    step();
    auto& upgrade = bot().getTactic<LogicAITactic_UpgradeTownHall>();
    const int cost = brain(1).getTierUpgradeCost(2);
    // One mana too little means no wish to upgrade. From the exact cost up to 30 more the wish is
    // 1, and from 31 on it is 2.
    for (const auto& [spare, desirity] : {std::pair(-1, 0), {0, 1}, {30, 1}, {31, 2}}) {
        setMana(cost + spare);
        upgrade.analyze();
        EXPECT_EQ(upgrade.getDesirity(), desirity) << spare;
    }
}

TEST_F(TacticsTest, ARushIsTheCheapestCardAndTheHero) {
    for (const int card : {tank, swarm}) unlock(1, card);
    auto& rush = bot().getTactic<LogicAITactic_EarlyRush>();
    setMana(100);
    // With 100 mana a rush is possible but not yet pressing.
    EXPECT_TRUE(rush.analyzeCustom() && !rush.isHigh());
    setMana(150);
    const LogicAICommand_ParamList squad = rush.makeCommand()->getParamList();
    // The hero is paid first, and the rest buys as many swarms as it can, rounded down. The tank
    // was unlocked earlier but costs more, so it stays out.
    const int units = (150 - bot().getHeroCard()->getTrainingCost()) / bot().getTrainingCost(swarm);
    ASSERT_EQ(std::ssize(squad), units + 1);
    EXPECT_EQ(squad.front().i_value, bot().getCardDeck().FindCard(swarm)->getIndex());
    // The hero comes last in the squad and has no index in the deck, hence -1.
    EXPECT_EQ(squad.back().i_value, -1);
}

TEST_F(TacticsTest, AnAttackGoesWhereABuildingIsAttacked) {
    spawn(0, Const::ActorID_Camp, {3, 10});
    // The tank stands next to the bot's mine, and the steps below give it time to begin its
    // attack. The camp far away is the target that must not be chosen.
    const Ptr<LogicActor> besieger = spawn(0, tank, {20, 36});
    spawn(1, Const::ActorID_Mine, {20, 38});
    step(20);
    ASSERT_TRUE(ai::attacksBuilding(*besieger));
    auto& attack = bot().getTactic<LogicAITactic_NewOffense>();
    // Asking nine times would show a choice that varies.
    for (int draw = 0; draw < 9; ++draw)
        EXPECT_EQ(attack.selectTargetCell(), bot().getAIFieldStatusOffense()->makeCellIndex(*besieger));
}

TEST_F(TacticsTest, ACardThatCostsNothingEndsTheSquad) {
    // Buying a card for 0 does not use up the mana, so spending until nothing is left would go on
    // for ever. It also rules out dividing by the cost.
    const_cast<RefActor&>(*RefActor::GetActor(archer)).training_cost = 0;
    unlock(1, archer);
    // The tanks near the castle give the defence tactics something to answer.
    for (int i = 0; i < 5; ++i) spawn(0, tank, {10 + i, 38});
    run(R"(["EarlyRush", "NormalOffense", "NewOffense", "DelayFrame 4", "NormalDefense", "NewDefense"])", 90);
}

TEST_F(TacticsTest, UnlockingGoesOnBehindACardThatIsThere) {
    unlock(0, tank);
    // Five orders meet four cards, so the last one finds nothing to unlock and still must not hold
    // up the graph.
    run(R"(["RegisterCardLogic", "DelayFrame 1", "RegisterCardLogic", "DelayFrame 1", "RegisterCardLogic", "DelayFrame 1",
            "RegisterCardLogic", "DelayFrame 1", "RegisterCardLogic"])",
        100);
    EXPECT_EQ(ai::unlockCount(bot().getCardDeck()), 4);  // all units of the first tier
    brain(1).SetCurrentTier(2);
    run(R"(["RegisterCardLogic", "DelayFrame 1", "RegisterSpellCard 400"])", 40);
    // The second tier adds one card by the bot's own choice and the spell named by its id: 4 + 1 +
    // 1 = 6.
    EXPECT_EQ(ai::unlockCount(bot().getCardDeck()), 6);
}

// The scouting spell, which everybody has from the start, is no card to answer.
TEST_F(TacticsTest, ACardThatNobodyNamesAnswersTheOpponentsNewest) {
    constexpr int frostbarrow = 105;  // beats the swarm
    // Starts over with a chosen deck in place of the one from the constructor.
    startBlank({1000, swarm, tank, archer, flyer, frostbarrow, attack_spell});
    ASSERT_TRUE(brain(0).getCardDeck().FindCard(Const::ActorID_Spell_Seer));
    EXPECT_EQ(brain(0).getCardDeck().GetLastAddedCard(), -1);
    unlock(0, tank);
    // The swarm must be unlocked after the tank, for the newest card is the one that gets an
    // answer.
    unlock(0, swarm);
    run(R"("RegisterCard")");
    EXPECT_TRUE(bot().getCardDeck().FindCard(frostbarrow));
}

TEST_F(TacticsTest, ASpotThatTheOpponentTakesIsNoLongerStrivenFor) {
    run(R"(["BuildMine", "DelayFrame 12", "BuildMine", "DelayFrame 12", "BuildMine"])", 300);
    auto& mining = bot().getTactic<LogicAITactic_BuildMine_ForLogic>();
    const IntVector2 spot = mining.getTargetMinePosition();
    // The third order made a camp instead of a mine. The test needs this starting point, as the
    // spot is the next one the bot strives for.
    ASSERT_EQ(std::pair(botsCount(Const::ActorID_Mine), botsCount(Const::ActorID_Camp)), std::pair(2, 1));
    ASSERT_EQ(spot, IntVector2(3, 27));  // the rich one
    spawn(0, Const::ActorID_Mine, spot);
    step(4);
    // The target is chosen in the analysis, so it has to run again before the new spot can be
    // read.
    ASSERT_TRUE(mining.analyzeCustom());
    EXPECT_EQ(mining.getTargetMinePosition(), IntVector2(21, 29));
}

TEST_F(TacticsTest, OrdersOfAGraphReachTheField) {
    brain(1).SetCurrentTier(2);
    unlock(1, Const::ActorID_Gorilla);
    run(R"("DeployGorilla")");
    // One order brings two of them.
    EXPECT_EQ(botsCount(Const::ActorID_Gorilla), 2);
    run(R"("DeployHero")", 40);
    EXPECT_TRUE(bot().getHeroActor());
    // The return is a skill of the hero, so he has to be in the field before the graph can ask for
    // it.
    bot().getHeroCard()->skills()[Const::HeroSkillType_Return]->SetUse();
    run(R"("ReturnUnit")", 6);
    EXPECT_TRUE(botsUnits().at(0)->isReturning());
    run(R"("UseEmoticon")");
    EXPECT_NE(brain(1).getLastEmotionFrame(), -1);
    // Surrender comes last because it ends the match.
    run(R"("Surrender")");
    EXPECT_EQ(room().getWinnerTeamType(), 0);
}

// An army that has passed the opponent's is called back, and fights again where it finds them.
TEST_F(TacticsTest, AnArmyComesHomeToMeetIntruders) {
    // The bot's units stand at row 18 and the tanks at row 36, closer to the bot's castle, so the
    // two armies have passed each other.
    for (int i = 0; i < 4; ++i) spawn(1, swarm, {8 + i, 18});
    for (int i = 0; i < 3; ++i) spawn(0, tank, {8 + i, 36});
    step(10);
    const Ptr<LogicActor> soldier = botsUnits().at(0);
    bot().getHeroCard()->skills()[Const::HeroSkillType_Return]->SetUse();
    // The number is the least count of intruders: three tanks are too few for 4 and enough for 3.
    run(R"("ReturnUnit 4")", 6);
    EXPECT_FALSE(soldier->isReturning());
    run(R"("ReturnUnit 3")", 6);
    ASSERT_TRUE(soldier->isReturning());
    step(20);
    // On the way home there is no enemy near yet, so the order to fight again has no effect.
    run(R"("CancelReturn 1")", 6);
    EXPECT_TRUE(soldier->isReturning());
    // Asks again until the soldier has come near the tanks, for at most 15 * 6 = 90 frames.
    for (int tries = 0; tries < 15 && soldier->isReturning(); ++tries) run(R"("CancelReturn 1")", 6);
    EXPECT_FALSE(soldier->isReturning());
    EXPECT_TRUE(ai::isOnOwnSide(ai::cellOf(*soldier)));
}

}  // namespace
}  // namespace tarnhold
