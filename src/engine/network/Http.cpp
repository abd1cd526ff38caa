/*
 * Builds HTTP calls and keeps the settings for the whole process behind one lock. The factories
 * build on each other: postForm() encodes its fields and passes them to post(), which starts from
 * get() as head() does. httpFetch() uses the transport chosen at that moment. Settings go in and
 * out as whole copies, so no reader sees half a change.
 */
#include "engine/network/Http.h"

#include <mutex>

#include "core/text/Hex.h"
#include "engine/network/HttpTransport.h"

namespace tarnhold::engine {
namespace {

struct Settings {
    std::mutex lock;
    HttpSettings now;
};
// Built at its first use, so it is ready even for code that runs before main().
Settings& settings() {
    static Settings instance;
    return instance;
}

}  // namespace

std::string escape(std::string_view value) {
    return percentEncoded(value, "-._~");
}

HttpCall HttpCall::get(std::string address, HttpFields headers) {
    HttpCall call;
    call.address = std::move(address);
    call.headers = std::move(headers);
    return call;
}

HttpCall HttpCall::head(std::string address) {
    HttpCall call = get(std::move(address));
    call.method = "HEAD";
    return call;
}

HttpCall HttpCall::post(std::string address, std::string body, std::string content_type) {
    HttpCall call = get(std::move(address), {{"Content-Type", std::move(content_type)}});
    call.method = "POST";
    call.body = std::move(body);
    return call;
}

// The fields {"a", "1 2"} and {"b", "3"} give "a=1%202&b=3"; no fields give an empty body.
HttpCall HttpCall::postForm(std::string address, const HttpFields& fields) {
    std::string body;
    for (const auto& [name, value] : fields)
        (((body += body.empty() ? "" : "&") += escape(name)) += '=') += escape(value);
    return post(std::move(address), std::move(body), "application/x-www-form-urlencoded");
}

HttpAnswer httpFetch(const HttpCall& call, const HttpChunk& take) {
    return httpTransport()->fetch(call, take);
}

HttpSettings httpSettings() {
    std::lock_guard guard(settings().lock);
    return settings().now;
}
void setHttpSettings(HttpSettings changed) {
    std::lock_guard guard(settings().lock);
    settings().now = std::move(changed);
}

}  // namespace tarnhold::engine
