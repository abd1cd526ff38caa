/*
 * Defines the tables for heroes, hero skills and the account's skills. The hero tables split into
 * a base with the columns and the key, and a derived row type with the lookup that can prefer
 * challenge data. Their keys pack several columns into one int, so each part has to stay within
 * its digits.
 */
#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefHeroColumns : RefDataItem {
    int id = 0;
    int tier = 0;  // castle tier
    float revive_time = 0;
    IntFloat revive_hp_ratio;
    IntFloat refill_hp_ratio_on_deck;
    float refill_time_on_deck = 0;
    int full_refill_mana = 0;
    float full_refill_cool_time = 0;
    IntFloat refill_hp_ratio_at_return;
    FIELDS(RefHeroColumns, id, tier, revive_time, revive_hp_ratio, refill_hp_ratio_on_deck, refill_time_on_deck,
           full_refill_mana, full_refill_cool_time, refill_hp_ratio_at_return)

    static constexpr int MakeKey(int id, int tier) { return id + tier * 10000; }
    // Hero 12 at tier 3 gives 30012. Ids must stay below 10000, or they run into the tier.
    int GetKey() const override { return MakeKey(id, tier); }
};

// How a hero revives and heals, by castle tier.
struct RefHero : RefHeroColumns {
    std::string region_bg;
    // Extends the columns of the base by region_bg, so the base's list need not be repeated.
    FIELDS_OF(RefHero, RefHeroColumns, region_bg)

    static Row<RefHero> GetData(int id, int tier, bool use_challenge_data);
};

struct RefHeroSkillColumns : RefDataItem {
    int id = 0;    // 0: common to all heroes; 1: the return skill of challenge and co-op matches
    int type = 0;  // Const::HeroSkillType_*
    // The regular lookup matches the tier exactly and does not try 0 by itself; a caller who wants
    // such a row asks for tier 0.
    int tier = 0;  // 0: valid at every castle tier
    bool need_target = false;
    IntFloat startup_cool_time;
    IntFloat cool_time;
    int mana = 0;
    IntFloat param1, param2, param3, param4, param5, param6, param7, param8, param9, param10;
    FIELDS(RefHeroSkillColumns, id, type, tier, need_target, startup_cool_time, cool_time, mana, param1, param2, param3,
           param4, param5, param6, param7, param8, param9, param10)

    static constexpr int MakeKey(int id, int type, int tier) { return id + type * 10000 + tier * 100000; }
    // Skill type 2 of hero 12 at tier 3 gives 12 + 20000 + 300000 = 320012. The type has a single
    // digit, so 10 would count as one tier more.
    int GetKey() const override { return MakeKey(id, type, tier); }
};

struct RefHeroSkill : RefHeroSkillColumns {
    // Adds no columns of its own; the type exists for its own table and lookup.
    FIELDS_OF(RefHeroSkill, RefHeroSkillColumns)

    static Row<RefHeroSkill> GetData(int id, int type, int tier, bool use_challenge_data);
};

// The account's skills: points spent for lasting bonuses.
struct RefSkill : RefDataItem {
    int id = 0;
    int view_sequence = 0;
    FIELDS(RefSkill, id, view_sequence)

    int GetKey() const override { return id; }
};

// Single numbers for the account's skills, each found by its id.
struct RefSkillConfig : RefDataItem {
    int id = 0;
    float value = 0;
    FIELDS(RefSkillConfig, id, value)

    int GetKey() const override { return id; }
};

struct RefSkillLevel : RefDataItem {
    int id = 0;
    int level = 0;
    int league_point = 0;
    int skill_point = 0;
    float value = 0;
    bool relative = false;  // the value is a ratio
    FIELDS(RefSkillLevel, id, level, league_point, skill_point, value, relative)

    static constexpr int makeKey(int id, int level) { return id * 100 + level; }
    // Skill 7 at level 12 gives 712. Levels must stay below 100, or they reach into the next
    // skill's keys.
    int GetKey() const override { return makeKey(id, level); }
};

}  // namespace tarnhold
