#pragma once

#include <memory>
#include <string>

#include "engine/network/Http.h"

namespace tarnhold::engine {

// An HTTP call that runs beside the frames. What it shows changes only between two frames' callbacks.
// Opens http, https, file:// and package addresses. Dropping the request ends the transfer.
//
//     HttpRequest request(HttpCall::get(address));
//     co_await request;
//     if (request.error().empty()) use(*request.body());
class HttpRequest {
public:
    HttpRequest() = default;
    explicit HttpRequest(HttpCall call);
    ~HttpRequest();
    HttpRequest(HttpRequest&&) noexcept;
    HttpRequest& operator=(HttpRequest&&) noexcept;

    explicit operator bool() const { return _state != nullptr; }
    bool done() const;
    float progress() const;            // 0 to 1, and 1 when done
    int status() const;                // 0 without an answer
    bool httpError() const;            // status 400 and above; the body stays readable
    bool networkError() const;         // nothing usable came
    const std::string& error() const;  // empty: success
    const std::string* body() const;   // null after a network error, a 204 and until done
    const std::string& address() const;

    struct State;

private:
    const State& state() const;

    std::shared_ptr<State> _state;
};

}  // namespace tarnhold::engine
