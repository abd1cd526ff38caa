#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct CardItem;

class UINewCardInfo : public UnbuiltScreen<UINewCardInfo> {
public:
    using UIBase::Show;
    void Show(const Shared<CardItem>& card, std::function<void()> hide_callback = {}) {
        unbuilt("UINewCardInfo::Show");
        if (hide_callback) hide_callback();
    }
};

}  // namespace tarnhold
