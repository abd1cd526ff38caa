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
Settings& settings() {
    static Settings instance;
    return instance;
}

// A name inside a part's header: quotes and line ends would leave it.
std::string quoted(std::string_view name) {
    std::string out = "\"";
    for (const char c : name) {
        if (c == '"' || c == '\r' || c == '\n')
            out += percentEncoded({&c, 1}, {});
        else
            out += c;
    }
    return out += '"';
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

HttpCall HttpCall::postForm(std::string address, const HttpFields& fields) {
    std::string body;
    for (const auto& [name, value] : fields)
        (((body += body.empty() ? "" : "&") += escape(name)) += '=') += escape(value);
    return post(std::move(address), std::move(body), "application/x-www-form-urlencoded");
}

HttpCall HttpCall::postFile(std::string address, std::string_view field, std::string_view file_name,
                            std::string_view content_type, std::string_view content) {
    std::string border = "tarnhold-part";
    while (content.find(border) != content.npos) border += std::to_string(border.size());
    std::string body = "--" + border + "\r\nContent-Disposition: form-data; name=" + quoted(field) +
                       "; filename=" + quoted(file_name) + "\r\nContent-Type: " + std::string(content_type) +
                       "\r\n\r\n";
    ((body += content) += "\r\n--") += border + "--\r\n";
    return post(std::move(address), std::move(body), "multipart/form-data; boundary=" + border);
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
