#pragma once

#include "core/constants/NetConst.h"
#include "server/game/Rewards.h"

// What the files of the shop have in common.
namespace tarnhold::server {

inline std::int64_t momentOf(DateTime time) {
    return Util::UnixTimestampFromDateTime(time);
}
inline bool isBetween(std::int64_t now, DateTime begin, DateTime end) {
    return momentOf(begin) <= now && now < momentOf(end);
}

// The highest league that the player has ever reached counts.
inline void requireReached(Player& player, int league, int castle_level = 0) {
    if (player.rows.row("/user/league").integer("total_season_max_league_ref_id") < league)
        throw Refusal(NetConst::ErrorCode::INVALID_CONDITION, "it is sold in a higher league");
    if (player.game().integer("castle_level") < castle_level)
        throw Refusal(NetConst::ErrorCode::INVALID_CONDITION, "it is sold at a higher level");
}

// Sets a flag that says "taken", or refuses because it is set.
inline void takeOnce(SyncRow& row, const std::string& flag) {
    if (row.flag(flag)) throw Refusal(NetConst::ErrorCode::ALREADY_COMPLETED);
    row.set(flag, true);
}

inline int vipLevel(Player& player) {
    return player.rows.row("/user/vip").integer("vip_level");
}

// The reward of a row, of a player or a design table.
inline Reward rewardOf(const SyncRow& row, const std::string& prefix = "") {
    return {row.integer(prefix + "reward_type"), row.integer(prefix + "reward_ref_id"),
            row.integer(prefix + "reward_amount")};
}
template <class T>
Reward rewardOf(const T& row) {
    if constexpr (requires { row.reward_value; })
        return {row.reward_type, row.reward_ref_id, row.reward_value};
    else
        return {row.reward_type, row.reward_ref_id, row.reward_amount};
}

// Grants the rewards of all rows of a design table that fit; without any, the request is refused.
template <class T>
void grantAll(Dealing& dealing, const std::predicate<const T&> auto& fits) {
    bool any = false;
    for (const auto& [key, row] : dealing.server.rows<T>()) {
        if (!fits(*row)) continue;
        grant(dealing, rewardOf(*row));
        any = true;
    }
    if (!any) throw Refusal(NetConst::ErrorCode::INVALID_PARAM);
}

// Hands over a package, by its GameConst::Purchase::ProductType. Refuses one that isn't offered to the player, with
// REACH_TO_LIMIT when they have had all that they may. One that is paid for always arrives.
void deliverPackage(Dealing& dealing, int product_type, int ref_id, bool paid = false);

}  // namespace tarnhold::server
