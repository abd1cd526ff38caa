#pragma once

#include <functional>
#include <string>

#include "engine/loop/Routine.h"

namespace tarnhold::engine {
class Animator;
}

// Small routines that end in a callback; each may be without one.
namespace tarnhold::TOVAUtility {

engine::Routine CoWait(float time, std::function<void()> callback);
engine::Routine CoWaitCount(int maxCount, std::function<void()> callback);  // frames
// Asks at once and then in each frame, until the answer is no.
engine::Routine CoDelay(std::function<bool()> function);
// Fetches an address into a file. The callback gets the error, which is empty after a success.
engine::Routine CoDownload(std::string url, std::string path, std::function<void(const std::string&)> onComplete);

// Play a clip to its end; without animator or clip they complete at once.
engine::Routine AnimationSimplePlay(engine::Ref<engine::Animator> ani, std::string clipName,
                                    std::function<void()> onComplete);
// In real time, so also while the game is paused; with an endTime above 0 for so many seconds at most.
engine::Routine AnimationPlay(engine::Ref<engine::Animator> ani, std::string clipName, std::function<void()> onComplete,
                              float endTime = 0);

}  // namespace tarnhold::TOVAUtility
