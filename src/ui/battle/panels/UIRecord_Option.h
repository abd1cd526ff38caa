#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIRecord_Option : public UnbuiltScreen<UIRecord_Option> {
public:
    bool getShowOption_Index(int index) {
        unbuilt("UIRecord_Option::getShowOption_Index");
        return false;
    }
};

}  // namespace tarnhold
