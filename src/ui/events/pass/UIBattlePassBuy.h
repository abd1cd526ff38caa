#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIBattlePassBuy : public UnbuiltScreen<UIBattlePassBuy> {
public:
    void BuyComplete() { unbuilt("UIBattlePassBuy::BuyComplete"); }
};

}  // namespace tarnhold
