#pragma once

#include <functional>
#include <memory>
#include <thread>

namespace asio {
class io_context;
}

namespace tarnhold::server {

// A thread that takes one step after the other: one serves all roles, another writes what they keep.
class ServerThread {
public:
    ServerThread();
    ~ServerThread();

    asio::io_context& context() { return *_context; }
    // Runs the step there and waits for its end; what it throws comes back here.
    void run(const std::function<void()>& step);
    // The same without waiting.
    void post(std::function<void()> step);

private:
    std::unique_ptr<asio::io_context> _context;
    std::thread _thread;
};

}  // namespace tarnhold::server
