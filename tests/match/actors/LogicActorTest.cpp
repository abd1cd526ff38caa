/*
 * Checks how an actor takes damage, dies and carries buffs, by spawning actors on a small
 * battlefield and stepping it frame by frame. Damage goes in at once through AddDamage or after a
 * delay through ReserveDamage, and the tests then read hit points, states and counted events. Rows
 * that a test adds must be in the tables before an actor that uses them is spawned. Where a buff's
 * effect is measured, a step comes between adding it and reading the result.
 */
#include "match/actors/core/LogicActor.h"

#include <gtest/gtest.h>

#include "match/actors/core/LogicActorFactory.h"
#include "support/Battlefield.h"

namespace tarnhold {
namespace {

using support::Battlefield;
using support::n;
using support::TinyTables;

struct LogicActorTest : testing::Test {
    Battlefield battle;
    static constexpr Const::BuffID buff_id{7}, other_id{8};

    static void buff(LogicActor& actor, Const::BuffID id, Const::BuffType type, int duration, double param1,
                     int attacker_id = 1) {
        actor.AddBuffEffect(Const::TeamType{0}, attacker_id, id, type, duration, n(param1), {});
    }
};

TEST_F(LogicActorTest, DamageFollowsTheRowAndTheBuffsOfItsVictim) {
    auto& tower_row = battle.tables.actor(20, "LogicDefenseTower", Const::ActorType_Building, 0, 200, 10);
    tower_row.domination_type = Const::DominationType_SmallTower;
    tower_row.training_time = {};
    tower_row.range_attack_reduction = 20;
    tower_row.building_attack_bonus = 50;
    auto& tower = battle.spawn(1, 20, 12, 25);
    auto& archer = battle.spawn(0, TinyTables::archer, 12, 20);
    // The row's shares are summed before they multiply: 10 * (1 - 0.2 + 0.5) = 13, which leaves
    // 187 of 200.
    tower.AddDamage(archer, n(10), Const::DamageType_Range, false);
    EXPECT_EQ(tower.getHp(), n(187));  // 1 - 0.2 + 0.5

    buff(tower, buff_id, Const::BuffType_Damage, 100, 0.5);
    buff(tower, buff_id, Const::BuffType_Damage_Decrease_LDA, 100, 0.2);
    battle.step();
    // Back to 200, so that the first hit doesn't count. The buffs multiply the row's 13 one after
    // the other: 13 * 1.5 * 0.8 = 15.6, which leaves 184.4.
    tower.setHP(n(200));
    tower.AddDamage(archer, n(10), Const::DamageType_Range, false);
    EXPECT_EQ(tower.getHp(), n(200 - 13 * 1.5 * 0.8));
    // Sudden death skips both the row's 20 percent and the decreasing buff: 10 * 1.5 with the
    // building bonus is 15, times 1.5 from the damage buff is 22.5.
    tower.AddDamage(archer, n(10), Const::DamageType_SuddenDeath, false);
    EXPECT_EQ(tower.getHp(), n(200 - 13 * 1.5 * 0.8 - 15 * 1.5));  // never reduced, but the building's bonus counts
}

TEST_F(LogicActorTest, ReservedDamageKillsBeforeItLands) {
    auto& victim = battle.spawn(1, TinyTables::fighter, 12, 30);
    auto& attacker = battle.spawn(0, TinyTables::fighter, 2, 10);
    // 60 is the fighter's full health, so the reserved blow makes it count as dead at once, though
    // its hit points fall only in the third frame.
    victim.ReserveDamage(attacker, n(60), 3, Const::DamageType_Melee);
    EXPECT_TRUE(victim.isDead());
    EXPECT_FALSE(victim.canPick());
    battle.step(2);
    EXPECT_EQ(victim.getHp(), n(60));
    const auto deaths = Battlefield::count(victim, LogicEventConst::Actor::start_dead);
    battle.step();
    EXPECT_EQ(victim.getHp(), n(0));
    EXPECT_EQ(*deaths, 1);
    EXPECT_EQ(victim.getPredictedDamage(), n(0));
}

TEST_F(LogicActorTest, NobodyStaysDoomedWhenArmourComesBeforeTheBlow) {
    auto& victim = battle.spawn(1, TinyTables::fighter, 12, 30);
    auto& attacker = battle.spawn(0, TinyTables::fighter, 2, 10);
    victim.ReserveDamage(attacker, n(50), 3, Const::DamageType_Melee);
    victim.AddBuffEffect(victim.getTeamType(), victim.getID(), Const::BuffID{1}, Const::BuffType_Damage_Decrease_MA,
                         100, IntFloat(0.8), {});
    // Of the 50 only 50 * (1 - 0.8) = 10 lands, so 60 becomes 50. The prediction must still drop
    // by the 50 that was reserved; taking off just the 10 would leave 40 predicted for good.
    battle.step(4);
    EXPECT_EQ(victim.getHp(), n(50));
    EXPECT_EQ(victim.getPredictedDamage(), n(0));
}

TEST_F(LogicActorTest, TheDeadDisappearAndLeaveButStayValid) {
    auto& victim = battle.spawn(1, TinyTables::fighter, 12, 30);
    auto& killer = battle.spawn(0, TinyTables::fighter, 2, 10);
    const LogicActorSoftLink link(&victim);
    const auto disappears = Battlefield::count(victim, LogicEventConst::Actor::start_disappear);
    victim.AddDamage(killer, n(1000), Const::DamageType_Melee, false);
    EXPECT_EQ(victim.getActorState(), Const::ActorState_Dead);
    int frames = 0;
    while (link.getActor(battle.field()) && frames < 100) {
        battle.step();
        ++frames;
    }
    EXPECT_EQ(*disappears, 1);
    // A dead animation counts as at least one frame, and 13 more pass before the link finds
    // nothing.
    EXPECT_EQ(frames, std::max(1, victim.getMatchCard()->getDeadAnimationFrame()) + 13);
    EXPECT_TRUE(victim.isDespawn());
}

TEST_F(LogicActorTest, NobodyDiesTwice) {
    auto& victim = battle.spawn(1, TinyTables::fighter, 12, 30);
    auto& killer = battle.spawn(0, TinyTables::fighter, 2, 10);
    const auto deaths = Battlefield::count(victim, LogicEventConst::Actor::start_dead);
    victim.startDead(victim);  // taken off the field alive
    victim.AddDamage(killer, n(1000), Const::DamageType_Melee, false);
    EXPECT_EQ(*deaths, 1);
}

TEST_F(LogicActorTest, MedusasVictimsTurnToStone) {
    battle.tables.actor(Const::ActorID_Coop_Medusa, "LogicCharacter", Const::ActorType_Character, 0, 100, 1);
    auto& victim = battle.spawn(1, TinyTables::fighter, 12, 30);
    auto& medusa = battle.spawn(0, Const::ActorID_Coop_Medusa, 2, 10);
    const auto stones = Battlefield::count(victim, LogicEventConst::Actor::start_petrificacation);
    const auto deaths = Battlefield::count(victim, LogicEventConst::Actor::start_dead);
    const LogicActorSoftLink link(&victim);
    victim.AddDamage(medusa, n(1000), Const::DamageType_Melee, false);
    // The stone stays on the field for 30 frames: still found after 29, gone after one more. No
    // start_dead is raised on the way, so a listener for deaths alone misses this end.
    battle.step(29);
    EXPECT_TRUE(link.getActor(battle.field()));
    battle.step();
    EXPECT_FALSE(link.getActor(battle.field()));
    EXPECT_EQ(*stones, 1);
    EXPECT_EQ(*deaths, 0);
}

TEST_F(LogicActorTest, OneBuffOfTwoAttackersCountsOnceAndLastsAsLongAsEither) {
    auto& actor = battle.spawn(0, TinyTables::fighter, 12, 10);
    // The same buff id from attackers 1 and 2: the shorter one runs out after two frames, and the
    // longer one keeps the buff alive in the third.
    buff(actor, buff_id, Const::BuffType_AttackPower, 2, 0.5, 1);
    buff(actor, buff_id, Const::BuffType_AttackPower, 4, 0.5, 2);
    buff(actor, other_id, Const::BuffType_AttackPower, 4, 0.1);
    buff(actor, buff_id, Const::BuffType_AttackRange, 4, 6);
    buff(actor, other_id, Const::BuffType_AttackRange, 4, 3);
    const auto ends = Battlefield::count(actor, LogicEventConst::Actor::remove_buff);
    battle.step(3);
    // One 0.5 and one 0.1 are added up: 15 * (1 + 0.5 + 0.1) = 24. Counting both attackers would
    // give 15 * 2.1.
    EXPECT_EQ(actor.getAttackPower(), n(15 * 1.6));
    EXPECT_EQ(actor.getAttackDistance(), n(3));  // the smallest; sight grows with it
    EXPECT_EQ(actor.getSightRange(), n(6 + 3));
    EXPECT_EQ(*ends, 0);
    battle.step();
    EXPECT_EQ(actor.getAttackPower(), n(15));
    // Four ends for five added buffs: those of the two attackers share one, raised when the later
    // of them runs out.
    EXPECT_EQ(*ends, 4);
}

TEST_F(LogicActorTest, WhoShootsFartherSeesFarther) {
    auto& archer = battle.spawn(0, TinyTables::archer, 12, 10);
    buff(archer, buff_id, Const::BuffType_Ability_AttackRange, 9, 0.5);
    battle.step();
    EXPECT_EQ(archer.getAttackDistance(), n(6));
    EXPECT_EQ(archer.getSightRange(), n(8));
}

TEST_F(LogicActorTest, ABuffOfAnotherClassIsRefused) {
    struct Other : LogicBuffEffect {};
    auto& actor = battle.spawn(0, TinyTables::fighter, 12, 10);
    buff(actor, buff_id, Const::BuffType_Heal, 5, 1);
    // An effect of the default class is already stored under this id and type, so another class is
    // turned down and the value stays 1 instead of becoming 9.
    EXPECT_FALSE(actor.AddBuffEffect<Other>(Const::TeamType{0}, 1, buff_id, Const::BuffType_Heal, 50, n(9), {}));
    battle.step();
    EXPECT_EQ(actor.GetBuffParam_Ori(Const::BuffType_Heal), n(1));
}

TEST_F(LogicActorTest, AnUnknownClassIsAnErrorThatNamesIt) {
    battle.tables.actor(21, "LogicSpell", Const::ActorType_Character, 0, 1, 1);
    try {
        battle.spawn(0, 21, 12, 10);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "unknown actor ref id[21] logic_actor[LogicSpell]");
    }
}

}  // namespace
}  // namespace tarnhold
