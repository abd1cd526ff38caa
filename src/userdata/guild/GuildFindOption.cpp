/*
 * Resolves, compares and copies the terms of a guild search. The country is looked up when first
 * asked for and then kept, so comparing two filters also settles the country of both.
 */
#include "userdata/guild/GuildFindOption.h"

#include <tuple>

#include "core/constants/Const.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefCountryName.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

const Row<RefCountryName>& GuildFindOption::cc() const {
    if (!_cc) _cc = RefCountryName::FindRefCC(Const::RefCountryName_Area_Code.front());
    if (!_cc) _cc = RefCountryName::FindRefCC(userData().game_data()->user_cc);
    if (!_cc) _cc = firstRow<RefCountryName>([](const RefCountryName&) { return true; });
    return _cc;
}

void GuildFindOption::CheckChange(const GuildFindOption& check_option) {
    const auto termsOf = [](const GuildFindOption& option) {
        return std::tuple(option.name, option.min_user_count, option.max_user_count, option.min_point,
                          option.cc() ? option.cc()->code : "", option.able_to_join);
    };
    // Set afresh on each check, so equal terms clear an earlier true.
    _change = termsOf(*this) != termsOf(check_option);
    if (_change) RefreshOption(check_option);
}

void GuildFindOption::RefreshOption(const GuildFindOption& check_option) {
    const bool change = _change;
    *this = check_option;
    // Pins the other's resolved country; the flag saved above survives the copy.
    _cc = check_option.cc();
    _change = change;
}

void GuildFindOption::ResetOption() {
    const bool change = _change;
    *this = {};
    _change = change;
}

}  // namespace tarnhold
