// Every special unit does what no other does.

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/kinds/units/LogicBat.h"
#include "match/actors/kinds/units/LogicCarrierShip.h"
#include "match/actors/kinds/units/LogicFlyingMouse.h"
#include "match/actors/kinds/units/LogicLegendGorilla.h"
#include "match/actors/kinds/units/LogicSuccubus.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/modes/RefCoopPvE.h"
#include "support/ActorsTest.h"
#include "support/BrainState.h"

namespace tarnhold {
namespace {

using LogicEventConst::Actor::broken_shield;
using support::BrainState;
using support::TinyMatch;
using support::TinyTables;

// Row ids that a test fills as it likes. unit is the actor under test, companion is whoever it
// needs beside it: a swordsman, a hero, a tower, or the pieces that a death leaves. Tests with
// many rows count up from 300 instead.
constexpr int unit = 200, companion = 201;

// The usual order in a test is to fill the rows, call start(), and then spawn. kind() and
// shooter() return the row so that it can still be tuned before the match begins. The last test
// installs the tables and makes its matches itself.
class UnitsTest : public support::ActorsTest {
protected:
    // The row of the unit under test: 1000 hit points, 100 attack power.
    RefActor& kind(const char* logic_actor, std::initializer_list<float> params, int id = unit) {
        // The base class takes the id first. Here it comes last and has a default, so a test with
        // one row can leave it out. What a parameter means depends on its position and on the
        // logic actor: the first one can be a factor, or the id of another row.
        return ActorsTest::kind(id, logic_actor, Const::ActorType_Character, params);
    }
    // Fills the row unit, as no other id can be passed. The range of 4 is the row's own; a kind
    // can reach farther through its parameters, as the mist test shows with a target at 6.
    RefActor& shooter(const char* logic_actor, std::initializer_list<float> params) {
        RefActor& row = kind(logic_actor, params);
        row.attack_type = GameConst::AttackType::range;
        row.attack_range = IntFloat::fromInt(4);
        row.projectile_speed = IntFloat::fromInt(20);
        return row;
    }
};

// Attack variants

TEST_F(UnitsTest, BatDivesFightsOnTheGroundAndTakesOff) {
    // The last parameter is the factor of the dive: 100 attack power times 3 gives the 300 that
    // the victim loses on landing. Later blows come from the ground and are counted on top of it.
    kind("LogicBat", {5, 2, 0.5f, 1, 3}).is_air_unit = true;
    start();
    auto& bat = own<LogicBat>(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 3);
    // stepUntil returns the number of frames that it took. A result below 0 means that the
    // condition didn't come true, which is why so many checks ask for 0 or more.
    ASSERT_GE(stepUntil([&] { return bat.isInvisible(); }, 10), 0);
    // During the dive the bat is invisible and refuses damage: AddDamage returns false and no hit
    // points are lost.
    EXPECT_FALSE(bat.AddDamage(victim, IntFloat::fromInt(10), Const::DamageType_Range, false));
    EXPECT_EQ(lost(bat), 0);

    // Counted from the frame in which it vanished. The blow falls as it lands, so after the same 5
    // frames it is visible again and no longer counts as an air unit.
    EXPECT_EQ(stepUntil([&] { return lost(victim) > 0; }), 5);
    EXPECT_EQ(lost(victim), 300);
    EXPECT_FALSE(bat.isAirUnit());
    EXPECT_FALSE(bat.isInvisible());
    EXPECT_EQ(stepUntil([&] { return lost(victim) > 300; }), 9);  // 5 frames of rest, then the blow
    // 1000 is enough to kill a dummy. With its target gone, the bat stays on the ground for 21
    // more frames before it takes off.
    hit(victim, bat, 1000);
    EXPECT_EQ(stepUntil([&] { return bat.isAirUnit(); }), 21);
    EXPECT_EQ(bat.GetBuffCounts(Const::BuffType_MoveSpeed), 0);  // from the next frame on
    match->step();
    EXPECT_EQ(bat.GetBuffParam(Const::BuffType_MoveSpeed), IntFloat::half);
}

// It rises while it is frozen. Afterwards its enemy stands right below, and can't reach it.
TEST_F(UnitsTest, BatThatWasFrozenOnTheGroundFightsOn) {
    kind("LogicBat", {5, 2, 0.5f, 1, 3}).is_air_unit = true;
    // This enemy can strike the bat only while it is on the ground, so the first loss of the bat
    // shows that it has landed.
    kind("LogicCharacter", {}, companion).can_attack_air_unit = false;
    start();
    auto& bat = own<LogicBat>(unit, 0, 0);
    LogicActor& sword = enemy(companion, 0, 3);
    ASSERT_GE(stepUntil([&] { return lost(bat) > 0; }), 0);
    // The pause covers the take-off. Once the bat counts as an air unit, the swordsman has to let
    // go of it, which the empty attack target shows.
    bat.setPause(40);
    ASSERT_GE(stepUntil([&] { return bat.isAirUnit(); }), 0);
    EXPECT_FALSE(sword.getAttackTarget());
    // The dive and the blows from the ground have already cost the enemy something. A further loss
    // is what shows that the bat found its way back into the fight.
    const int before = lost(sword);
    EXPECT_GE(stepUntil([&] { return lost(sword) > before; }), 0);
}

// The flyer appears in the same place as the victim, so distance isn't what keeps the bat from it.
// After the victim's death it has to leave the ground to go on fighting.
TEST_F(UnitsTest, BatOnTheGroundRisesToWhatHoversAboveIt) {
    kind("LogicBat", {5, 2, 0.5f, 1, 3}).is_air_unit = true;
    start();
    auto& bat = own<LogicBat>(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 3);
    // The dive alone costs 300. More than that means a blow struck while standing on the ground.
    ASSERT_GE(stepUntil([&] { return lost(victim) > 300; }), 0);  // has landed, and struck
    LogicActor& flyer = enemy(flying_dummy, 0, 3);
    hit(victim, bat, 1000);
    EXPECT_GE(stepUntil([&] { return lost(flyer) > 0; }), 0);
}

// An order to gather breaks off the dive. The protection of the dive has to end with it: the bat
// can be picked as a target again, and a hit of 10 costs it 10.
TEST_F(UnitsTest, BatThatIsCalledAwayFromItsDiveCanBeHit) {
    kind("LogicBat", {5, 2, 0.5f, 1, 3}).is_air_unit = true;
    start();
    auto& bat = own<LogicBat>(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 3);
    ASSERT_GE(stepUntil([&] { return bat.isInvisible(); }, 10), 0);
    bat.startCommand_Gather(cells(0, -5), 100);
    EXPECT_TRUE(bat.canPick());
    hit(bat, victim, 10);
    EXPECT_EQ(lost(bat), 10);
}

TEST_F(UnitsTest, SalamanderBurnsACone) {
    RefActor& row = kind("LogicSalamander", {60, 3, 0.5f, 0.2f});
    row.hit_effect_range = IntFloat::fromInt(3);
    row.range_hit_mass = 100;
    row.radius = {};
    // A second hit time splits the power of 100 into two hits of 50. The cooldown of 60 seconds
    // then keeps a further attack out of the measured time.
    row.hit_time2 = IntFloat(0.3);
    row.attack_cool_time = IntFloat::fromInt(60);
    start();
    LogicActor& near = enemy(dummy, 0, 0.5f);
    LogicActor& middle = enemy(dummy, 0.3f, 1.5f);
    LogicActor& far = enemy(dummy, -0.3f, 2.6f);
    LogicActor& beside = enemy(dummy, 2, 0);
    own(unit, 0, 0);
    // half of the power, as the row has two hits; each third of the way three frames later and weaker
    EXPECT_GE(stepUntil([&] { return lost(near) == 50; }), 0);
    // The flames travel. The nearest enemy burns first, while those behind it are still unhurt.
    // The factors 0.5 and 0.2 apply to the 50 of one hit, which gives 25 in the middle and 10 at
    // the far end.
    EXPECT_EQ(lost(middle), 0);
    EXPECT_EQ(stepUntil([&] { return lost(middle) == 25; }), 3);
    EXPECT_EQ(lost(far), 0);
    EXPECT_EQ(stepUntil([&] { return lost(far) == 10; }), 3);
    match->step(20);
    // 50 + 25 + 10 = 85. The sum leaves nothing for the enemy at the side, and after 20 more
    // frames nobody has been burnt a second time.
    EXPECT_EQ(lost(near) + lost(middle) + lost(far) + lost(beside), 85);
}

TEST_F(UnitsTest, SuccubusGrowsOnOneTarget) {
    shooter("LogicSuccubus", {1.5f, 2, 3, 1, 1});
    start();
    auto& succubus = own<LogicSuccubus>(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 3);
    std::vector<int> hits;
    int before = 0;
    // Every change in the lost hit points is noted as one hit. 58 frames are enough for five of
    // them; a sixth within that time would fail the comparison, as would a missing one.
    for (int frame = 0; frame < 58; ++frame, match->step()) {
        if (lost(victim) == before) continue;
        hits.push_back(lost(victim) - before);
        before = lost(victim);
    }
    EXPECT_EQ(hits, (std::vector{100, 100, 200, 200, 300}));
    EXPECT_TRUE(succubus.isAttackingTarget());
    // Levels count from 0, so level 2 is the third stage, in which a blow costs 300.
    EXPECT_EQ(succubus.getAmplifiedLevel(), 2);
}

// The parameters are the shares of the first, second and third target: 100, 50 and 20 of a power
// of 100.
TEST_F(UnitsTest, MagicCatsShotJumpsToNeighbours) {
    RefActor& row = shooter("LogicMagicCat", {1, 0.5f, 0.2f});
    row.hit_effect_range = IntFloat::fromInt(3);
    row.range_hit_max = 3;
    row.range_hit_mass = 100;
    row.attack_cool_time = IntFloat::fromInt(60);
    start();
    own(unit, 0, 0);
    LogicActor& target = enemy(dummy, 0, 2);
    LogicActor& second = enemy(dummy, 0, 3);
    LogicActor& third = enemy(dummy, 0, 4);
    // It stands 0.8 behind the third target and well within the jump range of 3. What spares it is
    // range_hit_max, which ends the chain after three targets.
    LogicActor& fourth = enemy(dummy, 0, 4.8f);
    match->step(50);
    EXPECT_EQ(lost(target), 100);
    EXPECT_EQ(lost(second), 50);
    EXPECT_EQ(lost(third), 20);
    EXPECT_EQ(lost(fourth), 0);
}

// What an attack of 100 is worth against a target.
TEST_F(UnitsTest, PowerDependsOnTheTarget) {
    // The parameter lists live as long as the array below, because it is initialized in place. A
    // Case copied out of it would point to a list that ends with the array.
    struct Case {
        const char* logic_actor;
        std::initializer_list<float> params;
        int target;
        int power;
    };
    // Each expected power starts from 100. The intercepter has 50 for a single shot and 50 * 1.5 =
    // 75 against a flyer, the sniper 100 * 1.3 = 130 against a castle, and the cavalry 100 * 1.4 =
    // 140 against somebody who returns.
    const Case cases[] = {
        {"LogicWolfBerserker", {}, dummy, 50},
        {"LogicIntercepter", {3, 1, 1, 5, 1.5f}, dummy, 50},
        {"LogicIntercepter", {3, 1, 1, 5, 1.5f}, flying_dummy, 75},
        {"LogicSniper", {1.3f}, dummy, 100},
        {"LogicSniper", {1.3f}, TinyTables::castle, 130},
        {"LogicLightCavalry", {0.4f}, dummy, 100},
        {"LogicLightCavalry", {0.4f}, TinyTables::fighter, 140},  // on its way back
        {"LogicElephant", {}, dummy, 50},                         // at half of its health
    };
    int id = 300;
    // Every case has a row of its own, even where the kind repeats. The second loop starts from
    // 300 again and relies on the same order to find them.
    for (const Case& c : cases) kind(c.logic_actor, c.params, id++);
    start();
    match->step(5);
    id = 300;
    for (const Case& c : cases) {
        auto& attacker = own<LogicCharacter>(id++, 0, -5);
        const bool is_castle = c.target == TinyTables::castle;
        // The castle already stands on the field, while other targets are spawned 15 cells away
        // from the attacker. No blow is needed, as the power is only calculated.
        LogicActor& target = is_castle ? castle(1) : enemy(c.target, 0, 10);
        match->step();
        if (c.target == TinyTables::fighter) dynamic_cast<LogicCharacter&>(target).StartCommand_Return(100);
        // The names are compared as text, since comparing two char pointers would compare
        // addresses. 500 of 1000 hit points are left, so half of the power is expected.
        if (c.logic_actor == std::string_view("LogicElephant")) attacker.setHP(IntFloat::fromInt(500));
        EXPECT_EQ(attacker.calcAttackPower(target).toInt(), c.power) << c.logic_actor << " on " << c.target;
    }
}

// Shots that would have killed it don't always arrive.
TEST_F(UnitsTest, WhoWasDoomedAsItDeployedFightsOn) {
    start();
    LogicActor& survivor = own(TinyTables::fighter, 0, 0);
    // Predicted damage equal to all of its hit points makes the unit count as dead although
    // nothing has hit it yet.
    survivor.addPredictedDamage(survivor.getHpMax(), nullptr, Const::DamageType_Range);
    // Steps one frame past the end of the deployment, so that the unit becomes ready while it is
    // still doomed. After the prediction is withdrawn, one more step has to give it the command to
    // advance that it missed.
    match->step(survivor.getDeployEndFrame() - match->room().getFrame() + 1);
    survivor.subtractPredictedDamage(survivor.getHpMax(), nullptr, Const::DamageType_Range);
    match->step();
    ASSERT_TRUE(survivor.getCurrentCommand());
    EXPECT_EQ(survivor.getCurrentCommand()->type, Const::CommandType::AttackMove);
}

TEST_F(UnitsTest, TwoShotsLeaveTheirOwnMuzzles) {
    shooter("LogicIntercepter", {4, 1, 2, 5, 1});
    start();
    own(unit, 0, 0);
    enemy(flying_dummy, 0, 3);
    // A reference to the manager's own list, so the shots of later frames show up in it without
    // another call.
    const auto& shots = match->room().getField().getProjectileManager().getProjectiles();
    EXPECT_GE(stepUntil([&] { return !shots.empty(); }), 10);  // the delay against what flies
    ASSERT_EQ(shots.size(), 2u);
    EXPECT_EQ(shots[0]->GetContext().muzzle_index, 2);
    EXPECT_EQ(shots[1]->GetContext().muzzle_index, 3);
    // The speed comes from the fourth parameter, 5, and not from the 20 that shooter() wrote into
    // the row.
    EXPECT_EQ(shots[1]->GetContext().speed, IntFloat::fromInt(5 * 40));
}

TEST_F(UnitsTest, MistShortensEveryReach) {
    // The flyer at 6 is beyond the row's range of 4. That it is hit at all shows the longer reach
    // against flyers, and the buff has to shorten this one too, not just the range in the row.
    shooter("LogicIntercepter", {8, 1, 1, 20, 1});
    start();
    LogicActor& shooting = own(unit, 0, 0);
    LogicActor& flyer = enemy(flying_dummy, 0, 6);
    ASSERT_GE(stepUntil([&] { return lost(flyer) > 0; }), 0);
    constexpr auto mist = GameConst::BuffID::makeID("mist");
    shooting.AddBuffEffect(Const::TeamType{1}, 1, mist, Const::BuffType_AttackRange, 40, IntFloat::one, {});
    // Shots that left before the mist may still arrive in these 20 frames. Only then is the loss
    // noted and compared 15 frames later. The buff lasts 40 frames, so it covers all 35.
    match->step(20);
    const int before = lost(flyer);
    match->step(15);
    EXPECT_EQ(lost(flyer), before);
}

// 5.8 is out of reach, and as long as the enemy castle stands the enemy stays unhurt for 20
// frames. Setting the castle's hit points to zero opens the way to the side.
TEST_F(UnitsTest, IntercepterGoesToMeetEnemiesInTheRuinsOfACastle) {
    shooter("LogicIntercepter", {4, 1, 1, 20, 1});
    start();
    own(unit, 0, 0);
    LogicActor& beside = enemy(dummy, 5.8f, 0);
    match->step(20);
    EXPECT_EQ(lost(beside), 0);
    castle(1).setHP({});
    own(unit, 0, 0);
    EXPECT_GE(stepUntil([&] { return lost(beside) > 0; }), 0);
}

TEST_F(UnitsTest, BoomerangGivesEachOfThreeAThird) {
    RefActor& row = shooter("LogicBoomerangThrower", {3});
    row.range_hit_mass = 100;
    row.attack_cool_time = IntFloat::fromInt(60);
    start();
    own(unit, 0, 0);
    LogicActor* const victims[] = {&enemy(dummy, 0, 2), &enemy(dummy, 1, 3), &enemy(dummy, -1, 3)};
    match->step(60);
    for (const LogicActor* victim : victims) {
        // 100 shared by three is 33.3 each, which is 33 in whole points.
        EXPECT_EQ(lost(*victim), 33);
        // A throw announces its damage beforehand. Each victim's share has to be taken back when
        // it is hit, or the remainders would add up throw by throw.
        EXPECT_EQ(victim->getPredictedDamage(), IntFloat::zero);  // or it would count as dead one day
    }
}

TEST_F(UnitsTest, ShotsSlowWhatTheyHit) {
    // The long cooldown allows one shot, so that a second one can't renew the slowdown while its
    // length is measured.
    shooter("LogicFrostEnchantress", {2, -0.4f, -0.3f}).attack_cool_time = IntFloat::fromInt(60);
    start();
    own(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 3);
    ASSERT_GE(stepUntil([&] { return victim.GetBuffCounts(Const::BuffType_MoveSpeed) > 0; }), 0);
    EXPECT_EQ(victim.GetBuffParam(Const::BuffType_MoveSpeed), IntFloat(0.6));
    EXPECT_EQ(victim.GetBuffParam(Const::BuffType_AttackSpeed), IntFloat(0.7));
    // The 2 seconds are 20 frames. The frame in which the buff was first seen is one of them, so
    // 19 remain.
    EXPECT_EQ(stepUntil([&] { return victim.GetBuffCounts(Const::BuffType_MoveSpeed) == 0; }), 19);
}

TEST_F(UnitsTest, GorillaShrinksTheSpawnRangeOfFinishedBuildings) {
    shooter("LogicLegendGorilla", {1, 2, 3, -0.5f});
    RefActor& row = tables.actor(companion, "LogicDefenseTower", Const::ActorType_Building, 0, 100000, 0);
    row.domination_type = Const::DominationType_DefenseTower;
    row.training_time = IntFloat::fromInt(5);
    start();
    auto& tower = dynamic_cast<LogicBuilding&>(match->spawn(companion, 1, Vector2::fromInts(12, 25)));
    int hits = 0;
    // Counts the hits during construction. Without them the unchanged range of 6 below would say
    // nothing, as the tower might not have been attacked yet.
    tower.getEventBridge().register_(LogicEventConst::Actor::add_damage, [&](const auto&) { ++hits; });
    own(unit, 0, 0);
    ASSERT_GE(stepUntil([&] { return !tower.isActivating(); }), 0);
    EXPECT_GT(hits, 0);
    // Hits on the unfinished tower leave its range alone. A later hit, after it is finished,
    // brings the range down from 6 to 4 and halves its attack speed.
    EXPECT_EQ(tower.getUnitSpawnRange(), IntFloat::fromInt(6));
    EXPECT_GE(stepUntil([&] { return tower.getUnitSpawnRange() == IntFloat::fromInt(4); }), 0);
    EXPECT_EQ(tower.GetBuffParam(Const::BuffType_AttackSpeed), IntFloat::half);
}

TEST_F(UnitsTest, ArtilleryShootsFlyersAndStrikesTheRest) {
    shooter("LogicArtillery", {}).attack_cool_time = IntFloat::two;
    start();
    auto& artillery = own(unit, 0, 0);
    const auto& shots = match->room().getField().getProjectileManager().getProjectiles();
    // The walker is nearer, and yet the flyer is chosen. While the first shot is in the air, the
    // walker has lost nothing.
    LogicActor& walker = enemy(dummy, 0, 1);
    LogicActor& flyer = enemy(flying_dummy, 0, 3);
    EXPECT_GE(stepUntil([&] { return !shots.empty(); }), 0);
    EXPECT_EQ(artillery.getAttackTarget().get(), &flyer);
    EXPECT_EQ(lost(walker), 0);
    hit(flyer, artillery, 1000);
    // The shots at the dead flyer have to be gone first. From here on, a new projectile would mean
    // that the walker is being shot at.
    ASSERT_GE(stepUntil([&] { return shots.empty(); }), 0);
    // Stops at whichever comes first, the blow or a shot. The empty list afterwards shows that the
    // 100 came without a projectile.
    EXPECT_GE(stepUntil([&] { return lost(walker) == 100 || !shots.empty(); }), 0);
    EXPECT_TRUE(shots.empty());
}

TEST_F(UnitsTest, SniperPicksWhoShootsFarthest) {
    shooter("LogicSniper", {1});
    start();
    LogicActor& sniper = own(unit, 0, 0);
    // The dummy is 2 away, the archer about 5.4. Choosing by distance would pick the dummy, so the
    // archer's long range must have decided.
    enemy(dummy, 0, 2);
    LogicActor& archer = enemy(TinyTables::archer, 2, 5);
    ASSERT_GE(stepUntil([&] { return sniper.getAttackTarget() != nullptr; }), 0);
    EXPECT_EQ(sniper.getAttackTarget().get(), &archer);
}

TEST_F(UnitsTest, ElephantDiesOfItsAttack) {
    kind("LogicElephant", {});
    start();
    auto& elephant = own<LogicCharacter>(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 1);
    ASSERT_GE(stepUntil([&] { return elephant.getAttackTarget() != nullptr; }), 0);
    // Once it has a target, the elephant no longer obeys an order to return. It then dies of its
    // own blow, which it strikes with full health and so with the full 100.
    elephant.StartCommand_Return(100);
    EXPECT_FALSE(elephant.isReturning());
    EXPECT_GE(stepUntil([&] { return elephant.isDead(); }), 9);
    EXPECT_EQ(lost(victim), 100);
    const auto summery = match->room().GetMatchLog_Summery(0);
    // The log counts the 100 done to the victim. The hit points that the elephant loses by its own
    // death, and the death itself, stay out of the sums.
    EXPECT_EQ(summery->total_damage, 100);  // its own death is no merit
    EXPECT_TRUE(summery->unit_kill_count.empty());
}

TEST_F(UnitsTest, ElephantGoesOnWhenItsTargetGotAway) {
    // A long attack leaves the target time to disappear before the blow falls.
    kind("LogicElephant", {}).attack_duration = IntFloat::fromInt(3);
    start();
    auto& elephant = own<LogicCharacter>(unit, 0, 0);
    auto& runaway = dynamic_cast<LogicCharacter&>(enemy(dummy, 0, 1));
    ASSERT_GE(stepUntil([&] { return elephant.getActorState() == Const::ActorState_Attack; }), 0);
    // Returning takes one frame here. Without its target the elephant drops back to the normal
    // state alive, and unlike during an attack it accepts the order to return.
    runaway.StartCommand_Return(1);
    EXPECT_GE(stepUntil([&] { return elephant.getActorState() == Const::ActorState_Normal; }), 0);
    EXPECT_TRUE(runaway.isDespawn());
    EXPECT_FALSE(elephant.isDead());
    elephant.StartCommand_Return(100);
    EXPECT_TRUE(elephant.isReturning());
}

// Support, survival and death variants

TEST_F(UnitsTest, PaladinHealsHeroesWithItsBlows) {
    kind("LogicPaladin", {0.5f, 2});
    RefActor& hero = tables.actor(companion, "LogicCharacter", Const::ActorType_Hero, 0, 1000, 0);
    // The hero neither fights nor moves, so it keeps its distance, and a change in its hit points
    // comes from the paladin.
    hero.can_attack_ground_unit = false;
    hero.move_speed = {};
    start();
    own(unit, 0, 0);
    LogicActor& near = own(companion, 1, 0);
    LogicActor& far = own(companion, 4, 0);
    LogicActor& comrade = own(dummy, -1, 0);
    LogicActor& victim = enemy(dummy, 0, 1);
    for (LogicActor* wounded : {&near, &far, &comrade}) wounded->setHP(IntFloat::fromInt(500));
    ASSERT_GE(stepUntil([&] { return lost(victim) > 0; }), 0);
    // The healing arrives one frame after the blow.
    match->step();
    // Half of the power of 100 heals 50, so 450 of the 500 remain lost. The second hero is 4 away
    // and outside the radius of 2, and the comrade is near enough but no hero.
    EXPECT_EQ(lost(near), 450);
    EXPECT_EQ(lost(far), 500);
    EXPECT_EQ(lost(comrade), 500);
}

TEST_F(UnitsTest, MartyrDiesWhenCalledBackAndHeals) {
    kind("LogicMartyr", {0.3f, 2});
    start();
    auto& martyr = own<LogicCharacter>(unit, 0, 0);
    LogicActor& comrade = own(dummy, 1, 0);
    LogicActor& foe = enemy(dummy, -1, 0);
    match->step(5);
    for (LogicActor* wounded : {&comrade, &foe}) wounded->setHP(IntFloat::fromInt(100));
    // The order allows 50 frames for the way back, but the martyr is dead after the next step. Its
    // comrade gains 0.3 of 1000, from 100 to 400, and the enemy at the same distance gains
    // nothing.
    martyr.StartCommand_Return(50);
    match->step();
    EXPECT_TRUE(martyr.isDead());
    EXPECT_EQ(comrade.getHp(), IntFloat::fromInt(400));
    EXPECT_EQ(foe.getHp(), IntFloat::fromInt(100));
}

TEST_F(UnitsTest, LichesShareDamageWithinTheirMatch) {
    kind("LogicLich", {});
    start();
    // Both matches run in one process on the same tables. Liches that found each other by anything
    // wider than their match would make the stranger pay as well.
    TinyMatch other(GameConst::MatchType::ranked, 2000);
    const LogicActor& stranger = other.start().spawn(unit, 0, {});
    LogicActor& struck = own(unit, -2, 0);
    LogicActor& second = own(unit, 0, 0);
    LogicActor& hidden = own(unit, 2, 0);
    LogicActor& foe = enemy(dummy, 0, 15);
    // An invisible lich takes no share. The 90 are therefore split in two halves of 45, not in
    // three parts of 30.
    hidden.AddBuffEffect(hidden.getTeamType(), hidden.getID(), Const::BuffID{1}, Const::BuffType_Invisible, 1000,
                         IntFloat::one, {});
    match->step(3);
    hit(struck, foe, 90);
    EXPECT_EQ(lost(struck), 45);
    EXPECT_EQ(lost(second), 45);
    EXPECT_EQ(lost(hidden), 0);
    EXPECT_EQ(lost(stranger), 0);
    hit(second, foe, 10000);  // both die of their halves
    EXPECT_TRUE(struck.isDead());
    // Visible again, but its partners are dead. Nobody is left to share with, so it bears the
    // whole 90.
    hidden.RemoveBuffEffect(Const::BuffID{1}, Const::BuffType_Invisible);
    match->step();
    hit(hidden, foe, 90);  // alone now
    EXPECT_EQ(lost(hidden), 90);
}

TEST_F(UnitsTest, FlyingMouseLosesABalloonForEachHit) {
    kind("LogicFlyingMouse", {100, 50});
    start();
    auto& mouse = own<LogicFlyingMouse>(unit, 0, 0);
    LogicActor& foe = enemy(dummy, 0, 15);
    int shields_before = 0;
    mouse.getEventBridge().register_(
        broken_shield, [&](const Shared<LogicEvent>& event) { shields_before = LogicEvent::getValue<int>(event); });
    // 150 and 900 only break the balloons
    mouse.ReserveDamage(foe, IntFloat::fromInt(150), 1, Const::DamageType_Melee);
    // Three hits are reserved at once, for one, two and three frames ahead. A balloon takes a
    // whole hit however large it is, so of the 900 nothing is passed on to the body.
    mouse.ReserveDamage(foe, IntFloat::fromInt(900), 2, Const::DamageType_Melee);
    mouse.ReserveDamage(foe, IntFloat::fromInt(999), 3, Const::DamageType_Melee);
    EXPECT_FALSE(mouse.isDead());
    // Reserved damage already decides about death. 999 of 1000 hit points are spoken for once the
    // balloons are used up, and a single predicted point more makes it count as dead.
    mouse.addPredictedDamage(IntFloat::one, &foe, Const::DamageType_Melee);
    EXPECT_TRUE(mouse.isDead());
    mouse.subtractPredictedDamage(IntFloat::one, &foe, Const::DamageType_Melee);
    match->step();
    // The event carries the number of balloons before the loss. What is left is the second one,
    // worth 50.
    EXPECT_EQ(shields_before, 2);
    EXPECT_EQ(mouse.getShield(), IntFloat::fromInt(50));
    match->step();
    EXPECT_EQ(mouse.getShieldCount(), 0);
    EXPECT_EQ(lost(mouse), 0);
    match->step();
    EXPECT_EQ(lost(mouse), 999);
}

TEST_F(UnitsTest, PenguinIsDisarmedWhenItsShieldBreaks) {
    kind("LogicShieldPenguin", {80, 1.5f});
    start();
    LogicActor& penguin = own(unit, 0, 0);
    LogicActor& victim = enemy(dummy, 0, 1);
    match->step(2);
    // The shield holds 80 and the hit is worth 200. The remaining 120 are lost with the shield and
    // don't reach the penguin.
    hit(penguin, victim, 200);
    EXPECT_EQ(lost(penguin), 0);
    EXPECT_EQ(penguin.getActorState(), Const::ActorState_Custom1);
    // The 1.5 seconds of the second parameter are 15 frames. The enemy beside it stays unhurt for
    // that long, and afterwards the penguin strikes as before.
    EXPECT_EQ(stepUntil([&] { return penguin.getActorState() != Const::ActorState_Custom1; }), 15);
    EXPECT_EQ(lost(victim), 0);
    EXPECT_GE(stepUntil([&] { return lost(victim) > 0; }), 0);
}

TEST_F(UnitsTest, IceGolemBurstsAfterItsDeath) {
    RefActor& row = kind("LogicIceGolem", {2, 1.5f, 1, 0.5f});
    row.range_hit_mass = 100;
    // The death animation lasts 20 frames, longer than the 5 frames until the burst.
    row.dead_animation_time = IntFloat::two;
    start();
    LogicActor& golem = own(unit, 0, 0);
    LogicActor& near = enemy(dummy, 0, 1.5f);
    LogicActor& far = enemy(dummy, 0, 4);
    LogicActor& comrade = own(dummy, 1, 0);
    hit(golem, far, 1000);
    EXPECT_EQ(stepUntil([&] { return lost(near) > 0; }), 5);
    // 1.5 times the power of 100. The enemy at 1.5 is inside the radius of 2, the one at 4 is
    // outside, and the comrade at 1 is spared because it is on the golem's own side.
    EXPECT_EQ(lost(near), 150);
    EXPECT_EQ(lost(far) + lost(comrade), 0);
    EXPECT_TRUE(near.isStunned());
    EXPECT_EQ(stepUntil([&] { return !near.isStunned(); }), 9);
}

TEST_F(UnitsTest, GolemFallsApart) {
    // The first parameter is the row id of the pieces, the second their number. The id travels as
    // a float like the other parameters.
    kind("LogicGolem", {companion, 3});
    kind("LogicCharacter", {}, companion);
    start();
    LogicMatchBrain& brain = match->brain(0);
    // Spawned from a card made by hand, because the pieces have to take over its level 5.
    LogicActor& golem = *brain.SpawnCard(makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, unit, 5), cells(0, 0));
    match->step();
    const auto& field = match->room().getField();
    const int deck_revision = match->room().getBrainsDeckRevision();
    hit(golem, enemy(dummy, 0, 15), 1000);
    EXPECT_EQ(field.getActorCountByRefID(Const::TeamType{0}, companion), 3);
    const auto small = field.FindActor_ActorRefID(Const::TeamType{0}, companion);
    // The pieces don't count towards the population. They are also meant to change the deck
    // revision, which is noted before the golem's death for that reason.
    EXPECT_TRUE(small->isNonePopulation());
    EXPECT_EQ(small->getMatchCard()->getLevel(), 5);
    EXPECT_GT(match->room().getBrainsDeckRevision(), deck_revision);
}

TEST_F(UnitsTest, WolfRiderTakesManaFromMines) {
    kind("LogicWolfRider", {4}).attack_cool_time = IntFloat::fromInt(60);
    // A very slow refill keeps the mana at zero, so that whatever appears later was taken by a
    // rider.
    tables.config("mana.refill.time", 1000);
    start();
    BrainState::mana(match->brain(0)) = {};
    own(unit, 0, -5);
    LogicActor& victim = enemy(dummy, 0, -4);
    ASSERT_GE(stepUntil([&] { return lost(victim) > 0; }), 0);
    // A blow against an ordinary unit brings nothing. Against a mine it brings the 4 of the
    // parameter, and the long cooldown keeps a second blow out of the sum.
    EXPECT_EQ(match->brain(0).getMana(), IntFloat::zero);

    LogicActor& mine = match->spawn(TinyTables::mine, 1, Vector2::fromInts(18, 36));
    const Vector2 place = mine.getPosition();
    match->spawn(unit, 0, place - cells(0, 2.5f));
    ASSERT_GE(stepUntil([&] { return match->brain(0).getMana() > IntFloat::zero; }), 0);
    EXPECT_EQ(match->brain(0).getMana(), IntFloat::fromInt(4));
}

TEST_F(UnitsTest, SomeMoveOnTheirOwnTerms) {
    kind("LogicRevivalKnight", {}, 300).deploy_time = 1;
    kind("LogicMinion", {}, 301);
    kind("LogicTransport", {}, 302);
    kind("LogicCarrierShip", {3}, 303);
    start();
    LogicActor& knight = own(300, -5, -5);
    const LogicActor& minion = own(301, 5, -5);
    LogicActor& transport = own(302, 0, -3);
    const auto& ship = own<LogicCarrierShip>(303, 8, -10);
    // Asked before the first step, while the ship is still at x = 8. With a radius of 3, 10.9 is
    // 2.9 away and allowed, and 11.1 is 3.1 away and refused.
    EXPECT_TRUE(ship.canSpawnUnit(cells(10.9f, -10)));
    EXPECT_FALSE(ship.canSpawnUnit(cells(11.1f, -10)));

    match->step(2);
    // The knight can hardly be pushed while it deploys. Its deployment lasts one second, so 12
    // frames after the spawn the extra mass is gone.
    EXPECT_EQ(knight.GetBuffParam(Const::BuffType_Mass), IntFloat::fromInt(1000));
    match->step(10);
    EXPECT_EQ(knight.GetBuffCounts(Const::BuffType_Mass), 0);
    EXPECT_FALSE(minion.canReturn());
    EXPECT_TRUE(knight.canReturn());
    ASSERT_GE(stepUntil([&] { return transport.isStateDisappear(); }), 0);
    EXPECT_LE(transport.getPosition().magnitude(), IntFloat::fromInt(8));  // one step from the middle
}

TEST_F(UnitsTest, ACarrierShipFliesOnWhileAnOrderIsOnItsWay) {
    kind("LogicCarrierShip", {2}, 303);
    start();
    const auto& ship = own<LogicCarrierShip>(303, 8, -10);
    // Waits until the ship has left its starting place behind, and keeps the number of frames as
    // the delay of the order.
    const int frames = stepUntil([&] { return !ship.canSpawnUnit(cells(8, -10)); });
    ASSERT_GE(frames, 0);
    // An order given that many frames ago was valid where the ship was then. Looking back reaches
    // places that it has passed, but none that it hasn't come to yet.
    EXPECT_TRUE(ship.couldSpawnUnit(cells(8, -10), frames, 0));
    EXPECT_FALSE(ship.couldSpawnUnit(ship.getCurrentPos() + cells(0, 3), frames, 0)) << "nobody lands ahead of it";
}

// The co-op rules

TEST_F(UnitsTest, NothingKeepsAUnitThatIsTakenOffTheField) {
    // There is one delay for each side, so the soldier and the penguin each need theirs set.
    for (const int key : {GameConst::CoopPvE::Config::ingame_delay_delete_player_unit,
                          GameConst::CoopPvE::Config::ingame_delay_delete_opponent_unit}) {
        auto& delay = tables.row<RefCoopPvEConfig>();
        delay.id = key;
        delay.value = 1;
    }
    kind("LogicShieldPenguin", {100, 1});
    start();
    auto& soldier = own<LogicCharacter>(TinyTables::fighter, 0, -8);
    LogicActor& penguin = enemy(unit, 0, 8);
    match->step(5);
    soldier.ForceErase();
    penguin.ForceErase();
    match->step();
    // Both are already being removed. A new command for the soldier and the broken shield of the
    // penguin, which otherwise changes its state, must not bring them back into play.
    soldier.startCommand_Gather(cells(0, 0), 100);
    hit(penguin, soldier, 100);
    match->step(40);
    EXPECT_TRUE(soldier.isDespawn());
    EXPECT_TRUE(penguin.isDespawn());
}

// Bosses

TEST_F(UnitsTest, OnlyBarkhanThrowsMeleeDamageBack) {
    // Both bosses have the same parameters, so that nothing but the id can make the difference.
    // They don't move, which keeps them from striking the foe themselves.
    kind("LogicChallengeBoss", {1, 1, 1, 0.25f}, Const::ActorID_Coop_Barkhan).move_speed = {};
    kind("LogicChallengeBoss", {1, 1, 1, 0.25f}, Const::ActorID_Coop_Berserker).move_speed = {};
    start();
    LogicActor& foe = enemy(dummy, 0, 10);
    // The berserker comes first because the foe's losses add up. After Barkhan the 25 would still
    // be there and the check for 0 would fail.
    for (const int id : {Const::ActorID_Coop_Berserker, Const::ActorID_Coop_Barkhan}) {
        LogicActor& boss = own(id, 0, 0);
        match->step();
        hit(boss, foe, 10);
        match->step(2);
        // A quarter of the boss's power of 100, not of the 10 that it received.
        EXPECT_EQ(lost(foe), id == Const::ActorID_Coop_Barkhan ? 25 : 0);
    }
}

TEST_F(UnitsTest, BossIsAnnouncedASecondBeforeItMoves) {
    kind("LogicCoopBoss", {}).deploy_time = 3;
    start();
    LogicActor& boss = own(unit, 0, 0);
    int announced = 0;
    boss.getEventBridge().register_(LogicEventConst::Actor::co_op_boss_appear,
                                    [&](const auto&) { announced = match->room().getFrame(); });
    // Read right after the spawn. The event is expected 10 frames, one second, before the
    // deployment ends; without an event announced would stay 0.
    const int ready = boss.getDeployEndFrame();
    match->step(40);
    EXPECT_EQ(announced, ready - 10);
}

TEST_F(UnitsTest, BerserkerGrowsWithTimeAndKills) {
    kind("LogicBerserker", {0.2f, 0.3f, 0.1f, 2, 0.5f});
    tables.actor(companion, "LogicCharacter", Const::ActorType_Hero, 0, 10, 0);
    start();
    LogicActor& boss = own(unit, 0, -10);
    match->step();
    // Spawns an enemy, lets the boss kill it, and gives the boss one step to react before its
    // speed is read.
    const auto attackSpeedAfterKilling = [&](int id) {
        hit(enemy(id, 0, 15), boss, 1000);
        match->step();
        return boss._attack_speed();
    };
    EXPECT_EQ(attackSpeedAfterKilling(companion), IntFloat::one);  // heroes don't count
    boss.setHP(IntFloat::fromInt(500));
    EXPECT_EQ(attackSpeedAfterKilling(dummy), IntFloat(1.2));
    // A kill also heals a tenth of 1000 hit points, from 500 to 600.
    EXPECT_EQ(boss.getHp(), IntFloat::fromInt(600));
    constexpr auto cold = GameConst::BuffID::makeID("cold");
    boss.AddBuffEffect(Const::TeamType{1}, 1, cold, Const::BuffType_AttackSpeed, 3, IntFloat(-0.5), {});
    match->step();
    // The second kill would add another 0.2, but the bonus stops at 0.3. With the cold this makes
    // 1 + 0.3 - 0.5 = 0.8, so the bonus and the slowdown are summed side by side.
    EXPECT_EQ(attackSpeedAfterKilling(dummy), IntFloat(0.8));
    match->step(3);
    EXPECT_EQ(boss._attack_speed(), IntFloat(1.3));  // warm again
    // One more kill at the limit changes nothing.
    EXPECT_EQ(attackSpeedAfterKilling(dummy), IntFloat(1.3));
    match->step(40);
    // Time makes it grow as well: power and maximum health have both doubled by now.
    EXPECT_EQ(boss.getAttackPower(), IntFloat::fromInt(200));
    EXPECT_EQ(boss.getHpMax(), IntFloat::fromInt(2000));
}

TEST_F(UnitsTest, BomberManLeavesSomethingBehind) {
    kind("LogicBomberMan", {companion, 0, 0, 0.4f});
    kind("LogicCharacter", {}, companion);
    start();
    LogicActor& boss = own(unit, 0, 0);
    // In force from the spawn on, before any step: 1 - 0.4 = 0.6.
    EXPECT_EQ(boss.GetBuffParam_Sub(Const::BuffType_Damage_Decrease_Spell), IntFloat(0.6));
    match->step();
    hit(boss, enemy(dummy, 0, 15), 1000);
    EXPECT_EQ(match->room().getField().getActorCountByRefID(Const::TeamType{0}, companion), 1);
}

TEST_F(UnitsTest, MedusaLocksCardSlotsWhileSheLives) {
    // The digits of the last parameter, 101, choose the slots: the first and the third are locked,
    // the second stays free.
    kind("LogicMedusa", {1, 1, 1, 0.5f, 101});
    start();
    // Writes one digit for each of the six slots. A slot without a card counts as not locked.
    const auto locked = [&] {
        std::string slots;
        for (int slot = 0; slot < 6; ++slot) {
            const auto card = match->brain(1).getCardDeck().FindCard_FromViewIndex(slot);
            slots += card && card->isLock_Mode() ? '1' : '0';
        }
        return slots;
    };
    int hand = 0;
    // The enemy's deck needs cards in its slots before the medusa arrives, since an empty slot
    // couldn't show a lock.
    for (const int id : {TinyTables::tower, TinyTables::fighter, TinyTables::archer, TinyTables::flyer})
        match->brain(1).UnlockCardNow(hand++, id);
    LogicActor& medusa = own(unit, 0, 0);
    EXPECT_EQ(locked(), "101000");
    match->step();
    hit(medusa, enemy(dummy, 0, 15), 3000);
    // The locks go at the moment of her death, without a further step.
    EXPECT_EQ(locked(), "000000");
}

// All of them at once: no step fails, and a second match comes to the same state.
TEST_F(UnitsTest, ArmiesOfEveryKindFightAlikeTwice) {
    struct Kind {
        const char* logic_actor;
        std::initializer_list<float> params;
    };
    const Kind kinds[] = {
        {"LogicBat", {5, 2, 0.5f, 1, 3}},
        {"LogicSalamander", {60, 3, 0.5f, 0.2f}},
        {"LogicPaladin", {0.5f, 2}},
        {"LogicMartyr", {0.3f, 2}},
        {"LogicLich", {}},
        {"LogicFlyingMouse", {30, 20}},
        {"LogicShieldPenguin", {50, 2}},
        {"LogicIceGolem", {2, 0.5f, 1, 0.3f}},
        {"LogicGolem", {300, 3}},
        {"LogicRevivalKnight", {}},
        {"LogicWolfRider", {1}},
        {"LogicMinion", {}},
        {"LogicTransport", {}},
        {"LogicCarrierShip", {3}},
        {"LogicLightCavalry", {0.4f}},
        {"LogicElephant", {}},
        {"LogicCoopBoss", {}},
        {"LogicChallengeBoss", {1, 1, 1, 0.1f}},
        {"LogicBerserker", {0.1f, 1, 0.1f, 3, 0.1f}},
        {"LogicBomberMan", {300, 0, 0, 0.4f}},
        {"LogicMedusa", {1, 1, 1, 0.5f, 110}},
        // shooters
        {"LogicSuccubus", {1, 1.5f, 3, 0.5f, 1}},
        {"LogicMagicCat", {1, 0.5f, 0.2f}},
        {"LogicIntercepter", {5, 0.5f, 1, 20, 1.5f}},
        {"LogicBoomerangThrower", {3}},
        {"LogicWolfBerserker", {}},
        {"LogicFrostEnchantress", {2, -0.4f, -0.3f}},
        {"LogicLegendGorilla", {1, 2, 3, -0.5f}},
        {"LogicArtillery", {}},
        {"LogicSniper", {1.3f}},
    };
    // 21 is the number of kinds above the shooters and has to grow with that part of the list. The
    // golem and the bomber man name row 300 as what they leave behind, so that row has to exist.
    constexpr int first = 300, first_shooter = first + 21, end = first + std::size(kinds);
    int id = first;
    for (const Kind& made : kinds) {
        RefActor& row = kind(made.logic_actor, made.params, id);
        row.is_air_unit = id % 7 == 0;
        row.range_hit_max = 4;
        row.range_hit_mass = 100;
        row.hit_effect_range = id % 2 == 0 ? IntFloat::one : IntFloat::zero;
        row.dead_animation_time = IntFloat::one;
        // The id is advanced here for both outcomes, so whatever depends on it has to stand above
        // this line.
        if (id++ < first_shooter) continue;
        row.attack_type = GameConst::AttackType::range;
        row.attack_range = IntFloat::fromInt(4);
    }
    tables.install();

    std::vector<std::uint64_t> hashes[2];
    for (auto& states : hashes) {
        // Created anew for each round, so that both matches receive the same spawns in the same
        // places.
        PrivateRandom random(7);
        match.emplace().start();
        for (int frame = 1; frame <= 1500; ++frame, match->step()) {
            // The sides take turns. As 9 is odd, the frames 9, 18, 27 and so on reach both of
            // them.
            const int member = frame % 2;
            LogicMatchBrain& brain = match->brain(member);
            if (frame % 9 == 0)
                match->spawn(random.Next(first, end), member, cells(random.Next(-9, 9), member == 0 ? -4 : 4));
            if (frame % 401 == 0) brain.UseHeroSkill_Return(60);
            // These orders follow the returns at growing distances: 431 comes 30 frames after 401,
            // 862 comes 60 after 802, and 1293 comes 90 after 1203. The return lasts 60, so it is
            // cancelled on its way, at its end and afterwards.
            if (frame % 431 == 0) brain.UseHeroSkill_CancelReturn();
            if (frame % 100 == 0) states.push_back(match->hash());
        }
    }
    EXPECT_EQ(hashes[0], hashes[1]);
    // Two empty fields would be alike too. Enough actors have to be left for the comparison to
    // mean something.
    EXPECT_GT(match->room().getField().getActors().size(), 20u);
}

}  // namespace
}  // namespace tarnhold
