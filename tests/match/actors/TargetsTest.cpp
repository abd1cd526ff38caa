// Which target an actor attacks.

#include <gtest/gtest.h>

#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "support/Battlefield.h"

namespace tarnhold {
namespace {

using support::Battlefield;
using support::n;
using support::TinyTables;

// Opens the character's own search for a target to the tests, over its sight range.
struct Chooser : LogicCharacter {
    Ptr<LogicActor> choose() { return FindAttackableActor(getSightRange(), true, true); }
};

struct TargetsTest : testing::Test {
    static constexpr int chooser = 20, harmless = 21, wall = Const::ActorID_Wall;

    TargetsTest() {
        kind(harmless, "LogicCharacter", Const::ActorType_Character, 0);
        kind(wall, "LogicDefenseTower", Const::ActorType_Building, 0).domination_type =
            Const::DominationType_SmallTower;
    }
    // An actor that is deployed so slowly only stands and sees.
    RefActor& kind(int id, const char* logic_actor, int type, int attack_power) {
        RefActor& row = battle.tables.actor(id, logic_actor, type, 0, 100, attack_power);
        row.deploy_time = 1000;
        row.training_time = {};
        return row;
    }
    Chooser& spawnChooser(int cell_x, int cell_y) {
        // The class name must be known to this room's factory before the spawn, because the row
        // names the class to create.
        battle.room().getActorFactory().register_("Chooser", LogicActorFactory::make<Chooser>);
        return battle.spawn<Chooser>(0, chooser, cell_x, cell_y);
    }

    Battlefield battle;
    // Must stay declared after battle: its initializer calls kind(), which writes to
    // battle.tables, and members are built in the order of declaration.
    RefActor& chooser_row = kind(chooser, "Chooser", Const::ActorType_Character, 10);
};

TEST_F(TargetsTest, EachKindOfAttackerHasItsVictims) {
    struct Case {
        int ai_type;
        bool castle, tower, wall, unit;
    };
    // Some kinds called "first" leave other victims out altogether: BuildingFirst takes no units,
    // WallFirst only walls and CastleFirst only castles.
    constexpr Case cases[] = {
        {Const::AIType_Normal, true, true, true, true},         {Const::AIType_BuildingFirst, true, true, true, false},
        {Const::AIType_WallFirst, false, false, true, false},   {Const::AIType_NoCounterAttack, true, true, true, true},
        {Const::AIType_CastleFirst, true, false, false, false}, {Const::AIType_NoCastle, false, true, true, true},
    };
    for (const Case& c : cases)
        kind(50 + c.ai_type, "LogicCharacter", Const::ActorType_Character, 10).ai_type = c.ai_type;
    const auto& castle = *battle.room().getBrain(1).getTownHallActor();
    const auto& tower = battle.spawn(1, TinyTables::tower, 5, 30);
    const auto& a_wall = battle.spawn(1, wall, 9, 30);
    const auto& unit = battle.spawn(1, harmless, 12, 30);
    const auto& flyer = battle.spawn(1, TinyTables::flyer, 12, 32);
    for (const Case& c : cases) {
        const auto& attacker = battle.spawn(0, 50 + c.ai_type, 12, 10);
        EXPECT_EQ(attacker.CanAttack(castle), c.castle) << c.ai_type;
        EXPECT_EQ(attacker.CanAttack(tower), c.tower) << c.ai_type;
        EXPECT_EQ(attacker.CanAttack(a_wall), c.wall) << c.ai_type;
        EXPECT_EQ(attacker.CanAttack(unit), c.unit) << c.ai_type;
        EXPECT_FALSE(attacker.CanAttack(flyer)) << c.ai_type;
        // A wall of the attacker's own side is refused as well; the column shifts with the kind,
        // so that each wall has its own cell.
        EXPECT_FALSE(attacker.CanAttack(battle.spawn(0, wall, 3 + c.ai_type, 12))) << c.ai_type;
    }
}

TEST_F(TargetsTest, TheNearestThenTheArmedThenWhoeverHitAndTauntedIt) {
    constexpr int fighter = 22;
    kind(fighter, "LogicCharacter", Const::ActorType_Character, 10);
    chooser_row.attack_range = n(6);
    chooser_row.none_attack_range = n(2);
    Chooser& actor = spawnChooser(12, 20);
    LogicActor& near = battle.spawn(1, harmless, 12, 24);
    LogicActor& armed = battle.spawn(1, fighter, 12, 25);
    battle.step(3);
    // One is 4 cells away and the other 5, both between the limits 2 and 6, so distance decides.
    EXPECT_EQ(actor.choose().get(), &near);
    battle.spawn(1, harmless, 12, 21);  // too near, so the choice goes by preference
    // A single enemy at distance 1, below the limit of 2, turns the whole choice over to
    // preference: attack power 10 goes before 0.
    EXPECT_EQ(actor.choose().get(), &armed);
    // Even one point of damage puts the harmless attacker ahead of the armed one.
    actor.AddDamage(near, n(1), Const::DamageType_Melee, false);
    EXPECT_EQ(actor.choose().get(), &near);

    // Far outside the attack range of 6, so it is the taunt that brings it forward.
    LogicActor& taunter = battle.spawn(1, harmless, 2, 40);
    actor.AddBuffEffect(taunter.getTeamType(), taunter.getID(), Const::BuffID{7}, Const::BuffType_Provocation, 100, {},
                        {});
    battle.step();
    EXPECT_EQ(actor.choose().get(), &taunter);
    // The same buff id as the taunt but another type. The taunt still has most of its 100 frames
    // left, and the stun overrules it.
    actor.AddBuffEffect(taunter.getTeamType(), taunter.getID(), Const::BuffID{7}, Const::BuffType_Stun, 100, n(1), {});
    battle.step();
    EXPECT_FALSE(actor.choose());
}

TEST_F(TargetsTest, ACastleIsAttackedFromSixTenthsOfTheWay) {
    chooser_row.ai_type = Const::AIType_CastleFirst;
    // Six tenths of the 40 rows between the castles are 24, so an attacker from row 2 chooses the
    // enemy's castle from 2 + 24 = 26 on, and not yet at 25.
    EXPECT_FALSE(spawnChooser(12, 25).choose());  // castles stand in rows 2 and 42
    EXPECT_EQ(spawnChooser(12, 26).choose(), Ptr<LogicActor>(battle.room().getBrain(1).getTownHallActor()));
}

}  // namespace
}  // namespace tarnhold
