/*
 * Keeps the player's VIP standing and tells whether a gift is waiting to be taken. The constructor
 * ties three sync paths to three members, and the getters and gift checks read what those members
 * hold at the time of the call. Level rows are compared with the level in the VIP row, so a
 * special reward above the player's level doesn't count.
 */
#pragma once

#include "core/util/Util.h"
#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserVIP : UserDataBase {
    int vip_level = 0;
    int vip_point = 0;
    int next_vip_level = 0;
    int next_vip_point = 0;
    COLUMNS(UserVIP, vip_level, vip_point, next_vip_level, next_vip_point)
};

struct UserVIPDailyPoint : UserDataBase {
    int attend_step = 0;
    bool opened = false;
    std::int64_t remain_next_tick = 0;
    COLUMNS(UserVIPDailyPoint, attend_step, opened, remain_next_tick)

    DateTime next_rewardable_date;

    // The row brings a span, so it is fixed as a moment when it comes, and remain_next_rewardable
    // counts down from there. Another call on the same row later would push the moment back.
    void UpdateNextOpenDate() { next_rewardable_date = Util::FutureFromNow(remain_next_tick); }
    TimeSpan remain_next_rewardable() const { return timeUntil(next_rewardable_date); }
};

struct UserVIPReward : MultiRowDataBase {
    int user_id = 0;
    int level = 0;
    int daily_reward_type = 0;
    int daily_reward_ref_id = 0;
    int daily_reward_amount = 0;
    int special_reward_type = 0;
    int special_reward_ref_id = 0;
    int special_reward_amount = 0;
    bool daily_reward_opened = false;
    bool special_reward_opened = false;
    std::int64_t remain_next_daily_reward_tick = 0;
    COLUMNS(UserVIPReward, user_id, level, daily_reward_type, daily_reward_ref_id, daily_reward_amount,
            special_reward_type, special_reward_ref_id, special_reward_amount, daily_reward_opened,
            special_reward_opened, remain_next_daily_reward_tick)

    int GetSlotId() const override { return level; }
};

class VIPManager : public SyncHandler {
public:
    VIPManager() {
        hold("/user/vip", user_vip);
        hold("/user/vip/daily/point", user_vip_daily_point, &UserVIPDailyPoint::UpdateNextOpenDate);
        hold("/user/vip/reward", dic_user_vip_reward);
    }

    const Shared<UserVIP>& vip() const { return user_vip; }
    const Shared<UserVIPDailyPoint>& vip_daily_point() const { return user_vip_daily_point; }
    const RowMap<UserVIPReward>& dic_reward() const { return dic_user_vip_reward; }
    // Zero until the VIP row has come, which ends has_gift before it looks at the other rows.
    int vip_level() const { return user_vip ? user_vip->vip_level : 0; }
    // What a level brings once, up to this level and the player's own.
    bool has_level_gift(int last) const {
        // With last at 5 and the player at level 3, an unopened special reward of level 3 counts
        // and one of level 4 doesn't.
        const auto waits = [&](const auto& rewards) {
            return rewards.level <= last && rewards.level <= vip_level() && !rewards.special_reward_opened;
        };
        return findRow(dic_user_vip_reward, waits) != nullptr;
    }
    // One of those, or the points or the reward of the day.
    bool has_gift() const {
        // One opened daily reward, on whichever level, means that the day's is taken. If no row is
        // opened, it still waits.
        const auto day_is_taken = [](const auto& rewards) { return rewards.daily_reward_opened; };
        return vip_level() > 0 && (has_level_gift(vip_level()) || !user_vip_daily_point->opened ||
                                   !findRow(dic_user_vip_reward, day_is_taken));
    }

    Shared<UserVIP> user_vip;
    Shared<UserVIPDailyPoint> user_vip_daily_point;
    RowMap<UserVIPReward> dic_user_vip_reward;
};

}  // namespace tarnhold
