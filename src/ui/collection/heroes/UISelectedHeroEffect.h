#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// The mark that stays on the chosen hero of a list. Its template is "hero_marker".
class UISelectedHeroEffect : public Component {
public:
    void Setup(Ref<Node> followed) {
        target = followed;
        onLateFrame();
    }
    void onLateFrame() override {
        if (target) node()->setWorldPosition(target->worldPosition());
    }

private:
    Ref<Node> target;
};

}  // namespace tarnhold
