#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/objects/Ref.h"

namespace tarnhold::engine {

class Node;

enum class Ease : int { linear, quadIn, quadOut, backOut, expoIn };
float eased(Ease ease, float share);

// A change on its way. It goes on when nobody holds it.
class Tween {
public:
    Tween() = default;
    void pause() { set(State::paused); }
    void resume() { set(State::running); }
    void cancel() { set(State::over); }  // neither steps nor `done` come any more
    bool running() const { return _task && _task->state != State::over; }

private:
    friend class Tweens;
    enum class State { running, paused, over };
    struct Task {
        Ref<Node> node;
        double seconds;
        std::function<void(double share)> step;
        std::function<void()> done;
        bool real_time = false;
        double passed = -1;  // before its first frame
        State state = State::running;
    };
    explicit Tween(std::shared_ptr<Task> task) : _task(std::move(task)) {}
    void set(State state) {
        if (_task && _task->state != State::over) _task->state = state;
    }
    std::shared_ptr<Task> _task;
};

class Tweens {
public:
    Tween start(Ref<Node> node, double seconds, std::function<void(double share)> step, std::function<void()> done,
                bool real_time = false);
    void cancel(Ref<Node> node);
    void cancelBelow(Ref<Node> node);  // its own as well
    void frame(double seconds);

private:
    std::vector<std::shared_ptr<Tween::Task>> _tasks;
};
Tweens& tweens();

// Calls step with values from one to the other in game time; the last is exactly `to`, then `done` comes. It runs on
// hidden nodes as well, and ends with the node.
template <class T>
Tween tween(Ref<Node> node, T from, std::type_identity_t<T> to, double seconds, Ease ease,
            std::type_identity_t<std::function<void(T)>> step, std::function<void()> done = {},
            bool real_time = false) {
    return tweens().start(
        node, seconds,
        [=](double share) { step(share >= 1 ? to : from + (to - from) * eased(ease, static_cast<float>(share))); },
        std::move(done), real_time);
}
// The same in real time: it ends at time scale 0 as well.
template <class T>
Tween realTween(Ref<Node> node, T from, std::type_identity_t<T> to, double seconds, Ease ease,
                std::type_identity_t<std::function<void(T)>> step, std::function<void()> done = {}) {
    return tween<T>(node, from, to, seconds, ease, std::move(step), std::move(done), true);
}
// Also from inside a step.
inline void cancelTweens(Ref<Node> node) {
    tweens().cancel(node);
}

}  // namespace tarnhold::engine
