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
    bool isCurrentTarget(Ref<Node> control) const { return false; }
    bool IsRemainTutorialStep() const { return false; }
    bool isRemainShowPackageStep() const { return false; }
    void CompleteTutorialBattle() { unbuilt("UITutorial_TEST::CompleteTutorialBattle"); }
    void NextMainStep() { unbuilt("UITutorial_TEST::NextMainStep"); }
    void UpdateCurrentStep() { unbuilt("UITutorial_TEST::UpdateCurrentStep"); }
    void StartNickNameChange() { unbuilt("UITutorial_TEST::StartNickNameChange"); }
    void StartShowStarterPackage() { unbuilt("UITutorial_TEST::StartShowStarterPackage"); }
    void ShowTooltipOption(bool on) { unbuilt("UITutorial_TEST::ShowTooltipOption"); }
    void SetActiveReturnButton(bool on) { unbuilt("UITutorial_TEST::SetActiveReturnButton"); }
    void StartUpgradeCardTutorial() { unbuilt("UITutorial_TEST::StartUpgradeCardTutorial"); }
    void SaveUpgradeCardStep() { unbuilt("UITutorial_TEST::SaveUpgradeCardStep"); }
    void NextSubStep() { unbuilt("UITutorial_TEST::NextSubStep"); }
};

}  // namespace tarnhold
