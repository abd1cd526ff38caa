/*
 * Joins the player's rune rows to their reference data, and sums up the options of a group into
 * one line of text.
 */
#include "userdata/growth/RuneManager.h"

#include <cmath>

#include "refdata/battle/RefRune.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"
#include "userdata/growth/HeroRuneSystem.h"

namespace tarnhold {

Row<RefRune> UserRuneInventory::ref_data() const {
    return RefDataManager::GetRefData<RefRune>(rune_id);
}

int UserRuneInventory::rune_type() const {
    // Needs a rune with reference data; the rune index drops the others before it calls this.
    return ref_data()->type;
}

void RuneOptionGroup::AddOptionParam(const RefRuneOption& option) {
    param1 += option.param1;
    param2 += option.param2;
    param3 += option.param3;
}

std::string RuneOptionGroup::GetOptionString() const {
    // The signs are dropped, so a sum of -5 is shown as 5 and the format of the group has to tell
    // the direction.
    return StringManager::format(StringManager::FindString(HeroRuneSystem::string_type_rune_option_format, group_id),
                                 {std::abs(param1), std::abs(param2), std::abs(param3), ""});
}

}  // namespace tarnhold
