#pragma once

#include "ui/Unbuilt.h"
#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

class UISC_BattlePass : public MainBattleShorCut {
public:
    void UpdateWithEffect(std::function<void()> callback) {
        unbuilt("UISC_BattlePass::UpdateWithEffect");
        if (callback) callback();
    }
    void OnBtnSelect() override { unbuilt("UISC_BattlePass::OnBtnSelect"); }
    void ForcePointAdd(int points) { unbuilt("UISC_BattlePass::ForcePointAdd"); }
};

}  // namespace tarnhold
