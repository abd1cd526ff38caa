#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct CardItem;

class UIUpgradeComplete : public UnbuiltScreen<UIUpgradeComplete> {
public:
    void SetPrepareTestLvUp() { unbuilt("UIUpgradeComplete::SetPrepareTestLvUp"); }
    void Show_CastleUpgrade(bool with_rewards) { unbuilt("UIUpgradeComplete::Show_CastleUpgrade"); }
    void PrepareUpgradeInfo(const Shared<CardItem>& card, int level) {
        unbuilt("UIUpgradeComplete::PrepareUpgradeInfo");
    }
};

}  // namespace tarnhold
