// Units, buildings and shots as they meet on the field.

#include <gtest/gtest.h>

#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/actors/combat/LogicProjectTitle_Boomerang.h"
#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicCharacter.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "support/Battlefield.h"

namespace tarnhold {
namespace {

using support::Battlefield;
using support::n;
using support::TinyTables;

// Plays short scenes on a small battlefield and checks how actors walk, fight, grow, shoot and
// vanish. A test spawns actors for team 0 or 1, gives orders or damage by hand where the scene
// needs it, steps the battle frame by frame and reads the state back. A reserved shot first shows
// up as predicted damage on its target, and that sum has to return to zero once the shot has
// landed or been dropped. Many expectations count exact frames, so one more or one fewer step can
// change their numbers.
struct BattleTest : testing::Test {
    Battlefield battle;
};

TEST_F(BattleTest, UnitsWalkToTheEnemyCastleAndBringItDown) {
    auto& fighter = battle.spawn<LogicCharacter>(0, TinyTables::fighter, 12, 15);
    const LogicTownHall& castle = *battle.room().getBrain(1).getTownHallActor();
    battle.step(2);
    const Vector2 start = fighter.getCurrentPos();
    battle.step(50);
    EXPECT_GT(fighter.getCurrentPos().y, start.y);
    // The 40 fighters spread over the 15 columns 5 to 19, so the first ten columns get three of
    // them and the other five get two.
    for (int i = 0; i < 40; ++i) battle.spawn(0, TinyTables::fighter, 5 + i % 15, 30);
    // Stops as soon as the match leaves its running state. The limit of 2000 frames turns a
    // stalled fight into a failed check instead of an endless loop.
    for (int i = 0; i < 2000 && battle.room().getMatchStatus() == LogicMatchConst::RoomStatus::start; ++i)
        battle.step();
    EXPECT_TRUE(castle.isDead());
    EXPECT_EQ(battle.room().getWinnerTeamType(), 0);
    EXPECT_EQ(battle.room().getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);
}

TEST_F(BattleTest, EnemiesFightUntilOneFalls) {
    auto& strong = battle.spawn(0, TinyTables::fighter, 12, 20);
    auto& weak = battle.spawn(1, TinyTables::archer, 12, 23);
    battle.step(100);
    EXPECT_TRUE(weak.isDespawn());
    EXPECT_FALSE(strong.isDead());
    EXPECT_LT(strong.getHp(), n(60));
    // The archer announced its arrows as predicted damage; now that it is gone, nothing of that
    // may stay behind on the survivor.
    EXPECT_EQ(strong.getPredictedDamage(), n(0));
}

TEST_F(BattleTest, AReturnEndsWhenItsTimeIsOver) {
    auto& fighter = battle.spawn<LogicCharacter>(0, TinyTables::fighter, 12, 30);
    battle.step(5);
    ASSERT_TRUE(fighter.canReturn());
    fighter.StartCommand_Return(3);
    EXPECT_TRUE(fighter.isReturning());
    // The return is ordered for three frames. After them the fighter is still on the field in its
    // disappearing state, and it takes further frames until it counts as despawned.
    battle.step(3);
    EXPECT_TRUE(fighter.isStateDisappear());
    battle.step(11);
    EXPECT_TRUE(fighter.isDespawn());
}

TEST_F(BattleTest, ABuildingGrowsAndThenStandsGuard) {
    auto& tower = battle.spawn<LogicBuilding>(0, TinyTables::tower, 12, 12);
    const auto done = Battlefield::count(tower, LogicEventConst::Actor::end_activating);
    EXPECT_TRUE(tower.isActivating());
    // The full 200 hit points give a start of 20, and the remaining 180 over 20 frames make 9 a
    // frame.
    EXPECT_EQ(tower.getHp(), n(20 + 9));  // a tenth, and the first of 20 frames
    // Brings the tower to its 19th frame of growth, 20 + 19 * 9 = 191 hit points. The end event
    // belongs to the 20th, so it must not have fired yet.
    battle.step(18);
    EXPECT_EQ(*done, 0);
    battle.step();
    EXPECT_EQ(*done, 1);
    EXPECT_EQ(tower.getHp(), n(200));
    auto& intruder = battle.spawn(1, TinyTables::fighter, 12, 14);
    battle.step(20);
    EXPECT_LT(intruder.getHp(), n(60));
}

TEST_F(BattleTest, AMinePaysUntilItIsDestroyedAndItsDestroyerIsKnown) {
    auto& mine = battle.spawn<LogicMine>(0, TinyTables::mine, 6, 8);
    auto& raider = battle.spawn(1, TinyTables::fighter, 20, 40);
    const auto paid = Battlefield::count(mine, LogicEventConst::Actor::refill_mana);
    // The first 19 frames finish the building, as with the tower above, and the 40 after them hold
    // two payments.
    battle.step(19 + 40);
    EXPECT_EQ(*paid, 2);
    mine.AddDamage(raider, n(1000), Const::DamageType_Melee, false);
    EXPECT_TRUE(mine.isWaitingDelete());
    // A destroyed mine stays for a while before it is despawned. These 30 frames would be long
    // enough for another payment, so the unchanged count shows that it stopped paying at its fall.
    battle.step(30);
    EXPECT_EQ(*paid, 2);
    EXPECT_TRUE(mine.isDespawn());
    EXPECT_EQ(battle.room().GetMatchLog_Summery(1)->building_destroy_count.get(TinyTables::mine), 1);
}

TEST_F(BattleTest, AnUpgradingCastleDoesNotShoot) {
    auto& castle = *battle.room().getBrain(0).getTownHallActor();
    battle.step(30);
    auto& enemy = battle.spawn(1, TinyTables::archer, 12, 7);
    // Shows that the enemy is a valid target beforehand, so the refusal below comes from the
    // upgrade and not from range or team.
    EXPECT_TRUE(castle.CanAttack(enemy));
    // Ten frames of upgrading towards tier 2. Once they are over, the castle has to take up its
    // guard command again by itself.
    castle.startCommandUpgrade(10, 2);
    EXPECT_FALSE(castle.CanAttack(enemy));
    battle.step(10);
    EXPECT_FALSE(castle.isUpgrading());
    EXPECT_EQ(battle.room().getBrain(0).getTier(), 2);
    EXPECT_EQ(castle.getCurrentCommand()->type, Const::CommandType::Guard);
}

// Shots

TEST_F(BattleTest, AnArrowFollowsNobodyButHitsItsTarget) {
    auto& archer = battle.spawn(0, TinyTables::archer, 12, 20);
    auto& target = battle.spawn(1, TinyTables::camp, 12, 30);
    LogicProjectileContext context;
    context.Setup(archer, &target, 0);
    auto& shots = battle.field().getProjectileManager();
    const IntFloat before = target.getHp();
    shots.reserve(LogicDelayedProjectileData::createDelayedProjectileData(1, context, battle.field()));
    // The damage is announced when the shot is reserved, one frame before the projectile exists.
    EXPECT_EQ(target.getPredictedDamage(), n(10));
    battle.step();
    ASSERT_EQ(shots.getProjectiles().size(), 1u);
    battle.step(12);
    EXPECT_TRUE(shots.getProjectiles().empty());
    EXPECT_EQ(target.getPredictedDamage(), n(0));
    // The camp grows by 4.5 hit points a frame, so 13 frames without a hit would add 58.5.
    // Anything below that means the arrow did land.
    EXPECT_LT(target.getHp(), before + n(4.5 * 13));  // it is still being built
}

TEST_F(BattleTest, AShotOfADeadShooterIsTakenBack) {
    auto& archer = battle.spawn(0, TinyTables::archer, 12, 20);
    auto& target = battle.spawn(1, TinyTables::fighter, 12, 40);
    LogicProjectileContext context;
    context.Setup(archer, &target, 0);
    battle.field().getProjectileManager().reserve(
        LogicDelayedProjectileData::createDelayedProjectileData(3, context, battle.field()));
    // The archer falls while its shot still waits out the delay of three frames, so no projectile
    // may appear and the announced damage has to be withdrawn.
    archer.AddDamage(target, n(1000), Const::DamageType_Melee, false);
    battle.step(3);
    EXPECT_EQ(target.getPredictedDamage(), n(0));
    EXPECT_TRUE(battle.field().getProjectileManager().getProjectiles().empty());
}

TEST_F(BattleTest, ABoomerangHitsThreeActors) {
    auto& post = battle.tables.actor(20, "LogicDefenseTower", Const::ActorType_Building, 0, 100, 0);
    post.domination_type = Const::DominationType_SmallTower;
    post.training_time = {};
    battle.tables.actor(21, "LogicCharacter", Const::ActorType_Character, 0, 100, 10).range_hit_mass = 100;
    auto& thrower = battle.spawn(0, 21, 12, 10);
    std::vector<LogicActor*> posts;
    for (const int x : {12, 13, 14, 15}) posts.push_back(&battle.spawn(1, 20, x, 30));  // one in reach of the next
    LogicProjectileContext context;
    context.Setup(thrower, posts[0], 0);
    // Swaps the kind of projectile that the context makes; the rest of the shot runs through the
    // same reservation as an arrow.
    context.create_projectile = LogicProjectileContext::CreateProjectile<LogicProjectTitle_Boomerang>;
    auto& shots = battle.field().getProjectileManager();
    shots.reserve(LogicDelayedProjectileData::createDelayedProjectileData(1, context, battle.field()));
    battle.step(60);
    // Divided in IntFloat, so the expected value is rounded just like the one in the game. The
    // first post takes the full 10, the next two a third each, and the fourth is out of hits
    // although it is in reach.
    const IntFloat third = n(10) / n(3);
    const std::array<IntFloat, 4> left = {n(90), n(100) - third, n(100) - third, n(100)};
    for (std::size_t i = 0; i < posts.size(); ++i) {
        EXPECT_EQ(posts[i]->getHp(), left[i]) << i;
        EXPECT_EQ(posts[i]->getPredictedDamage(), n(0)) << i;
    }
    EXPECT_TRUE(shots.getProjectiles().empty());
}

TEST_F(BattleTest, AnAuraTouchesItsTeamOnEveryFrameButTheLast) {
    struct Singer : LogicCharacter {
        void ApplyAuraEffect(LogicAuraField& aura, const std::vector<LogicActor*>& actors) override {
            ++applied;
            listeners = actors.size();
        }
        void OnAuraEnd(LogicAuraField& aura) override { ++ended; }
        int applied = 0, ended = 0;
        std::size_t listeners = 0;
    };
    battle.tables.actor(22, "Singer", Const::ActorType_Character, 0, 100, 0);
    // The factory finds the class by the name in the actor's row, so the name has to be registered
    // before the singer is spawned.
    battle.room().getActorFactory().register_("Singer", LogicActorFactory::make<Singer>);
    auto& singer = battle.spawn<Singer>(0, 22, 12, 20);
    battle.spawn(0, TinyTables::fighter, 13, 20);
    battle.spawn(0, TinyTables::fighter, 20, 20);
    battle.spawn(1, TinyTables::camp, 10, 20);
    // Runs for ten frames with a radius of 3. The fighter at x 20 is 8 cells away and the camp at
    // x 10 is near enough but on the other team, which leaves two listeners.
    const auto aura = battle.field().getAuraFieldManager().CreateAuraField(singer, LogicAuraField::AuraType::Normal, 10,
                                                                           n(3), singer.getTeamType());
    battle.step();
    EXPECT_EQ(aura->getTimeRatio(), n(0.1));
    EXPECT_EQ(singer.listeners, 2u);  // itself and the one next to it
    battle.step(9);
    EXPECT_EQ(singer.applied, 9);
    EXPECT_EQ(singer.ended, 1);
}

}  // namespace
}  // namespace tarnhold
