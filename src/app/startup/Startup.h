#pragma once

#include "engine/loop/Routine.h"

namespace tarnhold {

// The steps from the launch to the lobby. One that fails ends the run with a box, whose button starts up again.
engine::Routine runStartup();

}  // namespace tarnhold
