#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIBattlePass2 : public UnbuiltScreen<UIBattlePass2> {
public:
    void refreshUI() { unbuilt("UIBattlePass2::refreshUI"); }
    void check_N_ProductGetPoint() { unbuilt("UIBattlePass2::check_N_ProductGetPoint"); }
    void OnBtnClose() { unbuilt("UIBattlePass2::OnBtnClose"); }
};

}  // namespace tarnhold
