/*
 * Runs a tutorial match in logic alone and checks the two brains that script it: the player's,
 * which a director restrains, and the AI's, which sends waves on call. The fixture installs small
 * tables, builds the match on them and starts it; the tests then call the brains directly, advance
 * the match with step and read the result from the field or the brain. A step counts as a tenth of
 * a second, so the step numbers in the tests are times.
 */
#include <gtest/gtest.h>

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_TutorialAI.h"
#include "support/BrainState.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::BrainState;
using support::TinyMatch;
using support::TinyTables;
namespace Spawn = GameConst::CheckSpawnResult;

// The order of the members matters: tables comes before match, so the rows are installed before
// the match is built, and both exist when the constructor body starts the match.
class TutorialTest : public testing::Test {
protected:
    TutorialTest() {
        // The client id has to be set before start, because opponent() later expects the AI brain
        // on seat 1 and its cast to a reference throws std::bad_cast on any other.
        match.info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        match.start();
    }
    LogicMatchBrain_Tutorial& player() { return dynamic_cast<LogicMatchBrain_Tutorial&>(match.brain(0)); }
    LogicMatchBrain_TutorialAI& opponent() { return dynamic_cast<LogicMatchBrain_TutorialAI&>(match.brain(1)); }
    int countOf(int team, int ref_id) {
        return match.room().getField().getActorCountByRefID(Const::TeamType{team}, ref_id);
    }
    // The share is of full health, not of what is left, and the actor serves as its own attacker.
    static void hit(LogicActor& actor, float share) {
        actor.AddDamage(actor, actor.getHpMax() * IntFloat(share), Const::DamageType_Melee, false);
    }

    struct Tables : TinyTables {
        Tables() {
            actor(Const::ActorID_Viking, "LogicCharacter", Const::ActorType_Character, 5, 60, 10);
            config("match_time", 1);
            // Comes last, after the rows above have been added.
            install();
        }
    } tables;
    TinyMatch match{GameConst::MatchType::tutorial};
};

TEST_F(TutorialTest, BothSidesStartWithABase) {
    match.step(100);
    EXPECT_FALSE(match.room().isSuddenDeathMode());
    EXPECT_EQ(match.brain(0).getMana(), IntFloat::fromInt(60));  // three times the usual start
    EXPECT_EQ(player().getCardDeck().getPopulationMax(), IntFloat::fromInt(10 + 3 * 5));
    EXPECT_EQ(player().getSpawnUnitCount(TinyTables::camp), 1);
    EXPECT_EQ(countOf(1, TinyTables::mine), 2);
    EXPECT_EQ(countOf(1, TinyTables::camp), 3);
    EXPECT_EQ(opponent().getMineCount(), 2);
    EXPECT_EQ(opponent().getTier(), 3);

    LogicActor& castle = *player().getTownHallActor();
    LogicActor& camp = *match.room().getField().FindActor_ActorRefID(Const::TeamType{0}, TinyTables::camp);
    EXPECT_EQ(camp.getHpMax(), IntFloat::fromInt(10100));
    // A hit of 0.6 would leave 0.4 of full health, yet after one step both buildings are expected
    // at exactly one half.
    for (LogicActor* building : {&castle, &camp}) hit(*building, 0.6f);
    match.step();
    EXPECT_EQ(castle.getHpRatio(), IntFloat::half);
    EXPECT_EQ(camp.getHpRatio(), IntFloat::half);
    // From one half, another 0.6 is more than the castle has left, so this time it falls and team
    // 1 wins.
    hit(castle, 0.6f);
    match.step();
    EXPECT_EQ(match.room().getWinnerTeamType(), 1);
}

TEST_F(TutorialTest, TheDirectorHoldsThePlayerToTheLesson) {
    const auto camp = player().getCardDeck().FindCard(TinyTables::camp);
    player().UnlockCardNow(0, TinyTables::fighter);
    const auto fighter = player().getCardDeck().FindCard(TinyTables::fighter);
    player().BlockBuildCamp(true);
    EXPECT_EQ(player().canSpawnCard(camp), Spawn::card_is_null);
    player().SpawnCountLimit(2);
    // Asking already uses up the limit: no card is spawned between these three calls, and still
    // the third is refused.
    for (const int expected : {Spawn::ok, Spawn::ok, Spawn::card_is_null})
        EXPECT_EQ(player().canSpawnCard(fighter), expected);

    EXPECT_EQ(player().SpawnCard(fighter, Vector2::fromInts(0, -300))->getPosition(), Vector2::fromInts(0, -300));
    // The same request as before, but the second unit is put elsewhere than where it was asked
    // for.
    EXPECT_EQ(player().SpawnCard(fighter, Vector2::fromInts(0, -300))->getPosition(), Vector2::fromInts(15, 9));
    player().LockSpawnPosition(Vector2::fromInts(100, 0), 5, 0);
    // The position varies within the lock, hence twenty tries: 100 with a spread of 5 gives x from
    // 95 to 104, the spread of 0 keeps y fixed, and the requested position plays no part.
    for (int i = 0; i < 20; ++i) {
        const Vector2 position = player().SpawnCard(fighter, {})->getPosition();
        EXPECT_LE(position.x, IntFloat::fromInt(104));
        EXPECT_GE(position.x, IntFloat::fromInt(95));
        EXPECT_EQ(position.y, IntFloat::zero);
    }

    // Without refill the mana changes only by what is spent, so 15 before and 5 after show a price
    // of 10.
    player().refill_mana_active = false;
    BrainState::mana(player()) = IntFloat::fromInt(15);
    auto upgrade = [&](int tier) {
        player().ProcessSync_Event(PlayEvent::createReq(SyncConst::Event_UpgradeTownHall, {tier}));
    };
    upgrade(3);
    EXPECT_FALSE(player().getTownHallActor()->isUpgrading());
    upgrade(2);
    // The upgrade takes twenty steps; the tier must not change one step early.
    match.step(19);
    EXPECT_EQ(player().getTier(), 1);
    match.step();
    EXPECT_EQ(player().getTier(), 2);
    EXPECT_EQ(player().getMana(), IntFloat::fromInt(5));
}

TEST_F(TutorialTest, TheOpponentSendsWavesWhenTheDirectorCalls) {
    match.step(50);
    EXPECT_EQ(countOf(1, TinyTables::fighter), 0);
    opponent().ResetNextSpawnTime(1);
    // Ten steps for the one second of waiting, and 19 more for the wave to come out.
    match.step(10 + 19);
    EXPECT_EQ(countOf(1, TinyTables::fighter), 10);
    opponent().ResetNextSpawnTime(0.1f);
    match.step(20);
    // The second wave is mixed: 6 more fighters, 2 of the actor added in Tables and 2 archers,
    // again ten units.
    EXPECT_EQ(countOf(1, TinyTables::fighter), 16);
    EXPECT_EQ(countOf(1, Const::ActorID_Viking), 2);
    EXPECT_EQ(countOf(1, TinyTables::archer), 2);

    opponent().ResetNextSpawnTime(0.1f);
    match.step();
    LogicHero& hero = *opponent().getHeroActor();
    EXPECT_EQ(opponent().getHeroCard()->state(), Const::HeroState_InField);
    EXPECT_EQ(hero.getHp(), hero.getHpMax());
    // While the hero stands in the field, asking for him again returns the same actor and makes no
    // second one.
    EXPECT_EQ(opponent().FullHPSpawnHero({}), Ptr(&hero));

    const int before = BrainState::actorsMade(opponent());
    opponent().ResetNextSpawnTime(0.1f);
    // The first call falls due after one step and the next a hundred steps later, so 115 steps
    // cover both and leave time to spawn.
    match.step(115);  // and again after ten seconds
    EXPECT_EQ(BrainState::actorsMade(opponent()), before + 10);
}

}  // namespace
}  // namespace tarnhold
