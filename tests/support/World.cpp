/*
 * Builds a complete engine for a test and drives it one frame at a time. The constructor replaces
 * process-wide engine state (folders, store, network, random seed) before it makes the loop, and
 * the destructor takes most of that back, so two worlds alive at once would overwrite each other's
 * settings. The input helpers put a touch or text into engine::input() and then step, so that the
 * loop meets it in a frame. LogLines takes over the global log sink in the same way for as long as
 * it lives.
 */
#include "support/World.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>

#include "core/base/Log.h"
#include "core/math/Random.h"
#include "core/services/AsyncJobManager.h"
#include "core/services/LocalPref.h"
#include "engine/RegisterTypes.h"
#include "engine/network/Ping.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"

namespace tarnhold::support {

World::World() {
    engine::setFolders({folder + "/persistent", folder + "/cache", folder + "/package"});
    engine::setStore(std::make_unique<engine::Store>(""));
    engine::setHttpTransport(http);
    engine::HttpSettings patient;
    patient.connect_limit = patient.silence_limit = 500;  // a server on a busy machine may be silent for long
    engine::setHttpSettings(patient);
    engine::setPingScript([](const std::string&) { return 0; });
    engine::setReachability(engine::Reachability::local);
    Random::seed(1);
    engine::registerTypes();
    loop = std::make_unique<engine::Loop>();
    AsyncJobManager::InitSingleton(1);
    LocalPref::InitSingleton(&engine::store(), [] { return std::string(); });
}

// The loop goes first, while the store, transport and ping script it was built on are still in
// place.
World::~World() {
    loop.reset();
    DateTime::resetClock();
    engine::setReachability({});
    engine::setPingScript(nullptr);
    engine::setHttpSettings({});
    engine::setHttpTransport(nullptr);
    engine::setCredentials(nullptr);
    engine::setStore(nullptr);
}

void World::run(double seconds, double frame) {
    // Rounds up to whole frames: 0.25 seconds at 0.1 makes 3, and zero or less makes none. The
    // 1e-9 keeps a tiny rounding surplus from adding a frame.
    for (auto frames = std::lround(std::ceil((seconds - 1e-9) / frame)); frames > 0; --frames) step(frame);
}

namespace {
Float2 middleOf(engine::Ref<engine::Node> node) {
    const Float2 middle = node->worldRect().center();
    return engine::toScreen({middle.x, middle.y, 0});
}
}  // namespace

void World::tap(engine::Ref<engine::Node> node) {
    drag(node, {}, 0);
}

void World::drag(engine::Ref<engine::Node> node, Float2 way, int frames) {
    using engine::TouchPhase;
    // Read once, before the first step, so the finger keeps its path even if the node moves along
    // with it.
    const Float2 from = middleOf(node);
    // Pixels per canvas unit, shared out over the frames. With 2 pixels per unit, 10 frames and a
    // way of 100, scale is 0.2 and the third move is 60 pixels from the start. The max keeps a
    // tap, with 0 frames, from dividing by zero.
    const float scale = engine::pixelsPerUnit() / static_cast<float>(std::max(1, frames));
    engine::input().touch(0, from, TouchPhase::began);
    step();
    for (int i = 1; i <= frames; ++i) {
        engine::input().touch(0, from + way * (scale * static_cast<float>(i)), TouchPhase::moved);
        step();
    }
    engine::input().touch(0, from + way * engine::pixelsPerUnit(), TouchPhase::ended);
    step();
}

void World::type(const std::string& text) {
    engine::input().type(text);
    step();
}

bool World::waitFor(const std::function<bool()>& holds) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!holds()) {
        if (std::chrono::steady_clock::now() > limit) return false;
        // Each turn sleeps at least as long as the game time it adds, which leaves real threads
        // time to work.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        step(0.001);
    }
    return true;
}

LogLines::LogLines() {
    // The sink holds a pointer to this object, so the destructor must remove it. The lock is there
    // because lines may be logged from other threads.
    setLogSink([this](LogLevel, std::string_view text) {
        std::lock_guard guard(_lock);
        _lines.emplace_back(text);
    });
}
LogLines::~LogLines() {
    setLogSink(nullptr);
}
std::vector<std::string> LogLines::all() const {
    std::lock_guard guard(_lock);
    return _lines;
}
int LogLines::count(std::string_view text) const {
    // Works on a copy, as all() takes the lock itself and the mutex can't be locked twice by one
    // thread. A line that has the text twice counts once.
    const auto lines = all();
    return static_cast<int>(std::count_if(lines.begin(), lines.end(),
                                          [&](const std::string& line) { return line.find(text) != line.npos; }));
}

}  // namespace tarnhold::support
