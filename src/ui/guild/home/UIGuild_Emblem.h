#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIGuild_Emblem : public Component {
public:
    void Setup(int background, int icon) { unbuilt("UIGuild_Emblem::Setup"); }
};

}  // namespace tarnhold
