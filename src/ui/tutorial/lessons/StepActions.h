#pragma once

#include <functional>
#include <string>
#include <vector>

namespace tarnhold {

class UITutorial_TEST;

using StepCall = std::function<void(UITutorial_TEST&)>;

// Reads calls of the script, such as "ClearEffect; HoldSpawnPosition 1". Throws for an action that doesn't exist and
// for arguments that don't fit it.
std::vector<StepCall> readStepCalls(const std::string& calls);
// In their order. An error ends that one call.
void runStepCalls(UITutorial_TEST& director, const std::string& calls);

}  // namespace tarnhold
