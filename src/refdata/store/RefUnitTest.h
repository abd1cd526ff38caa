/*
 * Describes three tables of trial set-ups, each row found by a whole number: cards by actor_id,
 * the others by id. The columns are filled by field name when a table is loaded, and the initial
 * values stand where a column is missing.
 */
#pragma once

#include "core/base/Hash.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// Set-ups for trying out single units.

struct RefUnitTest_Card : RefDataItem {
    int actor_id = 0;
    FIELDS(RefUnitTest_Card, actor_id)

    int GetKey() const override { return actor_id; }
};

struct RefUnitTest_Config : RefDataItem {
    // These ids are hashes of names: GetConfig(id_training) finds the row whose id column holds
    // hash31("training").
    static constexpr int id_droparea = hash31("drop_area");
    static constexpr int id_goal_line = hash31("goal_line");
    static constexpr int id_townhall_position = hash31("townhall_position");
    static constexpr int id_training = hash31("training");
    static constexpr int id_building_hp = hash31("building_hp");

    int id = 0;
    float value1 = 0;
    float value2 = 0;
    float value3 = 0;
    float value4 = 0;
    FIELDS(RefUnitTest_Config, id, value1, value2, value3, value4)

    int GetKey() const override { return id; }

    static Row<RefUnitTest_Config> GetConfig(int id);
};

struct RefUnitTest_Match : RefDataItem {
    int id = 0;
    float time = 0;
    int tier = 0;
    IntFloat population;
    int build_slot_count = 0;
    IntFloat mana_per_sec;
    IntFloat mana_max;
    // Only fields named in this list are filled from the table, so a new column needs both a
    // member and an entry here.
    FIELDS(RefUnitTest_Match, id, time, tier, population, build_slot_count, mana_per_sec, mana_max)

    int GetKey() const override { return id; }
};

}  // namespace tarnhold
