#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Hash.h"
#include "refdata/RefDataItem.h"

namespace tarnhold {

// A tunable number of the match, keyed by the 31-hash of its name ("match_time", "mana.startup").
struct RefMatchConfig : RefDataItem {
    int id = 0;
    float value = 0;
    FIELDS(RefMatchConfig, id, value)

    int GetKey() const override { return id; }

    static Row<RefMatchConfig> GetConfig(std::string_view name);
    // 0 without a row
    static float GetValue(int key);
    static float GetValue(std::string_view name) { return GetValue(hash31(name)); }
    static float GetValueWithDefault(int key, float otherwise);
    static int GetValueInt(int key);
    static IntFloat GetValueIntFloat(int key);
    // seconds, as frames of the global clock
    static int GetFrameValueRound(int key);

    static bool useChallengeData();
    static int early_access_card_min_league_id();
};

struct RefCastleLevel : RefDataItem {
    int level = 0;
    int exp = 0;
    FIELDS(RefCastleLevel, level, exp)

    int GetKey() const override { return level; }
    void PostLink_Static() override;

    static inline Rows<RefCastleLevel> level_list;
    LINKED(level_list)
};

}  // namespace tarnhold
