/*
 * Small coroutines that wait for time, frames, a condition, a download or a clip. None of their
 * code runs until start() or a waiting routine resumes them. The two clip players get the time
 * left from playClip() and count it down each frame; if the animator goes away meanwhile, they
 * stop waiting and still call back.
 */
#include "engine/loop/RoutineUtility.h"

#include "core/util/TOVAUtility.h"
#include "engine/animation/Animator.h"
#include "engine/loop/Clocks.h"
#include "engine/network/HttpRequest.h"
#include "engine/storage/Files.h"

namespace tarnhold::TOVAUtility {

using engine::Animator;
using engine::NextFrame;
using engine::Ref;
using engine::Routine;

Routine CoWait(float time, std::function<void()> callback) {
    co_await engine::Seconds{time};
    SafeInvoke(callback);
}

Routine CoWaitCount(int maxCount, std::function<void()> callback) {
    // Started in frame 10, a count of 3 completes in frame 13; 0 or less completes at once.
    for (int frame = 0; frame < maxCount; ++frame) co_await NextFrame{};
    SafeInvoke(callback);
}

Routine CoDelay(std::function<bool()> function) {
    while (SafeInvoke(function)) co_await NextFrame{};
}

Routine CoDownload(std::string url, std::string path, std::function<void(const std::string&)> onComplete) {
    engine::HttpRequest request(engine::HttpCall::get(url));
    co_await request;
    std::string error = request.error();
    try {
        // Runs only after a fetch without error. A failed write fills the error, so the callback
        // hears of either failure.
        if (error.empty()) engine::files::replace(path, request.body() ? *request.body() : "");
    } catch (const engine::FileError& failure) {
        error = failure.what();
    }
    SafeInvoke(onComplete, error);
}

namespace {

// Enters the clip's state, and answers the seconds to its end: 0 when there is no such clip.
double playClip(Ref<Animator> ani, const std::string& clipName) {
    if (!ani) return 0;
    for (const auto& clip : ani->clips()) {
        if (clip->name != clipName) continue;
        ani->play(clipName);
        // A looping clip has no end: the countdown from infinity stops only with the animator, or
        // by an endTime.
        return clip->loop ? HUGE_VAL : clip->length;
    }
    return 0;
}

}  // namespace

Routine AnimationSimplePlay(Ref<Animator> ani, std::string clipName, std::function<void()> onComplete) {
    for (double left = playClip(ani, clipName); ani && left > 0;) {
        co_await NextFrame{};
        // At speed 2 a clip of 1 second takes half a second of game time; at speed 0 it waits
        // here.
        if (ani) left -= engine::delta() * ani->speed;
    }
    SafeInvoke(onComplete);
}

Routine AnimationPlay(Ref<Animator> ani, std::string clipName, std::function<void()> onComplete, float endTime) {
    double left = playClip(ani, clipName);
    if (endTime > 0) left = std::min<double>(left, endTime);
    // At a time scale of 0.25 a real frame of 0.04 s adds 0.03 here to the loop's 0.01; above a
    // scale of 1 nothing is added.
    for (; ani && left > 0; left -= engine::realDelta()) {
        co_await NextFrame{};
        // The loop adds the share that game time has.
        if (ani) ani->advance(std::max(0.0, engine::realDelta() - engine::delta()));
    }
    SafeInvoke(onComplete);
}

}  // namespace tarnhold::TOVAUtility
