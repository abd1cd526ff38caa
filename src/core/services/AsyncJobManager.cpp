/*
 * Runs jobs on worker threads and brings their completion back to the main thread. DoAsyncJob
 * counts a job and queues it on one thread of its group; that thread runs DoAsync and puts the job
 * into the finished list, which update empties on the main thread to call OnComplete. Actions from
 * other threads take a second list that exists without the manager. The job count and the round
 * index have no lock, so queuing, waiting and updating belong to the main thread.
 */
#include "core/services/AsyncJobManager.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

#include "core/base/Error.h"
#include "core/base/Log.h"

namespace tarnhold {
namespace {

// Items handed from any thread to the main thread, a frame's worth at a time.
template <class T>
class HandOver {
public:
    void add(T item) {
        std::lock_guard guard(_lock);
        _items.push_back(std::move(item));
    }
    std::size_t size() {
        std::lock_guard guard(_lock);
        return _items.size();
    }
    // Swaps the whole list out under the lock, so callbacks run without it and may add new items;
    // those wait for the next call.
    std::vector<T> takeAll() {
        std::lock_guard guard(_lock);
        return std::exchange(_items, {});
    }

private:
    std::mutex _lock;
    std::vector<T> _items;
};

// It outlives the manager: sockets may call until the very end.
HandOver<std::function<void()>>& mainThreadActions() {
    // Allocated and never deleted, so no destructor at exit takes it away from a late caller.
    static auto& actions = *new HandOver<std::function<void()>>;
    return actions;
}

// Main thread writes, workers read.
std::atomic<AsyncJobManager*> current = nullptr;

}  // namespace

class AsyncJobManager::FinishedJobs : public HandOver<Shared<AsyncJob>> {};

class AsyncJobManager::JobThread {
public:
    explicit JobThread(FinishedJobs& finished) : _finished(finished), _thread([this] { work(); }) {}
    ~JobThread() {
        stop();
        _thread.join();
    }

    void add(Shared<AsyncJob> job) {
        {
            std::lock_guard guard(_lock);
            _jobs.push_back(std::move(job));
        }
        // Notified after the lock is released, so the woken thread doesn't run straight into it.
        _wake.notify_one();
    }
    void stop() {
        {
            std::lock_guard guard(_lock);
            _stopped = true;
        }
        _wake.notify_one();
    }

private:
    void work() {
        while (Shared<AsyncJob> job = waitForJob()) {
            guarded("background job", [&] { job->DoAsync(); });
            // Handed over even when DoAsync threw; otherwise the count would never be matched and
            // waitForJobs would never return.
            _finished.add(std::move(job));
        }
    }
    // Returns none when the thread shall end.
    Shared<AsyncJob> waitForJob() {
        std::unique_lock guard(_lock);
        _wake.wait(guard, [&] { return _stopped || !_jobs.empty(); });
        // Tested before the queue, so jobs still waiting are dropped at the end.
        if (_stopped) return {};
        Shared<AsyncJob> job = std::move(_jobs.front());
        _jobs.pop_front();
        return job;
    }

    FinishedJobs& _finished;
    std::mutex _lock;
    std::condition_variable _wake;
    std::deque<Shared<AsyncJob>> _jobs;
    bool _stopped = false;
    // Declared last on purpose: members are built in this order, and work() uses the lock, the
    // queue and the flag as soon as the thread starts.
    std::thread _thread;
};

AsyncJobManager::AsyncJobManager(int main_async_job_thread_count) : _finished(std::make_unique<FinishedJobs>()) {
    for (int i = 0; i < main_async_job_thread_count; ++i)
        _groups[0].threads.push_back(std::make_unique<JobThread>(*_finished));
    _groups[1].threads.push_back(std::make_unique<JobThread>(*_finished));
}

AsyncJobManager::~AsyncJobManager() {
    // Tells all threads to stop before the first is joined, so the wait is as long as the longest
    // running job and not the sum. The joins come as _groups is destroyed, while _finished,
    // declared earlier, still takes the last jobs.
    for (JobThreadGroup& group : _groups)
        for (auto& thread : group.threads) thread->stop();
}

void AsyncJobManager::InitSingleton(int main_async_job_thread_count) {
    if (!current) current = new AsyncJobManager(main_async_job_thread_count);
}

Ptr<AsyncJobManager> AsyncJobManager::instance() {
    return current.load();
}

void AsyncJobManager::Destory() {
    // Cleared before the delete, so a job still running sees instance() return none while the
    // destructor waits for it.
    delete current.exchange(nullptr);
}

void AsyncJobManager::DoAsyncJob(int type, Shared<AsyncJob> job) {
    if (type < 0 || type > 1) throw ArgumentError("no job group " + std::to_string(type));
    if (!job) throw NoObject();
    JobThreadGroup& group = instance()->_groups[type];
    if (group.threads.empty()) throw ArgumentError("job group without threads");
    ++instance()->_uncompleted;
    // Steps before use: with three threads the jobs go to 1, 2, 0, 1. A job stays with its thread
    // even if another is idle.
    group.round_index = (group.round_index + 1) % group.threads.size();
    group.threads[group.round_index]->add(std::move(job));
}

void AsyncJobManager::callOnMainThread(std::function<void()> action) {
    mainThreadActions().add(std::move(action));
}

void AsyncJobManager::waitForJobs() {
    const Ptr<AsyncJobManager> jobs = instance();
    // _uncompleted still includes finished jobs that update hasn't taken, so equal numbers mean
    // that no work is left. OnComplete has not run by then; that takes an update.
    while (jobs && jobs->_finished->size() < jobs->_uncompleted)
        std::this_thread::sleep_for(std::chrono::microseconds(100));
}

void AsyncJobManager::update() {
    const std::vector<Shared<AsyncJob>> finished = _finished->takeAll();
    // Lowered before the callbacks, so one that queues a job and waits for it finds a count that
    // fits the emptied list.
    _uncompleted -= finished.size();
    for (const Shared<AsyncJob>& job : finished) guarded("job completion", [&] { job->OnComplete(); });
    // Taken only now, so an action queued by an OnComplete above still runs in this frame.
    for (const auto& action : mainThreadActions().takeAll()) guarded("main thread action", action);
}

AsyncJob_Bare::AsyncJob_Bare(Callback do_async, Callback on_complete)
    : _do_async(std::move(do_async)), _on_complete(std::move(on_complete)) {}

Shared<AsyncJob_Bare> AsyncJob_Bare::StartJob(Callback do_async, Callback on_complete) {
    auto job = makeShared<AsyncJob_Bare>(std::move(do_async), std::move(on_complete));
    AsyncJobManager::DoAsyncJob(job);
    return job;
}

Shared<AsyncJob_Bare> AsyncJob_Bare::StartJob2(Callback do_async, Callback on_complete) {
    auto job = makeShared<AsyncJob_Bare>(std::move(do_async), std::move(on_complete));
    AsyncJobManager::DoAsyncJob2(job);
    return job;
}

void AsyncJob_Bare::DoAsync() {
    _do_async(*this);
    // Set last: whoever sees true also sees the result that the work stored before. It stays false
    // when the work throws.
    is_completed = true;
}

void AsyncJob_Bare::OnComplete() {
    if (_on_complete) _on_complete(*this);
}

}  // namespace tarnhold
