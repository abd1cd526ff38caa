#pragma once

#include <cstdint>
#include <vector>

#include "userdata/progress/BattlePassDataManager.h"

namespace tarnhold {

// One reward of the pass, as a view takes it.
struct BattlePassRewardInfo {
    static constexpr int set_type_normal = 0, set_type_premium = 1, set_type_bonus = 2;

    int slot_id = 0;
    int set_type = -1;
    std::int8_t reward_highlight = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_value = 0;
    std::uint8_t reward_received = 0;

    static Shared<BattlePassRewardInfo> makeRewadInfo(int slot, int set, std::int8_t highlight, int type, int ref_id,
                                                      int value, std::uint8_t received);
    void setup(int slot, int set, std::int8_t highlight, int type, int ref_id, int value, std::uint8_t received) {
        *this = {slot, set, highlight, type, ref_id, value, received};
    }
    void reset() { *this = {slot_id}; }
    void addRewardValue(int value) { reward_value += value; }

    bool isRewarded() const { return reward_received == 1; }
    bool isHighlight() const { return reward_highlight == 1; }
    // Whether the same kind of reward of the step before is taken, or there is none.
    bool isPrevSlotRewarded() const;
};

// The lists and counts of the battle pass's screens. Lists that are handed in are appended to.
class BattlePassManager_Client : public UserDataKeeper {
public:
    void Init();
    void refreshBonusReward();
    void refreshLastInfo();

    // Where this season's track ends, as of the login.
    int getLastStepID() const { return last_step; }
    int getLastAccPoint() const { return last_acc_point; }

    // The bonus for points behind the last step, then the steps from the top down.
    void getUserRewardList(RowList<UserBattlePassStepReward>& list) const;
    int getUserRewardStepCount() const;
    // The steps with a highlighted reward.
    void getSpecialRewardStep(std::vector<int>& list) const;
    // The season's normal or premium rewards, summed by item.
    void getRewardInfo(int info_type, RowList<BattlePassRewardInfo>& list) const;
    bool isIncludeFreeReward() const;

    int getWaitingRewardCount() const;
    // Whether the player has earned it.
    bool getStepRewardState(int slot_id, bool premium) const;
    int getExtraRewardPaymentAmount() const;
    // The season is nearly over.
    bool isShowWarningBuyPopup() const;

private:
    RowList<UserBattlePassStepReward> rewardList() const;

    int last_step = 0;
    int last_acc_point = 0;
    Shared<UserBattlePassStepReward> step_bonus_reward = makeShared<UserBattlePassStepReward>();
};

}  // namespace tarnhold
