#pragma once

#include "core/services/AsyncJobManager.h"
#include "engine/loop/Routine.h"

namespace tarnhold {

// A background job that can also do its work on the main thread, over many frames.
struct AsyncJobRoutine {
    virtual ~AsyncJobRoutine() = default;
    virtual engine::Routine DoRoutine() = 0;
};

// Runs the job that way, whatever becomes of the scene. One that has no routine of its own takes a frame.
engine::RoutineHandle DoRoutine(Shared<AsyncJob> job);

}  // namespace tarnhold
