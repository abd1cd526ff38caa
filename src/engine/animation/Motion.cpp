#include "engine/animation/Motion.h"

#include "engine/loop/Guard.h"
#include "engine/loop/Loop.h"

namespace tarnhold::engine {

void Motion::onEnabled() {
    Loop::current().motions.join(*this);
}

void Motions::join(Motion& motion) {
    if (std::exchange(motion._listed, true)) return;
    _members.push_back(&motion);
}

void Motions::frame(double seconds) {
    const std::size_t count = _members.size();
    // New members take up its first state at once, or the picture would show them at rest for one frame.
    for (std::size_t i = 0; i < _members.size(); ++i) {
        Motion* const motion = _members[i].get();
        if (motion && motion->active()) guard(*motion, "advance", [&] { motion->advance(i < count ? seconds : 0); });
    }
    std::erase_if(_members, [](const Ref<Motion>& motion) {
        if (motion && !motion->active()) motion->_listed = false;
        return !motion || !motion->active();
    });
}

}  // namespace tarnhold::engine
