// What VIPs may take, and the safe box that fills with gold.
#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/shop/RefRoulette.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefConfig.h"
#include "server/game/shop/Selling.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace RewardType = GameConst::RewardType;

// ---- VIP

constexpr const char* daily_points = "/user/vip/daily/point";
constexpr const char* level_rewards = "/user/vip/reward";  // among a new player's rows, by level

// Taking the points on consecutive days leads a step further, up to the last; after a missed day it begins again.
void renewVipDay(Dealing& dealing) {
    const std::int64_t tomorrow = dealing.server.clock.nextDay();
    SyncRow& points = dealing.player.rows.row(daily_points);
    const int step = points.integer("attend_step");
    const bool in_a_row = points.flag("opened") && points.number("remain_next_tick") == tomorrow - Clock::day;
    points.set("attend_step", !in_a_row ? 1 : dealing.server.find<RefVIPAttendance>(step + 1) ? step + 1 : step);
    points.set("opened", false);
    points.countDown("remain_next_tick", tomorrow);
    for (auto& [level, rewards] : dealing.player.rows.table(level_rewards)) {
        rewards.set("daily_reward_opened", false);
        rewards.countDown("remain_next_daily_reward_tick", tomorrow);
    }
}

void grantPointsOfStep(GameCall& call, int step) {
    grant(call, {RewardType::vip_point, 0, call.server.row<RefVIPAttendance>(step).vip_point});
}

void takeDailyPoints(GameCall& call) {
    if (vipLevel(call.player) < 1) throw Refusal(INVALID_CONDITION);
    SyncRow& points = call.player.rows.row(daily_points);
    takeOnce(points, "opened");
    grantPointsOfStep(call, points.integer("attend_step"));
}

// Those of a first day, once, also for players who are no VIP yet.
void takeFirstPoints(GameCall& call) {
    takeOnce(call.player.rows.row("/user/flag"), "vip_daily_point_first_time");
    grantPointsOfStep(call, 1);
}

// That of the player's own level, and no second one after rising on the same day.
void takeDailyReward(GameCall& call) {
    SyncRow& rewards = askedRow(call.player, level_rewards, call.request.number("level"));
    if (rewards.integer("level") != vipLevel(call.player)) throw Refusal(INVALID_CONDITION);
    for (const auto& [level, other] : call.player.rows.table(level_rewards))
        if (other.flag("daily_reward_opened")) throw Refusal(ALREADY_COMPLETED);
    rewards.set("daily_reward_opened", true);
    grant(call, rewardOf(rewards, "daily_"));
}

void takeSpecialReward(GameCall& call) {
    SyncRow& rewards = askedRow(call.player, level_rewards, call.request.number("level"));
    if (rewards.integer("level") > vipLevel(call.player)) throw Refusal(INVALID_CONDITION);
    takeOnce(rewards, "special_reward_opened");
    grant(call, rewardOf(rewards, "special_"));
}

// ---- the safe box

int boxSetting(const Dealing& dealing, int key) {
    return dealing.server.setting<RefSafeBoxConfig>(key);
}

// Its level follows the castle's, and the time that it has been filling is told as of now.
SyncRow& lookAtBox(Dealing& dealing) {
    SyncRow& box = dealing.player.rows.row("/user/safebox");
    const std::int64_t emptied = box.number("latest_gold_get_time");
    box.set("level",
            std::min(dealing.player.game().integer("castle_level"), boxSetting(dealing, Const::SafeBox_Level_Max)));
    box.set("elpased_event_tick", dealing.now() - emptied);
    box.countDown("remain_next_event_tick",
                  emptied + boxSetting(dealing, Const::SafeBox_Rewardable_min_Delay) * Clock::second);
    return box;
}

// It has been filling for a while already.
void giveBox(Dealing& dealing) {
    const std::int64_t since = dealing.now() - boxSetting(dealing, Const::SafeBox_FirstGold_Charge_Time) * Clock::hour;
    dealing.player.rows.add("/user/safebox", 0, rowOf({{"latest_gold_get_time", since}, {"decimal_point_acc", 0.0}}));
}

double goldAnHour(const GameServer& server, int level) {
    const RefSafeBox* rates = nullptr;
    for (const auto& [key, row] : server.rows<RefSafeBox>())
        if (row->level <= level && (!rates || row->level > rates->level)) rates = row.get();
    return rates ? rates->default_gold + rates->gold_per_level * level : 0;
}

// What is less than a whole coin stays in it.
void emptyBox(GameCall& call) {
    SyncRow& box = lookAtBox(call);
    if (call.now() < box.number("remain_next_event_tick")) throw Refusal(NOT_YET);
    const double full = boxSetting(call, Const::SafeBox_Effective_Charging_Time) +
                        call.server.row<RefVIPBenefits>(vipLevel(call.player)).safebox_time_max;
    const double hours = std::min(static_cast<double>(box.number("elpased_event_tick")) / Clock::hour, full);
    const double gold = box.real("decimal_point_acc") + hours * goldAnHour(call.server, box.integer("level"));
    grant(call, {RewardType::gold, 0, static_cast<int>(gold)});
    box.set("decimal_point_acc", gold - static_cast<int>(gold));
    box.set("latest_gold_get_time", call.now());
    call.player.rows.row("/user/flag").set("safe_box_first_gold", true);
    lookAtBox(call);
}

}  // namespace

void addVip(GameServer& server) {
    server.on_new_day.push_back(renewVipDay);
    server.on("VIP_Daily_Point", takeDailyPoints);
    server.on("VIP_Point_FirstTime", takeFirstPoints);
    server.on("VIP_Get_Daily_Reward", takeDailyReward);
    server.on("VIP_Get_Special_Reward", takeSpecialReward);

    server.on_new_player.push_back(giveBox);
    server.on_login.push_back(lookAtBox);
    server.on_castle_level.push_back(lookAtBox);
    server.on("SafeBox_Get_Gold", emptyBox);
}

}  // namespace tarnhold::server
