#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

enum class LockTargetContentType : int { Battle, Coop, Single, Social };

class UIUnlockContents : public UnbuiltScreen<UIUnlockContents> {
public:
    bool IsUnlockContent(LockTargetContentType type) {
        unbuilt("UIUnlockContents::IsUnlockContent");
        return true;
    }
    std::string UnlockConditionString(LockTargetContentType type) {
        unbuilt("UIUnlockContents::UnlockConditionString");
        return {};
    }
    void LoadFirstFocusContents() { unbuilt("UIUnlockContents::LoadFirstFocusContents"); }
    void ResetUnlockState() { unbuilt("UIUnlockContents::ResetUnlockState"); }
    void OverFocus(LockTargetContentType type) { unbuilt("UIUnlockContents::OverFocus"); }
    void CheckUnlockContents() { unbuilt("UIUnlockContents::CheckUnlockContents"); }
};

}  // namespace tarnhold
