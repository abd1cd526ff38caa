#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <vector>

#include "core/base/Ptr.h"

namespace tarnhold {

// Slow work, done on a worker thread and completed on the main thread.
class AsyncJob {
public:
    virtual ~AsyncJob() = default;
    virtual void DoAsync() = 0;       // worker thread
    virtual void OnComplete() {}      // main thread, at a later frame, also when DoAsync threw
    virtual bool IsDone() const = 0;  // any thread, as IsSuccess
    virtual bool IsSuccess() const = 0;
};

// Two groups of worker threads: 0 for work in general, 1 with a single thread, whose jobs therefore run
// one after another. Jobs are queued on the main thread.
class AsyncJobManager {
public:
    // Once at start-up, with the number of threads of group 0.
    static void InitSingleton(int main_async_job_thread_count);
    // Returns none once the process is ending: a long job may stop its work then.
    static Ptr<AsyncJobManager> instance();

    static void DoAsyncJob(Shared<AsyncJob> job) { DoAsyncJob(0, std::move(job)); }
    static void DoAsyncJob2(Shared<AsyncJob> job) { DoAsyncJob(1, std::move(job)); }
    static void DoAsyncJob(int type, Shared<AsyncJob> job);

    // Runs the action on the main thread at its next frame. From any thread, at any time.
    static void callOnMainThread(std::function<void()> action);

    // The engine's call on every rendered frame: completes finished jobs, then runs the queued actions.
    void update();

    // For who makes frames by hand: blocks until all queued work is done.
    static void waitForJobs();

    // Ends the threads after the jobs that they are in; waiting jobs never run.
    static void Destory();

    ~AsyncJobManager();

private:
    class JobThread;
    class FinishedJobs;
    struct JobThreadGroup {
        std::vector<std::unique_ptr<JobThread>> threads;
        std::size_t round_index = 0;
    };

    explicit AsyncJobManager(int main_async_job_thread_count);

    std::unique_ptr<FinishedJobs> _finished;
    JobThreadGroup _groups[2];
    std::size_t _uncompleted = 0;
};

// A job made of two callbacks. The work says itself whether it succeeded.
class AsyncJob_Bare : public AsyncJob {
public:
    using Callback = std::function<void(AsyncJob_Bare&)>;

    // On group 0 and group 1.
    static Shared<AsyncJob_Bare> StartJob(Callback do_async, Callback on_complete = {});
    static Shared<AsyncJob_Bare> StartJob2(Callback do_async, Callback on_complete = {});

    AsyncJob_Bare(Callback do_async, Callback on_complete);

    void DoAsync() override;
    void OnComplete() override;
    bool IsDone() const override { return is_completed; }
    bool IsSuccess() const override { return is_success; }

    std::atomic<bool> is_completed = false;
    std::atomic<bool> is_success = false;

private:
    Callback _do_async;
    Callback _on_complete;
};

}  // namespace tarnhold
