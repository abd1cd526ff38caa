#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISC_BattlePass : public Component {
public:
    void UpdateWithEffect(std::function<void()> callback) {
        unbuilt("UISC_BattlePass::UpdateWithEffect");
        if (callback) callback();
    }
};

}  // namespace tarnhold
