/*
 * Shows a call to frame code without exposing it to the thread that carries it. State starts the
 * work, from local files or through the chosen transport, and is handed to watchArrivals(). Its
 * takeOver() copies progress or moves the result out of the shared work under the lock; the
 * getters read this private copy and need no lock.
 */
#include "engine/network/HttpRequest.h"

#include "engine/loop/Arrivals.h"
#include "engine/network/HttpTransport.h"
#include "engine/storage/Package.h"

namespace tarnhold::engine {
namespace {

// Files of the device answer like a server that is always there.
std::shared_ptr<HttpWork> readLocally(const std::string& address) {
    auto work = std::make_shared<HttpWork>();
    if (auto bytes = readPackageFile(address)) {
        work->answer = {200, static_cast<std::int64_t>(bytes->size()), std::move(*bytes)};
    } else {
        work->network_error = "no such file";
    }
    // Set without the lock, because no other thread knows this work yet.
    work->done = true;
    return work;
}

}  // namespace

// What the request shows; it changes in takeOver() only.
struct HttpRequest::State : Arriving {
    // The address is copied before the call is moved away, and is declared before work, which is
    // chosen by it.
    explicit State(HttpCall call) : address(call.address) {
        const bool local = !localPath(address).empty();
        work = local ? readLocally(address) : httpTransport()->begin(std::move(call));
    }
    // Tells the carrying thread to give the transfer up; the work itself lives as long as either
    // side holds it.
    ~State() override { work->dropped = true; }

    bool takeOver() override {
        std::lock_guard guard(work->lock);
        progress = work->done ? 1 : work->progress;
        if (!work->done) return false;
        done = true;
        answer = std::move(work->answer);
        network_error = !work->network_error.empty();
        // A 404 gives "HTTP error 404" and keeps its body, while a network error leaves the status
        // at 0.
        if (network_error)
            error = std::move(work->network_error);
        else if (answer.status >= 400)
            error = "HTTP error " + std::to_string(answer.status);
        return true;
    }

    const std::string address;
    std::shared_ptr<HttpWork> work;
    bool done = false;
    bool network_error = false;
    float progress = 0;
    HttpAnswer answer;
    std::string error;
};

HttpRequest::HttpRequest(HttpCall call) : _state(std::make_shared<State>(std::move(call))) {
    watchArrivals(_state);
}
HttpRequest::~HttpRequest() = default;
HttpRequest::HttpRequest(HttpRequest&&) noexcept = default;
HttpRequest& HttpRequest::operator=(HttpRequest&&) noexcept = default;

const HttpRequest::State& HttpRequest::state() const {
    if (!_state) throw NoObject("no request");
    return *_state;
}

bool HttpRequest::done() const {
    return state().done;
}
float HttpRequest::progress() const {
    return state().progress;
}
int HttpRequest::status() const {
    return state().answer.status;
}
bool HttpRequest::httpError() const {
    return status() >= 400;
}
bool HttpRequest::networkError() const {
    return state().network_error;
}
const std::string& HttpRequest::error() const {
    return state().error;
}
const std::string* HttpRequest::body() const {
    const State& s = state();
    // A 200 without content gives a pointer to an empty string, not null.
    return s.done && !s.network_error && s.answer.status != 204 ? &s.answer.body : nullptr;
}
const std::string& HttpRequest::address() const {
    return state().address;
}

}  // namespace tarnhold::engine
