#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Covers the screen while a match that has just ended makes way for its replay.
class UIMatchOver_Replay : public UIWindow<UIMatchOver_Replay> {
public:
    Ref<Animator> _animator;

    void FadeIn(std::function<void()> callback);
    void FadeOut();

    FIELDS(UIMatchOver_Replay, _animator)
};

}  // namespace tarnhold
