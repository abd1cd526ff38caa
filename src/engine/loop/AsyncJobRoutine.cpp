/*
 * Runs the job's routine on the host that root() gives; the lambda's captured pointer shares the
 * job until the routine ends.
 */
#include "engine/loop/AsyncJobRoutine.h"

#include "engine/objects/Node.h"

namespace tarnhold {

engine::RoutineHandle DoRoutine(Shared<AsyncJob> job) {
    return engine::start(engine::root(), [job]() -> engine::Routine {
        if (auto* own = dynamic_cast<AsyncJobRoutine*>(job.get()))
            co_await own->DoRoutine();
        else
            co_await engine::NextFrame{};
    });
}

}  // namespace tarnhold
