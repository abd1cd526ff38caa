#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>

#include "engine/network/Http.h"

namespace tarnhold::engine {

// A call under way, shared by the thread that carries it and the request that shows it.
struct HttpWork {
    std::atomic<bool> dropped = false;  // nobody waits for it any more

    std::mutex lock;  // guards what follows
    bool done = false;
    float progress = 0;
    HttpAnswer answer;
    std::string network_error;
};

// What carries HTTP calls: the network, or the script of a test.
class HttpTransport {
public:
    virtual ~HttpTransport() = default;
    virtual std::shared_ptr<HttpWork> begin(HttpCall call) = 0;
    virtual HttpAnswer fetch(const HttpCall& call, const HttpChunk& take) = 0;
};

std::shared_ptr<HttpTransport> httpTransport();
// none: the network again
void setHttpTransport(std::shared_ptr<HttpTransport> transport);

// While set, blocking calls end with a WebError: their threads are to stop.
void stopHttpFetches(bool stop);

}  // namespace tarnhold::engine
