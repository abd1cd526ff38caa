#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIBattleRewardBox : public Component {
public:
    void InitUI() { unbuilt("UIBattleRewardBox::InitUI"); }
    void InitUserData() { unbuilt("UIBattleRewardBox::InitUserData"); }
    void ResetClient() { unbuilt("UIBattleRewardBox::ResetClient"); }
    void Refresh() { unbuilt("UIBattleRewardBox::Refresh"); }
    void ForceClear(int index) { unbuilt("UIBattleRewardBox::ForceClear"); }
    bool is_full() const {
        unbuilt("UIBattleRewardBox::is_full");
        return false;
    }
    bool has_rewardable() const {
        unbuilt("UIBattleRewardBox::has_rewardable");
        return false;
    }
    void UpdateWithEffect(std::function<void()> callback) {
        unbuilt("UIBattleRewardBox::UpdateWithEffect");
        callback();
    }
    std::vector<int> GetObtainedCardPackSlotSequences() const {
        unbuilt("UIBattleRewardBox::GetObtainedCardPackSlotSequences");
        return {};
    }
};

}  // namespace tarnhold
