#include "engine/network/IoThread.h"

#include <asio.hpp>
#include <thread>

#include "core/base/Log.h"

namespace tarnhold::engine {
namespace {

class IoThread {
public:
    IoThread() : _thread([this] { run(); }) {}
    ~IoThread() {
        context.stop();
        _thread.join();
    }

    // Never destroyed: sockets may outlive the thread when the process ends.
    asio::io_context& context = *new asio::io_context;

private:
    // A completion that throws ends alone.
    void run() {
        const auto work = asio::make_work_guard(context);
        while (!guarded("network completion", [&] { context.run(); })) {
        }
    }

    std::thread _thread;
};

}  // namespace

asio::io_context& ioThread() {
    static IoThread thread;
    return thread.context;
}

}  // namespace tarnhold::engine
