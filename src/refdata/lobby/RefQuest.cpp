/*
 * Turns a quest's comma-separated match types into a bit mask while linking, and rejects text that
 * isn't a list of numbers.
 */
#include "refdata/lobby/RefQuest.h"

#include <charconv>

#include "core/constants/Const.h"
#include "core/text/WhiteSpace.h"

namespace tarnhold {

void RefQuest::PostLink() {
    match_type_mask = 0xffffffff;
    if (cli_match_type.empty()) return;
    match_type_mask = 0;
    // For "1,2" the parts start at 0 and 2, and the next start, 4, ends the loop. The <= also
    // reads the empty part after a trailing comma, which then throws.
    for (std::size_t at = 0; at <= cli_match_type.size();) {
        const std::size_t comma = std::min(cli_match_type.find(',', at), cli_match_type.size());
        const std::string_view part = trimmed(std::string_view(cli_match_type).substr(at, comma - at));
        int type = 0;
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), type);
        if (error != std::errc() || end != part.data() + part.size())
            throw FormatError("quest " + std::to_string(id) + ": wrong match types " + cli_match_type);
        match_type_mask |= GameConst::MatchType::BitMask::getBitMask(type);
        at = comma + 1;
    }
}

}  // namespace tarnhold
