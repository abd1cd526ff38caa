#pragma once

namespace asio {
class io_context;
}

namespace tarnhold::engine {

// Served by one thread from the first call to the end of the process.
asio::io_context& ioThread();

}  // namespace tarnhold::engine
