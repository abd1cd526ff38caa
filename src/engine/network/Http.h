#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/base/Error.h"

namespace tarnhold::engine {

using HttpFields = std::vector<std::pair<std::string, std::string>>;

// One value of an address or form, escaped; a blank becomes %20.
std::string escape(std::string_view value);

// What is asked of a server. The factories cover what the system sends; any member may be set after.
struct HttpCall {
    std::string method = "GET";
    std::string address;
    HttpFields headers;
    std::string body;
    double time_limit = 0;                   // seconds until the answer begins; 0: none
    double whole_limit = 0;                  // seconds until it has come whole; 0: none
    std::int64_t largest_answer = 16 << 20;  // bytes kept in memory; more is an error
    bool use_proxy = true;                   // the system's, when it has one
    bool keep_alive = true;                  // may the connection serve a later call

    static HttpCall get(std::string address, HttpFields headers = {});
    static HttpCall head(std::string address);
    static HttpCall post(std::string address, std::string body, std::string content_type = "application/octet-stream");
    // URL-encoded fields
    static HttpCall postForm(std::string address, const HttpFields& fields);
};

struct HttpAnswer {
    int status = 0;
    std::int64_t length = -1;  // of the body, as the server announces it; -1: unknown
    std::string body;
};

// No whole answer came: connection, protocol, time-out.
struct WebError : Error {
    using Error::Error;
};

// Takes a piece of the body; status and length of the answer are known by then. Throwing ends the call.
using HttpChunk = std::function<void(const HttpAnswer& answer, std::string_view bytes)>;

// Blocks, for worker threads. Hands on every answer, whatever its status; throws WebError when none
// came whole. With take the body goes there instead of into the answer. 100 s unless the call says
// otherwise.
HttpAnswer httpFetch(const HttpCall& call, const HttpChunk& take = {});

// For all calls that begin after the change.
struct HttpSettings {
    double connect_limit = 10;         // seconds until the connection stands
    double silence_limit = 30;         // seconds without a byte in either direction
    std::string trusted_certificates;  // a PEM file instead of the system's list
};
HttpSettings httpSettings();
void setHttpSettings(HttpSettings settings);

}  // namespace tarnhold::engine
