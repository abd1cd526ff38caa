#pragma once

#include <memory>
#include <vector>

#include "engine/loop/Routine.h"

namespace tarnhold::engine {

// A started routine together with the ones that it waits for.
struct RoutineTask {
    Ref<Component> host;
    std::function<Routine()> made_by;  // keeps what a lambda captured
    Routine routine;
    Routine::Frame innermost;  // goes on after the wait
    RoutineWait wait;
    bool inside = false;  // its code is running
    bool over = false;
};

// All started routines, in the order of their start.
class Routines {
public:
    RoutineHandle start(Ref<Component> host, std::function<Routine()> made_by, Routine routine);
    void stop(RoutineTask& task);

    // Those whose wait is over go on.
    void fixedStep();
    void frame();
    void endOfFrame();

private:
    template <class Ready>
    void walk(Ready&& ready);
    bool waitIsOver(RoutineTask& task);
    void goOn(RoutineTask& task);
    void finish(RoutineTask& task);

    std::vector<std::shared_ptr<RoutineTask>> _tasks;
    std::vector<std::shared_ptr<RoutineTask>> _started;
};

}  // namespace tarnhold::engine
