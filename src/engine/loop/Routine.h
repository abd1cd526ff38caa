#pragma once

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/objects/Component.h"
#include "engine/objects/Ref.h"

// Work that takes many frames.
//
//     engine::Routine UIShop::showPack(int pack) {
//         fire(animator, "open");
//         co_await Seconds{0.5f};
//         co_await Until{[&] { return loaded; }};
//     }
//     start(this, showPack(3));
//
// Parameters are taken by value: references may be gone after the first wait. A lambda that captures
// is handed to start() itself, which keeps it: start(this, [=, this]() -> Routine { ... }).

namespace tarnhold::engine {

// Waits. Only the loop goes on with a routine, never the call that makes a condition true.
struct NextFrame {};
struct EndOfFrame {};  // the frame is laid out and drawn
struct FixedStep {};
struct Seconds {  // of game time
    double count = 0;
};
struct RealSeconds {
    double count = 0;
};
struct Until {  // tested in each frame, or at this interval in seconds
    std::function<bool()> test;
    double interval = 0;
};

struct RoutineTask;

// A started routine.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineTask> task) : _task(std::move(task)) {}

    bool running() const;
    // At once, with everything it waits for. A routine that stops itself runs on to its next wait.
    void stop();

private:
    std::shared_ptr<RoutineTask> _task;
};

// A routine not yet started. Waiting for it from inside another one runs it there; an error ends only
// the inner one.
class Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Frame frame) : _frame(frame) {}
    Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_frame, other._frame);
        return *this;
    }
    ~Routine() {
        if (_frame) _frame.destroy();
    }

    Frame frame() const { return _frame; }

private:
    Frame _frame;
};

// Runs the routine up to its first wait. It ends when its host is destroyed or its host's node is no
// longer active in the scene. On a host that isn't, it never begins.
RoutineHandle start(Ref<Component> host, Routine routine);
RoutineHandle start(Ref<Component> host, std::function<Routine()> routine);
void stopAll(Ref<Component> host);

// What a routine waits for, and since when.
struct RoutineWait {
    enum class For : std::uint8_t { frame, game_time, real_time, condition, end_of_frame, fixed_step };

    For what = For::frame;
    std::int64_t since = 0;  // the frame, frame end or fixed step in which the wait began
    std::int64_t due = 0;    // nanoseconds on the clock in question
    std::int64_t interval = 0;
    std::function<bool()> test;
    std::exception_ptr failed;  // what the test threw: the routine's own error

    RoutineWait() = default;
    RoutineWait(NextFrame);
    RoutineWait(EndOfFrame);
    RoutineWait(FixedStep);
    RoutineWait(Seconds wait);
    RoutineWait(RealSeconds wait);
    RoutineWait(Until wait);
};

struct Routine::promise_type {
    promise_type() = default;
    // A component's own operation never goes on once the component is destroyed, whatever its host is.
    template <class C, class... A>
        requires std::derived_from<std::remove_cv_t<C>, Component>
    explicit promise_type(C& object, A&&...) : object(const_cast<std::remove_cv_t<C>*>(&object)), has_object(true) {}

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    void return_void() {}
    void unhandled_exception();

    struct Finish {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Frame frame) noexcept;
        void await_resume() noexcept {}
    };
    Finish final_suspend() noexcept { return {}; }

    struct Pause {
        RoutineWait wait;
        RoutineTask* task = nullptr;
        bool await_ready() { return false; }
        void await_suspend(Frame frame);
        void await_resume();
    };
    template <class W>
        requires std::constructible_from<RoutineWait, W>
    Pause await_transform(W wait) {
        return {RoutineWait(std::move(wait))};
    }
    Pause await_transform(RoutineHandle started) {
        return {Until{[started] { return !started.running(); }}};
    }
    // requests, pings and loads; the routine holds them until they are done
    template <class R>
        requires requires(const R& request) {
            { request.done() } -> std::same_as<bool>;
        }
    Pause await_transform(const R& request) {
        return {Until{[&request] { return request.done(); }}};
    }

    struct Inner {
        Routine routine;
        bool await_ready() { return !routine.frame(); }
        std::coroutine_handle<> await_suspend(Frame frame);
        void await_resume() {}
    };
    Inner await_transform(Routine routine) { return {std::move(routine)}; }

    RoutineTask* task = nullptr;
    Frame waiting;  // the routine that waits for this one
    Ref<Component> object;
    bool has_object = false;
};

}  // namespace tarnhold::engine
