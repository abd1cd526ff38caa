/*
 * Derives the battle pass lists, counts and states from the synced step rows and the design
 * tables. Most of it starts from one filtered list of step rows, built afresh on each call, so the
 * answers follow the rows as they stand at that moment. The bonus reward and the end of the track
 * are kept in members instead: Init fills them, and they stay as they are until it or their
 * refresh methods run again. The reward list joins both sources, and the sums by item and the
 * check for free rewards run over that joined list.
 */
#include "userdata/progress/BattlePassManager_Client.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/lobby/RefBattlePass.h"
#include "refdata/store/RefConfig.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

namespace PassConfig = GameConst::BattlePass::Config;
namespace StepState = GameConst::BattlePass::StepReward::State;
namespace Step = BattlePassStepExtention;

const BattlePassDataManager& passData() {
    return *userData().battle_pass_data_manager();
}

// In the table's order.
RowList<UserBattlePassStepReward> stepsOfSeason() {
    // The list is a copy of its own, so erasing from it takes no row out of the table. The row of
    // the complete reward goes out together with the empty ones, so it never counts as a step.
    auto steps = passData().step_reward_table.GetAll();
    std::erase_if(steps,
                  [](const auto& step) { return step->state == StepState::empty || Step::isCompleteReward(*step); });
    return steps;
}

}  // namespace

Shared<BattlePassRewardInfo> BattlePassRewardInfo::makeRewadInfo(int slot, int set, std::int8_t highlight, int type,
                                                                 int ref_id, int value, std::uint8_t received) {
    return makeShared<BattlePassRewardInfo>(slot, set, highlight, type, ref_id, value, received);
}

bool BattlePassRewardInfo::isPrevSlotRewarded() const {
    // Without a row before this one, as at the start of the track, nothing stands in the way and
    // the answer is true. The complete reward's row doesn't count as a step before either.
    const auto before = Step::getUserStepReward(passData(), slot_id - 1);
    if (!before || Step::isCompleteReward(*before)) return true;
    if (set_type == set_type_premium) return before->premium_reward_received == 1;
    // A set type other than normal or premium, such as the bonus, is true at once; only a normal
    // reward looks at the flag of the step before.
    return set_type != set_type_normal || before->normal_reward_received == 1;
}

void BattlePassManager_Client::Init() {
    refreshBonusReward();
    refreshLastInfo();
}

void BattlePassManager_Client::refreshBonusReward() {
    // Resets the shared object in place instead of making a new one, so lists that were handed out
    // earlier show the new bonus too.
    UserBattlePassStepReward& bonus = *step_bonus_reward = {};
    bonus.normal_reward_type = RefBattlePassConfig::GetIntValue(PassConfig::battle_pass_extra_reward_type);
    bonus.normal_reward_ref_id = RefBattlePassConfig::GetIntValue(PassConfig::battle_pass_extra_reward_ref_id);
    bonus.normal_reward_value = RefBattlePassConfig::GetIntValue(PassConfig::battle_pass_extra_reward_value);
}

void BattlePassManager_Client::refreshLastInfo() {
    // Stays 0 when the season has no steps. If the design table has no row for the number found,
    // the end of the track comes from the table's own last step and points.
    int highest = 0;
    for (const auto& step : stepsOfSeason())
        if (step->slot_id != UserBattlePassStepReward::no_step) highest = std::max(highest, step->slot_id);
    const auto last = RefBattlePassStep::get(highest);
    last_step = last ? last->step : RefBattlePassStep::last_step;
    last_acc_point = last ? last->acc_point : RefBattlePassStep::last_step_acc_point;
}

void BattlePassManager_Client::getUserRewardList(RowList<UserBattlePassStepReward>& list) const {
    std::ranges::copy(stepsOfSeason(), std::back_inserter(list));
    // The sort covers the whole list, entries that were already in it included, and the bonus then
    // goes in front of them all. Steps with equal slot ids keep the table's order.
    std::ranges::stable_sort(list, std::greater(), &UserBattlePassStepReward::slot_id);
    list.insert(list.begin(), step_bonus_reward);
}

RowList<UserBattlePassStepReward> BattlePassManager_Client::rewardList() const {
    RowList<UserBattlePassStepReward> list;
    getUserRewardList(list);
    return list;
}

int BattlePassManager_Client::getUserRewardStepCount() const {
    return static_cast<int>(stepsOfSeason().size());
}

void BattlePassManager_Client::getSpecialRewardStep(std::vector<int>& list) const {
    // A slot id that is in the list already, even from the caller, isn't added twice.
    for (const auto& step : stepsOfSeason())
        if (Step::isHighlight(*step) && !std::ranges::count(list, step->slot_id)) list.push_back(step->slot_id);
}

// Adds up over rewardList, so the bonus takes part as well. Two steps that give 100 and 50 of the
// same type and ref id become one entry of 150. Entries match by type and ref id alone, so normal
// and premium sums need separate lists to stay apart.
void BattlePassManager_Client::getRewardInfo(int info_type, RowList<BattlePassRewardInfo>& list) const {
    const bool premium = info_type == BattlePassRewardInfo::set_type_premium;
    if (!premium && info_type != BattlePassRewardInfo::set_type_normal) return;
    for (const auto& step : rewardList()) {
        const int type = premium ? step->premium_reward_type : step->normal_reward_type;
        const int ref_id = premium ? step->premium_reward_ref_id : step->normal_reward_ref_id;
        const int value = premium ? step->premium_reward_value : step->normal_reward_value;
        if (type == GameConst::RewardType::none) continue;
        const auto same = std::ranges::find_if(
            list, [&](const auto& info) { return info->reward_type == type && info->reward_ref_id == ref_id; });
        if (same != list.end())
            (*same)->addRewardValue(value);
        else
            list.push_back(BattlePassRewardInfo::makeRewadInfo(0, info_type, 0, type, ref_id, value, 0));
    }
}

bool BattlePassManager_Client::isIncludeFreeReward() const {
    return std::ranges::any_of(rewardList(), [](const auto& step) { return Step::isFreeStep(*step); });
}

int BattlePassManager_Client::getWaitingRewardCount() const {
    int count = 0;
    for (const auto& step : stepsOfSeason()) {
        if (step->normal_reward_type == GameConst::RewardType::none || step->state != StepState::unlocked ||
            !Step::isOpenStep(*step))
            continue;
        // Both conditions add 0 or 1, so an open step with an active premium pass and nothing
        // taken yet counts 2.
        count += step->normal_reward_received != 1;
        count += Step::isActivePremium(*passData().battle_pass) && step->premium_reward_received != 1;
    }
    return count;
}

bool BattlePassManager_Client::getStepRewardState(int slot_id, bool premium) const {
    const UserBattlePass& pass = *passData().battle_pass;
    if (premium && !Step::isActivePremium(pass)) return false;
    // Has to come before the lookup below, as this slot is judged by the pass as a whole and not
    // by a design row.
    if (slot_id == GameConst::BattlePass::StepReward::slot_id_complete_reward) return Step::isCompleteStep(pass);
    const auto step = RefBattlePassStep::get(slot_id);
    // Both the mission step and the points must suffice. For slot 5 at 500 points, a pass on
    // mission step 5 with 480 points gives false. A slot without a design row is false too.
    return step && pass.mission_step >= slot_id && Step::getCurrentOpenStepPoint(pass) >= step->acc_point;
}

int BattlePassManager_Client::getExtraRewardPaymentAmount() const {
    return RefBattlePassConfig::GetIntValue(PassConfig::battle_pass_point_per_extra_reward);
}

bool BattlePassManager_Client::isShowWarningBuyPopup() const {
    return userData().RemainNextSeasonTime_BattlePass().totalDays() <
           RefBattlePassConfig::GetIntValue(PassConfig::battle_pass_highlighted_remain_day);
}

}  // namespace tarnhold
