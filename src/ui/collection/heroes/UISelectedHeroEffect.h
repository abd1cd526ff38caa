#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISelectedHeroEffect : public Component {
public:
    void Setup(Ref<Node> target) { unbuilt("UISelectedHeroEffect::Setup"); }
};

}  // namespace tarnhold
