#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UITutorialPopup : public UnbuiltScreen<UITutorialPopup> {
public:
    void ShowTutorialPopup(int flag, std::function<void()> callback = {}) {
        unbuilt("UITutorialPopup::ShowTutorialPopup");
        if (callback) callback();
    }
};

}  // namespace tarnhold
