#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct CardItem;

class UICommander_Deck : public UnbuiltScreen<UICommander_Deck> {
public:
    int current_show_type = 0;
    using UIBase::Show;
    void Show(int show_type, const Shared<CardItem>& card, bool tutorial) { unbuilt("UICommander_Deck::Show"); }
    int getUpgradeNotiCount(int tier_index) {
        unbuilt("UICommander_Deck::getUpgradeNotiCount");
        return 0;
    }
};

}  // namespace tarnhold
