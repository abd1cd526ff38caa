#pragma once

#include "refdata/store/ConfigRow.h"

namespace tarnhold {

// The tunable numbers of a match.
struct RefMatchConfig : ConfigRow<RefMatchConfig> {
    FIELDS_OF(RefMatchConfig, ConfigRow)

    // whether challenge matches have tables of their own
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
