/*
 * Checks when coroutines and delayed calls go on, in which order, and what ends them. Host writes
 * a word at each stage, and take() hands the words over and empties them, so each check sees just
 * what came since the last one. A routine runs at once up to its first wait inside start(); after
 * that it moves when the world steps. Handles tell whether it still runs, also after its host is
 * gone.
 */
#include <gtest/gtest.h>

#include "engine/Probe.h"
#include "engine/loop/Loop.h"
#include "engine/network/HttpRequest.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct Host : Component {
    std::string said;
    void say(std::string_view what) { (said += what) += ' '; }
    std::string take() { return std::exchange(said, {}); }

    void ring() { say("ring"); }
    void tock() { say("tock"); }
    CALLS(Host, ring, tock)

    Routine wait(RoutineWait wait) {
        say("begin");
        co_await wait;
        say("end");
    }
    Routine inner() {
        say("inner");
        co_await NextFrame{};
        throw Error("broken");
    }
    Routine outer() {
        co_await inner();
        say("outer");
    }
};

// Members are built in this order, so the world stands before host's node is made in it.
struct Fixture : testing::Test {
    support::World world;
    Ref<Host> host = Node::make("host")->add<Host>();
};
using Routines = Fixture;
using DelayedCalls = Fixture;

TEST_F(Routines, GoOnWhenTheirWaitIsOver) {
    bool ready = false;
    struct Case {
        const char* name;
        std::function<RoutineWait()> wait;
        double frame;
        int frames;  // until it goes on
    };
    // With frames of 0.4, half a second is over at 0.8, the second frame. The float 0.1f is
    // slightly more than the double 0.1, yet one frame of 0.1 must be enough. The condition
    // becomes true before the fourth step; looked at every 0.3 seconds it is still false at 0.3
    // and is seen at 0.6, the sixth frame.
    const Case cases[] = {
        {"next frame", [&] { return NextFrame{}; }, 0, 1},
        {"no time at all is the next frame", [&] { return Seconds{0}; }, 0, 1},
        {"seconds", [&] { return Seconds{0.5f}; }, 0.1, 5},
        {"a float tenth is a tenth", [&] { return Seconds{0.1f}; }, 0.1, 1},
        {"seconds end with the frame that completes them", [&] { return Seconds{0.5f}; }, 0.4, 2},
        {"real seconds", [&] { return RealSeconds{0.3f}; }, 0.1, 3},
        {"end of frame", [&] { return EndOfFrame{}; }, 0, 1},
        {"fixed step", [&] { return FixedStep{}; }, 0.05, 2},
        {"a condition", [&] { return Until{[&] { return ready; }}; }, 0.1, 4},
        {"a condition that is looked at now and then", [&] { return Until{[&] { return ready; }, 0.3f}; }, 0.1, 6},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        ready = false;
        const RoutineHandle handle = start(host, host->wait(one.wait()));
        EXPECT_EQ(host->take(), "begin ");
        int frames = 0;
        // The bound of 20 turns a routine that never goes on into a failed count instead of an
        // endless loop.
        while (handle.running() && frames < 20) {
            ready = frames >= 3;
            world.step(one.frame);
            ++frames;
        }
        EXPECT_EQ(frames, one.frames);
        EXPECT_EQ(host->take(), "end ");
    }
}

TEST_F(Routines, FollowTheTimeScaleUnlessTheyWaitForRealTime) {
    TimeScaleControl::setScale(0, 4);
    // The factors multiply: 4 * 0.5 = 2, so half a real second is one second of game time.
    TimeScaleControl::setScale(TimeScaleControl::global, 0.5f);
    const auto game = start(host, host->wait(Seconds{1}));
    world.run(0.5);
    EXPECT_FALSE(game.running());
    EXPECT_DOUBLE_EQ(now(), 1);
    // A single factor of 0 halts game time whatever the others are. Real time goes on, and 0.5 + 1
    // gives the 1.5 below.
    TimeScaleControl::setScale(1, 0);
    const auto halted = start(host, host->wait(Seconds{0.1})), real = start(host, host->wait(RealSeconds{1}));
    world.run(1);
    EXPECT_TRUE(halted.running());
    EXPECT_FALSE(real.running());
    EXPECT_DOUBLE_EQ(realNow(), 1.5);
}

TEST_F(Routines, AnErrorEndsTheInnerOneOnly) {
    support::LogLines log;
    start(host, host->outer());
    world.step();
    EXPECT_EQ(host->take(), "inner outer ");
    EXPECT_EQ(log.count("broken"), 1);
    const auto failing = start(host, host->wait(Until{[]() -> bool { throw Error("no test"); }}));
    world.step();
    EXPECT_FALSE(failing.running());
    EXPECT_EQ(log.count("no test"), 1);
}

TEST_F(Routines, WaitForRequests) {
    world.http->on("http://a", 404, "gone");
    world.http->hold(true);
    start(host, [&]() -> Routine {
        const HttpRequest request(HttpCall::get("http://a"));
        co_await request;
        host->say(*request.body());
    });
    world.step();
    EXPECT_EQ(host->take(), "");
    world.http->hold(false);
    // Letting the answer through resumes nothing by itself; the routine goes on with the next
    // step.
    EXPECT_EQ(host->take(), "");
    world.step();
    EXPECT_EQ(host->take(), "gone ");
}

TEST_F(Routines, EndWithTheirHostAndReleaseWhatTheyHold) {
    const auto lock = std::make_shared<int>();
    const Ref<Node> parent = Node::make("parent");
    host->node()->setParent(parent);
    auto hold = [&] {
        // The outer and the inner routine each hold a copy of lock, so its use count shows whether
        // both have been released.
        return start(host, [lock]() -> Routine { co_await [lock]() -> Routine { co_await Seconds{100}; }(); });
    };
    struct Case {
        const char* name;
        std::function<void()> act;
        bool lives = false;
    };
    // Disabling the host leaves its routines running, while hiding a parent ends them even if it
    // is shown again at once. The host stays disabled through the later cases and can still start
    // routines. The destroying case must come last, as it takes the host away.
    const Case cases[] = {
        {"disabled", [&] { host->setEnabled(false); }, true},
        {"hidden", [&] { parent->setActive(false), parent->setActive(true); }},
        {"stopped", [&] { stopAll(host); }},
        {"destroyed", [&] { destroy(parent); }},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        RoutineHandle handle = hold();
        EXPECT_GT(lock.use_count(), 1);
        one.act();
        EXPECT_EQ(handle.running(), one.lives);
        handle.stop();
        EXPECT_EQ(lock.use_count(), 1);
    }
    support::LogLines log;
    EXPECT_FALSE(hold().running());
    EXPECT_EQ(log.count("can't start"), 1);
}

TEST_F(Routines, OneThatStopsAllRunsOnToItsNextWait) {
    start(host, [&]() -> Routine {
        co_await NextFrame{};
        // This ends the calling routine too, but it still runs up to its next co_await. The
        // routine started after it isn't covered by the stop, so it says begin at once and end one
        // step later.
        stopAll(host);
        host->say("still");
        start(host, host->wait(NextFrame{}));
        co_await NextFrame{};
        host->say("never");
    });
    const auto other = start(host, host->wait(Seconds{0}));
    host->take();
    world.step();
    EXPECT_FALSE(other.running());
    world.step();
    EXPECT_EQ(host->take(), "still begin end ");
}

TEST_F(Routines, StoppedOnesNeverGoOnHoweverTheyWereWaiting) {
    const auto stop_all = [&]() -> Routine {
        co_await NextFrame{};
        stopAll(host);
        host->say("inner");
    };
    start(host, [&]() -> Routine {
        // The inner routine runs to its end after the stop, and that must not wake this one.
        co_await stop_all();
        host->say("never");
    });
    world.step();
    EXPECT_EQ(host->take(), "inner ");
    const std::string held = "held";
    start(host, [&, held]() -> Routine {
        co_await Until{[&] {
            // The condition stops the routine whose closure holds the string it reads next, so
            // that memory has to last until the condition returns. Its true must not resume the
            // routine either.
            stopAll(host);
            host->say(held);
            return true;
        }};
        host->say("never");
    });
    world.run(0.3);
    EXPECT_EQ(host->take(), "held ");
}

struct LastWords : Component {
    // Static, because the component is gone by the time the test looks at the handle.
    static inline RoutineHandle begun;
    void onDestroyed() override {
        begun = start(this, []() -> Routine { co_await NextFrame{}; });
    }
};

TEST_F(Routines, EndWithTheirHostAlsoWhenItsLastCallbackStartsThem) {
    destroy(host->node()->add<LastWords>());
    EXPECT_FALSE(std::exchange(LastWords::begun, {}).running());
}

TEST_F(Routines, NeverReenterADestroyedComponent) {
    const Ref<Host> screen = Node::make("screen")->add<Host>();
    const auto handle = start(root(), screen->wait(NextFrame{}));
    const auto inner = start(root(), [&]() -> Routine {
        // The wait is a coroutine of the destroyed screen, so it is dropped without saying end.
        // The routine around it belongs to the root and goes on as if the wait were over.
        co_await screen->wait(Until{[&] { return screen->enabled(); }});
        host->say("on");
    });
    destroy(screen->node());
    world.step();
    EXPECT_FALSE(handle.running());
    EXPECT_FALSE(inner.running());
    EXPECT_EQ(host->take(), "on ");
}

TEST_F(Routines, RunInTheOrderOfTheirStartBeforeDelayedCalls) {
    Probe::also = nullptr;
    after(host, 0, "ring");
    for (const char* name : {"1", "2"}) {
        start(host, [&, name]() -> Routine {
            const auto begun = start(host, host->wait(EndOfFrame{}));
            co_await begun;
            host->say(name);
        });
    }
    host->take();
    // The delayed call comes before the routines that wait for the end of the frame. Those waiting
    // for their handles go on one step later, in the order they were started.
    world.step();
    EXPECT_EQ(host->take(), "ring end end ");
    world.step();
    EXPECT_EQ(host->take(), "1 2 ");
}

TEST_F(DelayedCalls, ComeByTimeAndCanBeTakenBack) {
    support::LogLines log;
    after(host, 0.2, "tock");
    after(host, 0.1, "ring");
    after(host, 0.3, "ring");
    after(host, 0.1, "unknown");
    EXPECT_EQ(log.count("unknown"), 1);
    host->node()->setActive(false);  // they reach hidden nodes as well
    EXPECT_TRUE(pending(host, "tock"));
    // The calls come by their time, not in the order they were made: ring at 0.1, then tock at
    // 0.2. The ring due at 0.3 is left and is taken back below.
    world.step(0.2);
    EXPECT_EQ(host->take(), "ring tock ");
    EXPECT_FALSE(pending(host, "tock"));
    cancel(host, "ring");
    world.step(0.2);
    EXPECT_EQ(host->take(), "");
    after(host, 0, "ring");
    // A call is still due when its host goes, and the step must pass over it.
    destroy(host);
    world.step();
}

}  // namespace
}  // namespace tarnhold::engine
