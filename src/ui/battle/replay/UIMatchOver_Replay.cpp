/*
 * Runs the cover's two transitions as coroutines: FadeIn restarts the animator and calls back
 * after a second, FadeOut fires "out" and hides the node after a second.
 */
#include "ui/battle/replay/UIMatchOver_Replay.h"

#include "ui/framework/Kit.h"

namespace tarnhold {

void UIMatchOver_Replay::FadeIn(std::function<void()> callback) {
    node()->setActive(true);
    _animator->rebind();
    start(this, [callback]() -> Routine {
        co_await Seconds{1};
        callback();
    });
}

void UIMatchOver_Replay::FadeOut() {
    start(this, [this]() -> Routine {
        fire(_animator, "out");
        co_await Seconds{1};
        node()->setActive(false);
    });
}

}  // namespace tarnhold
