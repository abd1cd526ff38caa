/*
 * Checks how jobs move between the main thread and the worker. A job's work runs in the
 * background, while its completion and the actions given to callOnMainThread wait until update()
 * is called, which these tests do by hand in place of a frame loop. Results are gathered in noted,
 * which the main thread alone touches, so it needs no lock.
 */
#include "core/services/AsyncJobManager.h"

#include <gtest/gtest.h>

#include <mutex>
#include <thread>

#include "core/base/Error.h"
#include "core/base/Log.h"

namespace tarnhold {
namespace {

struct AsyncJobManagerTest : testing::Test {
    AsyncJobManagerTest() {
        setLogSink([](LogLevel, std::string_view) {});
        AsyncJobManager::InitSingleton(1);
    }
    ~AsyncJobManagerTest() override {
        AsyncJobManager::Destory();
        // The sink is global and would otherwise stay silent for the tests that follow.
        setLogSink({});
    }
    // Frames go by until the main thread has noted this many things.
    void runUntilNoted(std::size_t count) {
        // Gives up after 5000 rounds of at least a millisecond each, so a completion that never
        // comes fails the test instead of hanging it.
        for (int frame = 0; frame < 5000 && noted.size() < count; ++frame) {
            AsyncJobManager::instance()->update();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    std::vector<std::string> noted;
};

TEST_F(AsyncJobManagerTest, JobsOfAThreadRunAndCompleteInOrder) {
    const auto main_thread = std::this_thread::get_id();
    // A plain int will do because the jobs run one after another. Had job 5 run before job 4, next
    // would not equal its number, is_success would be false and its note would be missing.
    int next = 0;
    for (int i = 0; i < 100; ++i)
        AsyncJob_Bare::StartJob2([&next, i](AsyncJob_Bare& job) { job.is_success = next++ == i; },
                                 [&, i](AsyncJob_Bare& job) {
                                     if (job.IsDone() && job.IsSuccess() && std::this_thread::get_id() == main_thread)
                                         noted.push_back(std::to_string(i));
                                 });
    runUntilNoted(100);
    ASSERT_EQ(noted.size(), 100u);
    for (int i = 0; i < 100; ++i) EXPECT_EQ(noted[i], std::to_string(i));
}

TEST_F(AsyncJobManagerTest, AFailureEndsOnlyItsOwnStep) {
    const auto fail = [](AsyncJob_Bare&) { throw Error("broken"); };
    AsyncJob_Bare::StartJob(fail, [&](AsyncJob_Bare& job) {
        // The completion is called even though the work threw; IsDone() is what tells the two
        // cases apart.
        noted.push_back(job.IsDone() ? "done" : "not done");
        throw Error("broken too");
    });
    AsyncJob_Bare::StartJob([](AsyncJob_Bare&) {}, [&](AsyncJob_Bare&) { noted.push_back("second"); });
    runUntilNoted(2);
    EXPECT_EQ(noted, (std::vector<std::string>{"not done", "second"}));
}

TEST_F(AsyncJobManagerTest, ActionsRunOnTheMainThreadOneFrameLater) {
    // The thread is joined before the first update, so both actions are already queued. The first
    // one's error must not cost the second its turn, and what an action queues during an update
    // waits for the next.
    std::thread([&] {
        AsyncJobManager::callOnMainThread([] { throw Error("broken"); });
        AsyncJobManager::callOnMainThread([&] {
            noted.push_back("first");
            AsyncJobManager::callOnMainThread([&] { noted.push_back("second"); });
        });
    }).join();
    AsyncJobManager::instance()->update();
    EXPECT_EQ(noted, std::vector<std::string>{"first"});
    AsyncJobManager::instance()->update();
    EXPECT_EQ(noted.size(), 2u);
}

TEST_F(AsyncJobManagerTest, RefusesUnknownGroupsAndEndsWithJobsWaiting) {
    // Runs until the singleton is gone. If Destory waited for the worker while instance() still
    // returned the manager, this test would hang.
    struct Endless : AsyncJob {
        void DoAsync() override {
            while (AsyncJobManager::instance()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        bool IsDone() const override { return false; }
        bool IsSuccess() const override { return false; }
    };
    for (int group : {-1, 2}) EXPECT_THROW(AsyncJobManager::DoAsyncJob(group, makeShared<Endless>()), ArgumentError);
    AsyncJobManager::DoAsyncJob(makeShared<Endless>());
    // Queued behind the endless job, this one is dropped at the end without its work being run.
    AsyncJob_Bare::StartJob([&](AsyncJob_Bare&) { noted.push_back("never"); });
    // The fixture's destructor calls Destory once more, so a second call has to be harmless.
    AsyncJobManager::Destory();
    EXPECT_THROW(AsyncJobManager::DoAsyncJob(makeShared<Endless>()), NoObject);
    EXPECT_TRUE(noted.empty());
}

}  // namespace
}  // namespace tarnhold
