#include "refdata/lobby/RefGuild.h"

#include <array>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

bool RefGuildMemberAuthority::GetAuthority(int key) {
    const auto row = RefDataManager::GetRefData<RefGuildMemberAuthority>(key);
    return row && row->authority;
}

int RefGuildCardSupportLeague::GetRarityResponse(int rarity) const {
    const std::array responses{normal_response, rare_response, unique_response, legend_response, hero_response};
    return rarity >= 1 && rarity <= 5 ? responses[rarity - 1] : 100;
}

bool RefGuildCardSupportRarity::is_available_day() const {
    const std::array days{sunday, monday, tuesday, wednesday, thursday, friday, saturday};
    return days.at(DateTime::utcNow().dayOfWeek());
}

int RefGuildCardSupportRarity::GetStaticPoint(int rarity) {
    const auto row = RefDataManager::GetRefData<RefGuildCardSupportRarity>(rarity);
    return row ? row->statistics_point : 100;
}

}  // namespace tarnhold
