/*
 * Builds the bot's attack lanes once, at construction, from the district rows of the match's map.
 */
#include "match/ai/status/LogicAIFieldStatus_Offense.h"

#include "core/constants/Const.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

LogicAIFieldStatus_Offense::LogicAIFieldStatus_Offense(const LogicAIModule& owner) {
    // District ids count from 1 and lanes from 0: ids 1, 2 and 4 give two lanes, as index 2 finds
    // no row.
    for (const auto& [key, row] : allRows<RefAIDistrictForAttack>())
        if (row->map_id == owner.getMatchRoom().getRefMap()->id) _dic_ai_dist.set(row->district_id - 1, row);
    for (int index = 0; const auto district = getRefDist(index); ++index)
        _cells.emplace_back(index).SetRect(
            {district->district_begin_x, district->district_end_x, Const::GridCountY - 1, 0});
}

}  // namespace tarnhold
