/*
 * Steps a test world by hand and compares the trace that probes and routines leave with the order
 * a frame has to keep. They append to the shared Probe::trace, and Probe::take hands it over and
 * empties it, so a test takes once just before the part it measures. The last test lets the loop
 * run by itself and then reads the store's file back.
 */
#include "engine/loop/Loop.h"

#include <gtest/gtest.h>

#include "core/services/AsyncJobManager.h"
#include "core/services/LocalPref.h"
#include "engine/Probe.h"
#include "engine/device/Device.h"
#include "engine/network/HttpRequest.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// The word is added after the wait, so its place in the trace shows when the loop resumes that
// kind of wait.
Routine say(std::string what, RoutineWait wait) {
    co_await wait;
    Probe::trace += what + " ";
}

TEST(Loops, KeepTheOrderInsideAFrame) {
    support::World world;
    Probe::also = nullptr;
    const Ref<Probe> a = probe("a");
    world.step(0);
    world.http->on("http://a", 200, "body");
    Probe::take();

    start(a, say("routine", NextFrame{}));
    start(a, say("end", EndOfFrame{}));
    start(a, say("step", FixedStep{}));
    after(a, 0, "ring");
    AsyncJobManager::callOnMainThread([] { Probe::trace += "job "; });
    pressKey("Escape");
    const HttpRequest request(HttpCall::get("http://a"));
    // The hook is static but refers to locals of this test, so it has to be cleared before they
    // go.
    Probe::also = [&](const std::string& now, Probe&) {
        if (now == "a.fixed") Probe::trace += request.done() && keyPressed("Escape") ? "arrived " : "";
    };
    EXPECT_FALSE(request.done());
    // A fixed step lasts 0.1 s, so this frame holds two of them; the waiting routine resumes after
    // the first.
    world.step(0.2);
    Probe::also = nullptr;
    EXPECT_EQ(Probe::take(), "a.fixed arrived step a.fixed arrived job a.frame routine a.ring a.late end");
    world.step(0);
    EXPECT_FALSE(keyPressed("Escape"));
}

TEST(Loops, CountFixedStepsWithoutDrift) {
    support::World world;
    Probe::also = nullptr;
    probe("a");
    Probe::take();
    for (int i = 0; i < 600; ++i) world.step(1.0 / 60);
    std::size_t steps = 0;
    for (std::size_t at = 0; (at = Probe::trace.find("fixed", at)) != std::string::npos; ++at) ++steps;
    Probe::take();
    EXPECT_EQ(steps, 100);
    EXPECT_NEAR(now(), 10, 1e-6);
    EXPECT_EQ(frameCount(), 600);
    support::LogLines log;
    Probe::also = [&](const std::string& now, Probe&) {
        if (now == "a.frame") world.step(0);
    };
    world.step(0);
    Probe::also = nullptr;
    EXPECT_EQ(log.count("a frame can't begin inside another one"), 1);
}

struct Quitter : Component {
    void onFrame() override {
        Loop::current().quit();
        LocalPref::setInt(1, 2);
    }
    void onPause(bool) override { LocalPref::setInt(1, 3); }
    void onDestroyed() override { store().setInt("destroyed", 1); }
};

TEST(Loops, SaveWhatTheLastFrameChanged) {
    support::World world;
    const std::string path = folders().persistent + "/store.db";
    setStore(std::make_unique<Store>(path));
    LocalPref::InitSingleton(&store(), [] { return std::string(); });
    int resets = 0;
    atWorldEnd([&] { ++resets; });
    Node::make("a")->add<Quitter>();
    // Pausing calls onPause, and a second Store on the same file can read the result at once.
    world.loop->setPaused(true);
    EXPECT_TRUE(Store(path).has("localpref.shared"));
    world.loop->setPaused(false);
    world.loop->run();
    // Ending the loop destroys the nodes, so onDestroyed still needs a store to write to.
    world.loop.reset();
    EXPECT_EQ(resets, 1);
    EXPECT_TRUE(Store(path).has("localpref.shared"));
    EXPECT_TRUE(Store(path).has("destroyed"));
    EXPECT_THROW(now(), Error);
}

}  // namespace
}  // namespace tarnhold::engine
