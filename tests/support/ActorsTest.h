#pragma once

#include <gtest/gtest.h>

#include <initializer_list>
#include <optional>

#include "match/actors/core/LogicActor.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

// Small scenes on the field of a match: actors of both members at places that are counted in cells from the
// field's centre.
class ActorsTest : public testing::Test {
protected:
    static constexpr int dummy = 210, flying_dummy = 211;  // 1000 hit points; they neither move nor fight

    ActorsTest() {
        for (const int id : {dummy, flying_dummy}) {
            RefActor& row = tables.actor(id, "LogicCharacter", Const::ActorType_Character, 0, 1000, 0);
            row.move_speed = {};
            row.can_attack_ground_unit = false;
            row.is_air_unit = id == flying_dummy;
        }
    }

    // A row with 1000 hit points and 100 attack power.
    RefActor& kind(int id, const char* logic_actor, int type, std::initializer_list<float> params) {
        RefActor& row = tables.actor(id, logic_actor, type, 0, 1000, 100);
        row.can_attack_air_unit = true;
        tables.params(id, params);
        return row;
    }

    void start() {
        tables.install();
        match.emplace().start();
    }
    static Vector2 cells(float x, float y) { return Vector2::fromFloats(x * 40, y * 40); }
    template <class T = LogicActor>
    T& own(int id, float x, float y) {
        return match->spawn<T>(id, 0, cells(x, y));
    }
    LogicActor& enemy(int id, float x, float y) { return match->spawn(id, 1, cells(x, y)); }
    LogicActor& castle(int member_id) { return *match->brain(member_id).getTownHallActor(); }

    static int lost(const LogicActor& actor) { return (actor.getHpMax() - actor.getHp()).toInt(); }
    static void hit(LogicActor& victim, LogicActor& attacker, int damage) {
        victim.AddDamage(attacker, IntFloat::fromInt(damage), Const::DamageType_Melee, false);
    }
    // Steps until it holds; answers after how many frames, or -1.
    template <class F>
    int stepUntil(F holds, int limit = 200) {
        for (int frames = 0; frames <= limit; ++frames) {
            if (holds()) return frames;
            match->step();
        }
        return -1;
    }

    TinyTables tables;
    std::optional<TinyMatch> match;
};

}  // namespace tarnhold::support
