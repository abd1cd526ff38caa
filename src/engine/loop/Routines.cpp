/*
 * Runs coroutines across frames. A RoutineTask stands for one started routine with all the
 * routines nested in it, and its innermost is the one to resume. A co_await stores its wait in the
 * task and suspends; the loop's calls to fixedStep(), frame() and endOfFrame() then walk the tasks
 * and resume those whose wait is over. Code inside a routine may stop its own task, so stop() then
 * only marks it as over, and finish() destroys the coroutine once that code has returned.
 */
#include "engine/loop/Routines.h"

#include "core/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/objects/ComponentWork.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

using For = RoutineWait::For;

// These waits note a counter as it stands, and isOver() asks for a greater one, so a NextFrame
// wait can't end in the frame it began in.
RoutineWait::RoutineWait(NextFrame) : what(For::frame), since(clocks().frame) {}
RoutineWait::RoutineWait(EndOfFrame) : what(For::end_of_frame), since(clocks().frame_end) {}
RoutineWait::RoutineWait(FixedStep) : what(For::fixed_step), since(clocks().fixed_steps) {}
RoutineWait::RoutineWait(Seconds wait)
    : what(For::game_time), since(clocks().frame), due(clocks().game + toNanoseconds(wait.count)) {}
RoutineWait::RoutineWait(RealSeconds wait)
    : what(For::real_time), since(clocks().frame), due(clocks().real + toNanoseconds(wait.count)) {}
// With interval 0 the test runs in each later frame; with 0.5 it first runs half a second of game
// time from now.
RoutineWait::RoutineWait(Until wait)
    : what(For::condition),
      since(clocks().frame),
      due(clocks().game + toNanoseconds(wait.interval)),
      interval(toNanoseconds(wait.interval)),
      test(std::move(wait.test)) {}

namespace {

// Skips the operations of components that are gone; routines that waited for them go on.
Routine::Frame living(Routine::Frame frame) {
    while (frame && frame.promise().has_object && !frame.promise().object) frame = frame.promise().waiting;
    // Null when nobody in the chain can go on, which ends the task.
    return frame;
}

bool isOver(RoutineTask& task) {
    const Clocks& clock = clocks();
    RoutineWait& wait = task.wait;
    switch (wait.what) {
        case For::frame:
            return clock.frame > wait.since;
        case For::game_time:
            return clock.frame > wait.since && clock.game >= wait.due;
        case For::real_time:
            return clock.frame > wait.since && clock.real >= wait.due;
        case For::end_of_frame:
            return clock.frame_end > wait.since;
        case For::fixed_step:
            return clock.fixed_steps > wait.since;
        case For::condition:
            break;
    }
    if (clock.frame <= wait.since || clock.game < wait.due) return false;
    // The component whose code is waiting is gone, so its test must not run. Calling the wait over
    // lets goOn() skip to the outer routine.
    if (living(task.innermost) != task.innermost) return true;
    // Counted from now: a test due at 1.0 but run at 1.2 with interval 0.5 comes again at 1.7.
    wait.due = clock.game + wait.interval;
    try {
        return wait.test();
    } catch (...) {
        // Kept for await_resume(), which throws it inside the routine, where the routine can catch
        // it.
        wait.failed = std::current_exception();
        return true;
    }
}

}  // namespace

// The coroutine still reaches final_suspend() after this, so a routine that waited for it goes on.
void Routine::promise_type::unhandled_exception() {
    const std::string host = task->host ? std::string(task->host->type().name) + " routine" : "routine";
    guarded(host, [] { throw; });
}

std::coroutine_handle<> Routine::promise_type::Finish::await_suspend(Frame frame) noexcept {
    RoutineTask& task = *frame.promise().task;
    // The routine that waited for the one that has stopped them all was stopped in its wait.
    if (!task.over) task.innermost = living(frame.promise().waiting);
    // Resumes the outer routine directly, in the same frame.
    if (!task.over && task.innermost) return task.innermost;
    task.over = true;
    return std::noop_coroutine();
}

void Routine::promise_type::Pause::await_suspend(Frame frame) {
    task = frame.promise().task;
    task->innermost = frame;
    task->wait = std::move(wait);
}

void Routine::promise_type::Pause::await_resume() {
    if (auto failed = std::exchange(task->wait.failed, nullptr)) std::rethrow_exception(failed);
}

std::coroutine_handle<> Routine::promise_type::Inner::await_suspend(Frame frame) {
    RoutineTask& task = *frame.promise().task;
    // Its own code has stopped the task, so the inner routine must not begin. Control returns to
    // goOn(), which finishes the task.
    if (task.over) return std::noop_coroutine();
    routine.frame().promise().task = &task;
    routine.frame().promise().waiting = frame;
    return task.innermost = routine.frame();
}

bool RoutineHandle::running() const {
    return _task && !_task->over;
}
void RoutineHandle::stop() {
    if (running()) Loop::current().routines.stop(*_task);
}

namespace {
RoutineHandle startOn(Ref<Component> host, std::function<Routine()> made_by, Routine routine) {
    if (host && host->node()->activeInScene())
        return Loop::current().routines.start(host, std::move(made_by), std::move(routine));
    logWarning("a routine can't start: its host is " + std::string(host ? "not active" : "gone"));
    return {};
}
}  // namespace

RoutineHandle start(Ref<Component> host, Routine routine) {
    return startOn(host, nullptr, std::move(routine));
}
RoutineHandle start(Ref<Component> host, std::function<Routine()> routine) {
    return startOn(host, std::move(routine), {});
}

void stopAll(Ref<Component> host) {
    if (host) endRoutines(*host);
}

void endRoutines(Component& host) {
    // Walks a copy, because finish() erases from the component's list.
    if (const ComponentWork* work = ComponentWork::find(&host))
        for (const auto& task : std::vector(work->routines)) Loop::current().routines.stop(*task);
}

RoutineHandle Routines::start(Ref<Component> host, std::function<Routine()> made_by, Routine routine) {
    auto task = std::make_shared<RoutineTask>();
    task->host = host;
    // Kept in the task because a lambda coroutine reads its captures from the lambda object, which
    // must outlive it.
    task->made_by = std::move(made_by);
    task->routine = task->made_by ? task->made_by() : std::move(routine);
    task->innermost = task->routine.frame();
    if (!task->innermost) return {};
    task->innermost.promise().task = task.get();
    ComponentWork::of(*host).routines.push_back(task);
    // Not put into _tasks, since a walk over it may be what led here. Both lists are filled before
    // goOn(), as the routine may already end there.
    _started.push_back(task);
    goOn(*task);
    return RoutineHandle(task);
}

void Routines::goOn(RoutineTask& task) {
    task.innermost = living(task.innermost);
    // A running coroutine must not be destroyed; this flag makes stop() leave that to the finish()
    // below.
    task.inside = true;
    if (task.innermost)
        task.innermost.resume();
    else
        task.over = true;
    task.inside = false;
    if (task.over) finish(task);
}

// The test of a condition is the routine's own code: it may stop the routine.
bool Routines::waitIsOver(RoutineTask& task) {
    task.inside = true;
    const bool over = isOver(task);
    task.inside = false;
    if (task.over) finish(task);
    return over && !task.over;
}

void Routines::stop(RoutineTask& task) {
    if (std::exchange(task.over, true) || task.inside) return;
    finish(task);
}

void Routines::finish(RoutineTask& task) {
    if (ComponentWork* work = ComponentWork::find(task.host))
        std::erase_if(work->routines, [&](const auto& other) { return other.get() == &task; });
    // Locals are destroyed in reverse order: first the coroutine, then the function whose captures
    // it may still use.
    const auto made_by = std::move(task.made_by);
    const Routine ended = std::move(task.routine);
}

template <class Ready>
void Routines::walk(Ready&& ready) {
    std::move(_started.begin(), _started.end(), std::back_inserter(_tasks));
    _started.clear();
    std::size_t kept = 0;
    for (std::size_t at = 0; at < _tasks.size(); ++at) {
        RoutineTask& task = *_tasks[at];
        // The kind is checked first, so a condition isn't tested in the fixed-step or end-of-frame
        // walks.
        if (!task.over && ready(task.wait.what) && waitIsOver(task)) goOn(task);
        if (task.over) continue;
        // Closes gaps in order: of A, B and C with B over, C moves to index 1 and two remain.
        if (kept != at) _tasks[kept] = std::move(_tasks[at]);
        ++kept;
    }
    _tasks.resize(kept);
}

void Routines::fixedStep() {
    walk([](For what) { return what == For::fixed_step; });
}
void Routines::frame() {
    walk([](For what) { return what != For::fixed_step && what != For::end_of_frame; });
}
void Routines::endOfFrame() {
    walk([](For what) { return what == For::end_of_frame; });
}

}  // namespace tarnhold::engine
