#pragma once

#include "engine/Names.h"

namespace tarnhold {

// Hands the numbered steps of its node's clips on to another node.
class UIEventHandler : public Component {
public:
    Ref<Node> target;

    void OnAnimationProcess(int step) {
        if (target && target != node()) send(target, "OnAnimationProcess", step);
    }

    using MakesParts = UIEventHandler;
    FIELDS(UIEventHandler, target)
    CALLS(UIEventHandler, OnAnimationProcess)
    CUES("relay: 1")
};

}  // namespace tarnhold
