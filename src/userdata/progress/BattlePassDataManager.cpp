/*
 * Computes a player's place on the battle pass track from three inputs: the points, the completed
 * mission step and the step table, where each step ends at an accumulated point total. Functions
 * that take a pass work on that pass, while those that take a reward compare its slot_id with the
 * player's own pass. Most point functions clip the points at a step's end and subtract the end of
 * the step before it.
 */
#include "userdata/progress/BattlePassDataManager.h"

#include <algorithm>

#include "core/constants/BattlePassConst.h"
#include "refdata/lobby/RefBattlePass.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold::BattlePassStepExtention {
namespace {

// The battle pass row must have arrived before this is called, as the pointer is dereferenced
// directly.
const UserBattlePass& ownPass() {
    return *userData().battle_pass_data_manager()->battle_pass;
}

int lastStep() {
    return userData().getBattlePassLastStepID();
}

// Without a step there is no end to clip at, so all points count.
int pointsUpTo(const Row<RefBattlePassStep>& step, const UserBattlePass& pass) {
    return step ? std::min(pass.point, step->acc_point) : pass.point;
}

int pointsBefore(const Row<RefBattlePassStep>& step) {
    return step ? step->getPrevStepAccPoint() : 0;
}

}  // namespace

// ---- the pass

bool isActivePremium(const UserBattlePass& pass) {
    return pass.premium_season_type > 0;
}

bool isCompleteStep(const UserBattlePass& pass) {
    return pass.mission_step >= lastStep();
}

int getCurrentProgressStepID(const UserBattlePass& pass) {
    return std::min(pass.mission_step, lastStep());
}

// With five steps completed but only three opened by the season, this gives 3.
int getCurrentViewStepID(const UserBattlePass& pass) {
    return std::min(getCurrentProgressStepID(pass), pass.available_step);
}

// After the last step there is no next row, so the last step itself is returned.
Row<RefBattlePassStep> getCurrentRefProgressStep(const UserBattlePass& pass) {
    const auto next = RefBattlePassStep::get(getCurrentProgressStepID(pass) + 1);
    return next ? next : RefBattlePassStep::get(lastStep());
}

int getCurrentProgressStepPoint(const UserBattlePass& pass) {
    return pointsUpTo(getCurrentRefProgressStep(pass), pass);
}

// With steps ending at 100, 250 and 400, one step completed and 180 points, the current step is
// the second: 180 less 100 gives 80. At 450 points with all steps completed, clipping to 400 gives
// 150, a full last step.
int getCurrentStepPoint(const UserBattlePass& pass) {
    return getCurrentProgressStepPoint(pass) - pointsBefore(getCurrentRefProgressStep(pass));
}

// With the same steps and 180 points, one completed step gives 100: points beyond it wait until
// the next step is completed. A completed pass is not clipped.
int getCurrentOpenStepPoint(const UserBattlePass& pass) {
    return isCompleteStep(pass) ? pass.point : pointsUpTo(RefBattlePassStep::get(pass.mission_step), pass);
}

Row<RefBattlePassStep> getCurrentRefMyStep(const UserBattlePass& pass) {
    const int point = getCurrentOpenStepPoint(pass);
    const auto around = firstRow<RefBattlePassStep>(
        [&](const RefBattlePassStep& step) { return step.getPrevStepAccPoint() <= point && point < step.acc_point; });
    return around ? around : RefBattlePassStep::get(lastStep());
}

// Negative while the points are still short of the last step's end.
int getCurrentExtraPoint(const UserBattlePass& pass) {
    return pass.point - userData().getBattlePassLastAccPoint();
}

int getRemainExtraPoint(const UserBattlePass& pass) {
    return getCurrentExtraPoint(pass) - pass.extra_reward_count * userData().getBattlePassExtraRewardPaymentAmount();
}

// With the track ending at 400, a price of 50, 530 points and one reward taken, 130 less 50 leaves
// 80, which buys 1 more. The price check prevents a division by zero.
int getPossibleExtraRewardCount(const UserBattlePass& pass) {
    const int price = userData().getBattlePassExtraRewardPaymentAmount();
    return isCompleteStep(pass) && price != 0 ? getRemainExtraPoint(pass) / price : 0;
}

TimeSpan getRefreshRemainTime(const UserBattlePass& pass) {
    return std::min(pass.remain_time_for_daily_reset(), userData().RemainNextSeasonTime_BattlePass());
}

std::pair<int, int> getCurrentSeasonInfo(const UserBattlePass& pass) {
    return {pass.season_year, pass.season_seq};
}

int getInstantPointBuyPayment(const UserBattlePass& pass) {
    return pass.cost_for_skip_step;
}

// ---- a step's reward

Row<RefBattlePassStep> getRefStep(const UserBattlePassStepReward& reward) {
    return RefBattlePassStep::get(reward.slot_id);
}

// A step is free when its section takes no points; a reward without a step row is not.
bool isFreeStep(const UserBattlePassStepReward& reward) {
    const auto step = getRefStep(reward);
    return step && step->getSectionPoint() == 0;
}

bool isOpenStep(const UserBattlePassStepReward& reward) {
    return ownPass().mission_step >= reward.slot_id;
}

// Asks for both the mission step and the points. A reward without a step row is measured against
// the end of the whole track.
bool isOpenStep_Point(const UserBattlePassStepReward& reward) {
    const auto step = getRefStep(reward);
    return isOpenStep(reward) &&
           getCurrentOpenStepPoint(ownPass()) >= (step ? step->acc_point : userData().getBattlePassLastAccPoint());
}

bool isProgressStep(const UserBattlePassStepReward& reward) {
    return reward.slot_id == getCurrentProgressStepID(ownPass());
}

bool isCompleteReward(const UserBattlePassStepReward& reward) {
    return reward.slot_id == GameConst::BattlePass::StepReward::slot_id_complete_reward;
}

bool isHighlight(const UserBattlePassStepReward& reward) {
    using GameConst::BattlePass::StepReward::Highlight::highlighted;
    return reward.normal_reward_highlight == highlighted || reward.premium_reward_highlight == highlighted;
}

// Not clipped at the step's end. With 180 points, a step starting at 100 gives 80 and one starting
// at 250 gives 0, not -70.
int getStepMyPoint(const UserBattlePassStepReward& reward) {
    return std::max(0, ownPass().point - pointsBefore(getRefStep(reward)));
}

// The key has to be built as in the row's GetKey, from slot_id alone, or the lookup would miss.
Shared<UserBattlePassStepReward> getUserStepReward(const BattlePassDataManager& manager, int slot_id) {
    return manager.step_reward_table.GetSingle(DataKey().AddKey(slot_id));
}

}  // namespace tarnhold::BattlePassStepExtention
