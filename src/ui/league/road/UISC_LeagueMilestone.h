#pragma once

#include "ui/Unbuilt.h"
#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

class UISC_LeagueMilestone : public MainBattleShorCut {
public:
    void OnBtnSelect() override { unbuilt("UISC_LeagueMilestone::OnBtnSelect"); }
    void ForcePointAdd(int points) { unbuilt("UISC_LeagueMilestone::ForcePointAdd"); }
    void UpdateWithEffect(std::function<void()> callback) {
        unbuilt("UISC_LeagueMilestone::UpdateWithEffect");
        callback();
    }
};

}  // namespace tarnhold
