/*
 * A stat slot whose Setup does nothing but call unbuilt() with its name.
 */
#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICardStatSlot : public Component {
public:
    void Setup(const CardStat& stat, const std::string& format) { unbuilt("UICardStatSlot::Setup"); }
};

}  // namespace tarnhold
