/*
 * Drives the process frame by frame: run() keeps the pace, step() takes window events and moves
 * the clocks, and frame() calls the subsystems in a fixed order. Only one loop can exist at a
 * time, and code elsewhere reaches it through current(). While paused, step() still takes events
 * and advances real time, but frame() isn't called.
 */
#include "engine/loop/Loop.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>
#include <vector>

#include "core/base/Error.h"
#include "core/base/Log.h"
#include "core/services/AsyncJobManager.h"
#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "engine/loop/Arrivals.h"
#include "engine/network/HttpTransport.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"
#include "engine/storage/Store.h"
#include "engine/text/Translator.h"
#include "engine/widgets/Layout.h"
#include "engine/window/Window.h"

namespace tarnhold::engine {
namespace {

Loop* running_loop = nullptr;
std::vector<std::function<void()>> resets;

// After a stall the game goes on instead of leaping.
constexpr double longest_frame = 0.25;
// In the background it only looks whether the window comes back.
constexpr int looks_per_second = 10;

}  // namespace

Loop::Loop() {
    if (running_loop) throw Error("there is a loop already");
    running_loop = this;
    stopHttpFetches(false);
}

Loop::~Loop() {
    stopHttpFetches(true);
    scene.end();
    _window.reset();
    AsyncJobManager::Destory();
    // The list is emptied first, so a reset that calls atWorldEnd() doesn't change the vector
    // being walked.
    for (const auto& reset : std::exchange(resets, {})) guarded("world end", reset);
    commitStore();
    // Cleared last, because what ends above may still ask for the loop through current().
    running_loop = nullptr;
}

Loop& Loop::current() {
    if (!running_loop) throw Error("no loop is running");
    return *running_loop;
}

void Loop::run() {
    using Clock = std::chrono::steady_clock;
    _running = true;
    for (Clock::time_point last = Clock::now(), due = last; _running;) {
        // counted from when the last frame was due, so that waking up late doesn't lower the rate
        const int rate = _paused ? looks_per_second : std::max(1, deviceSettings().frame_rate);
        due += std::chrono::nanoseconds(1'000'000'000 / rate);
        // After a stall the due time lies in the past. Moving it up to now keeps the missed frames
        // from following in a burst.
        due = std::max(due, Clock::now());
        std::this_thread::sleep_until(due);
        const Clock::time_point begin = Clock::now();
        const double seconds = std::chrono::duration<double>(begin - last).count();
        last = begin;
        // A stall of 2 seconds moves game time by 0.25 before scaling, but real time by the full
        // 2.
        step(std::min(seconds, longest_frame), seconds);
    }
    step(0);  // saves what the last frame changed
}

void Loop::openWindow(const std::string& title, int width, int height) {
    _window = std::make_unique<Window>(title, width, height);
    sound.open();
}

void Loop::step(double game_seconds, double real_seconds) {
    // A callback that runs within a frame can't call step(): the clocks would move under the
    // subsystems still to come.
    if (_inside) throw Error("a frame can't begin inside another one");
    _inside = true;
    if (_window) guarded("window", [&] { _window->takeEvents(); });
    if (_paused) {
        clocks.advance(0, real_seconds);
    } else {
        clocks.advance(game_seconds * TimeScaleControl::product(), real_seconds);
        ++clocks.frame;
        frame();
    }
    _inside = false;
}

// The order that everything above relies on.
void Loop::frame() {
    takeKeys();
    input.frame();
    takeArrivals();
    // Game time going from 0.05 to 0.30 s runs three steps here, those due at 0.1, 0.2 and 0.3.
    // The counter rises before the callbacks, so a FixedStep wait begun in one of them lasts until
    // the next step.
    while ((clocks.fixed_steps + 1) * Clocks::fixed_step <= clocks.game) {
        ++clocks.fixed_steps;
        scene.fixedStep();
        routines.fixedStep();
    }
    if (const auto jobs = AsyncJobManager::instance()) guarded("jobs", [&] { jobs->update(); });
    scene.frame();
    routines.frame();
    delayed_calls.frame();
    tweens.frame(delta());
    motions.frame(delta());
    sound.frame(realDelta());
    scene.lateFrame();
    guarded("followLanguage", followLanguage);
    layOutScene();
    scene.draw([&] {
        drawCameras();
        writeCaptures();
        if (_window) guarded("window", [&] { _window->draw(); });
    });
    // Raised between drawing and endOfFrame(), so EndOfFrame waits begun earlier in this frame end
    // now, and those begun in endOfFrame() end a frame later.
    ++clocks.frame_end;
    routines.endOfFrame();
    save();
    scene.freeDead();
}

void Loop::save() {
    if (const auto preferences = LocalPref::instance()) preferences->update(realNow());
    commitStore();
}

void Loop::setPaused(bool paused) {
    if (paused == _paused) return;
    _paused = paused;
    sound.pause(paused);
    scene.pause(paused);
    if (paused) save();  // the system may end the app there
}

void atWorldEnd(std::function<void()> reset) {
    resets.push_back(std::move(reset));
}

Scene& scene() {
    return Loop::current().scene;
}
const Clocks& clocks() {
    return Loop::current().clocks;
}

}  // namespace tarnhold::engine
