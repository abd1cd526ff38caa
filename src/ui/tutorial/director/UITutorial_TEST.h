#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UITutorial_TEST : public UnbuiltScreen<UITutorial_TEST> {
public:
    bool is_start_step() const { return false; }
    bool isRemainCardUnpack() const { return false; }
    bool isRemainCardUpgradeStep() const { return false; }
    bool isRemainNickNameChange() const { return false; }
    bool isRemainAnyStep() const { return false; }
    bool holdsScreen() const { return false; }
    void SetStep(int main_step, int sub_step) { unbuilt("UITutorial_TEST::SetStep"); }
    void ClearTutorialUI() { unbuilt("UITutorial_TEST::ClearTutorialUI"); }
    void OnClickTargetButton(Ref<Node> target) { unbuilt("UITutorial_TEST::OnClickTargetButton"); }
    bool isRemainTutorial(int flag) const {
        unbuilt("UITutorial_TEST::isRemainTutorial");
        return false;
    }
};

}  // namespace tarnhold
