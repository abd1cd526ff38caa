/*
 * Picks a match config key from a table of source by boost level and reads its fixed-point value.
 */
#include "match/sim/ManaRefill.h"

#include "core/constants/Const.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

using namespace Const;

IntFloat manaRefillAmount(int type, int boost_level, bool is_3v3_map_style) {
    constexpr int keys[4][3] = {
        {MatchConfig_ManaRefillAmount, MatchConfig_ManaRefill_TownHall_Boost1, MatchConfig_ManaRefill_TownHall_Boost2},
        {MatchConfig_ManaRefillMine, MatchConfig_ManaRefill_Mine_Boost1, MatchConfig_ManaRefill_Mine_Boost2},
        {MatchConfig_ManaRefillMine_Enchanced, MatchConfig_ManaRefill_Mine_Enchanced_Boost1,
         MatchConfig_ManaRefill_Mine_Enchanced_Boost2},
        {MatchConfig_1v1_3v3_Rule::refill_amount, MatchConfig_1v1_3v3_Rule::refill_amount_boost1,
         MatchConfig_1v1_3v3_Rule::refill_amount_boost2},
    };
    // Checked before the table is indexed; anything out of range reads key 0 instead.
    const bool known = type >= 0 && type <= 2 && boost_level >= 0 && boost_level <= 2;
    // Row 3 is reached only from type 0 on a 3v3 style map: boost 2 there reads keys[3][2]. A
    // caller's type 3 counts as unknown.
    const int source = type == 0 && is_3v3_map_style ? 3 : type;
    return RefMatchConfig::GetValueIntFloat(known ? keys[source][boost_level] : 0);
}

}  // namespace tarnhold
