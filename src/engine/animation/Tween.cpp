/*
 * Keeps all changes under way in one list and steps them once a frame. A Tween handle shares its
 * task with that list, so pausing or cancelling only sets the state; frame acts on it and drops
 * finished tasks in one sweep at its end.
 */
#include "engine/animation/Tween.h"

#include <cmath>

#include "core/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

float eased(Ease ease, float t) {
    constexpr float over = 1.70158f;  // a tenth beyond the end
    switch (ease) {
        case Ease::linear:
            return t;
        case Ease::quadIn:
            return t * t;
        case Ease::quadOut:
            return t * (2 - t);
        case Ease::backOut:
            // At t = 0 this is 1 - 2.70158 + 1.70158 = 0, and at t = 1 it is 1; in between it
            // rises above 1.
            return 1 + (over + 1) * std::pow(t - 1, 3.0f) + over * (t - 1) * (t - 1);
        case Ease::expoIn:
            // The power alone would begin at about 0.001 instead of 0.
            return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1));
    }
    return t;
}

Tween Tweens::start(Ref<Node> node, double seconds, std::function<void(double)> step, std::function<void()> done,
                    bool real_time) {
    auto task = std::make_shared<Tween::Task>(Tween::Task{node, seconds, std::move(step), std::move(done), real_time});
    _tasks.push_back(task);
    return Tween(task);
}

void Tweens::cancel(Ref<Node> node) {
    // Only marked, not erased: a step may call this while frame goes through the list by index.
    for (const auto& task : _tasks)
        if (task->node == node) task->state = Tween::State::over;
}

void Tweens::cancelBelow(Ref<Node> node) {
    for (const auto& task : _tasks)
        for (Ref<Node> at = task->node; at; at = at->parent())
            if (at == node) task->state = Tween::State::over;
}

void Tweens::frame(double seconds) {
    using State = Tween::State;
    const std::size_t count = _tasks.size();  // those that begin meanwhile wait for the next frame
    for (std::size_t i = 0; i < count; ++i) {
        // A copy of the pointer, since a step may start tweens and so move the list's storage.
        const std::shared_ptr<Tween::Task> task = _tasks[i];
        if (!task->node) task->state = State::over;
        if (task->state != State::running) continue;
        // The first frame sets passed from -1 to 0, so a tween begins at its start value however
        // long that frame was. With 0 seconds it is at once the last step, and the division is not
        // reached.
        task->passed = task->passed < 0 ? 0 : task->passed + (task->real_time ? realDelta() : seconds);
        const bool last = task->passed >= task->seconds;
        guarded("tween", [&] { task->step(last ? 1 : task->passed / task->seconds); });
        // A step may have cancelled its own tween; then `done` must not come.
        if (!last || task->state == State::over) continue;
        task->state = State::over;
        if (task->done) guarded("tween", task->done);
    }
    std::erase_if(_tasks, [](const auto& task) { return task->state == State::over; });
}

Tweens& tweens() {
    return Loop::current().tweens;
}

}  // namespace tarnhold::engine
