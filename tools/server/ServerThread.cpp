/*
 * Runs an asio loop on a single thread, so that steps handed in from any thread are done there one
 * after the other.
 */
#include "server/ServerThread.h"

#include <asio.hpp>
#include <future>

#include "core/base/Log.h"

namespace tarnhold::server {

ServerThread::ServerThread() : _context(std::make_unique<asio::io_context>()) {
    _thread = std::thread([this] {
        // Keeps the loop from returning while there is nothing to do; stop() ends it all the same.
        const auto work = asio::make_work_guard(*_context);
        // A request that fails in an unforeseen way ends alone.
        while (!guarded("server", [&] { _context->run(); })) {
        }
    });
}

ServerThread::~ServerThread() {
    _context->stop();
    _thread.join();
}

void ServerThread::run(const std::function<void()>& step) {
    std::packaged_task<void()> task(step);
    auto ended = task.get_future();
    // On the thread itself dispatch runs the task at once, so a step may call run() without
    // waiting for itself. The task may be captured by reference because get() doesn't return
    // before it has ended.
    asio::dispatch(*_context, [&] { task(); });
    ended.get();
}

void ServerThread::post(std::function<void()> step) {
    asio::post(*_context, std::move(step));
}

}  // namespace tarnhold::server
