#pragma once

#include <cstdint>
#include <utility>

#include "core/util/Util.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct RefBattlePassStep;

struct UserBattlePass : UserDataBase {
    int season_year = 0;
    int season_seq = 0;
    int point = 0;
    int instant_point_count = 0;
    int extra_reward_count = 0;  // taken after the last step
    int mission_step = 0;        // which the player's points have reached
    int available_step = 0;      // up to which the season has opened
    int premium_season_remain_count = 0;
    std::int8_t premium_season_type = 0;  // above 0: the player has the premium pass
    int daily_lose_point_limit = 0;
    std::int64_t remain_tick_for_daily_reset = 0;
    int cost_for_skip_step = 0;
    COLUMNS(UserBattlePass, season_year, season_seq, point, instant_point_count, extra_reward_count, mission_step,
            available_step, premium_season_remain_count, premium_season_type, daily_lose_point_limit,
            remain_tick_for_daily_reset, cost_for_skip_step)

    void RefreshRemainTime() { _daily_reset_time = Util::FutureFromNow(remain_tick_for_daily_reset); }
    TimeSpan remain_time_for_daily_reset() const { return timeUntil(_daily_reset_time); }

private:
    DateTime _daily_reset_time;
};

// The two rewards of a step. States and flags are GameConst::BattlePass::StepReward's.
struct UserBattlePassStepReward : DataTableRow {
    static constexpr int no_step = 10000;

    int slot_id = 0;  // the step; 0: the reward for completing the pass
    std::uint8_t state = 0;
    std::int8_t normal_reward_highlight = 0;
    int normal_reward_type = 0;
    int normal_reward_ref_id = 0;
    int normal_reward_value = 0;
    std::uint8_t normal_reward_received = 0;
    std::int8_t premium_reward_highlight = 0;
    int premium_reward_type = 0;
    int premium_reward_ref_id = 0;
    int premium_reward_value = 0;
    std::uint8_t premium_reward_received = 0;
    COLUMNS(UserBattlePassStepReward, slot_id, state, normal_reward_highlight, normal_reward_type, normal_reward_ref_id,
            normal_reward_value, normal_reward_received, premium_reward_highlight, premium_reward_type,
            premium_reward_ref_id, premium_reward_value, premium_reward_received)

    DataKey GetKey() const override { return DataKey().AddKey(slot_id); }
};

// The battle pass: a season's track of steps, which points reach one after the other.
class BattlePassDataManager : public SyncHandler {
public:
    BattlePassDataManager() {
        hold("/user/battlepass", battle_pass, &UserBattlePass::RefreshRemainTime);
        hold("/user/battlepass/step/reward", step_reward_table);
    }

    Shared<UserBattlePass> battle_pass;
    DataTable<UserBattlePassStepReward> step_reward_table;

    const auto& BattlePass() const { return battle_pass; }
    const auto& StepRewardTable() const { return step_reward_table; }
};

// The arithmetic of steps and points. A step's reward is measured by the hub's pass.
namespace BattlePassStepExtention {

bool isActivePremium(const UserBattlePass& pass);
bool isCompleteStep(const UserBattlePass& pass);
// The last step that the player has completed; the same as far as the season has opened.
int getCurrentProgressStepID(const UserBattlePass& pass);
int getCurrentViewStepID(const UserBattlePass& pass);
// The step that the player works on, their points up to its end, and those inside it.
Row<RefBattlePassStep> getCurrentRefProgressStep(const UserBattlePass& pass);
int getCurrentProgressStepPoint(const UserBattlePass& pass);
int getCurrentStepPoint(const UserBattlePass& pass);
// The player's points up to the last completed step, and the step in which they lie.
int getCurrentOpenStepPoint(const UserBattlePass& pass);
Row<RefBattlePassStep> getCurrentRefMyStep(const UserBattlePass& pass);
// Points behind the last step: all, those not yet spent, and the rewards that these buy.
int getCurrentExtraPoint(const UserBattlePass& pass);
int getRemainExtraPoint(const UserBattlePass& pass);
int getPossibleExtraRewardCount(const UserBattlePass& pass);
// Until the day or the season ends.
TimeSpan getRefreshRemainTime(const UserBattlePass& pass);
std::pair<int, int> getCurrentSeasonInfo(const UserBattlePass& pass);
int getInstantPointBuyPayment(const UserBattlePass& pass);

Row<RefBattlePassStep> getRefStep(const UserBattlePassStepReward& reward);
bool isFreeStep(const UserBattlePassStepReward& reward);
bool isOpenStep(const UserBattlePassStepReward& reward);
bool isOpenStep_Point(const UserBattlePassStepReward& reward);
bool isProgressStep(const UserBattlePassStepReward& reward);
bool isCompleteReward(const UserBattlePassStepReward& reward);
bool isHighlight(const UserBattlePassStepReward& reward);
// The player's points from the beginning of its step on.
int getStepMyPoint(const UserBattlePassStepReward& reward);

Shared<UserBattlePassStepReward> getUserStepReward(const BattlePassDataManager& manager, int slot_id);

}  // namespace BattlePassStepExtention

}  // namespace tarnhold
