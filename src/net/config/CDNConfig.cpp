/*
 * Builds the addresses of content files and fetches small ones with a second try. An address is a
 * base, a folder and a file name; the flag primary chooses between two bases, which come from
 * NetSettings until parseCDNList has stored a pair from the client configuration. load takes a
 * function that makes the address for either base, a function that uses the body, and the way to
 * fetch, so the same fallback works for plainGet and for a download manager.
 */
#include "net/config/CDNConfig.h"

#include "core/base/Log.h"
#include "engine/device/Device.h"
#include "net/api/AsyncHttpCall_Native.h"
#include "net/config/NetSettings.h"

namespace tarnhold {
namespace {

std::string file(std::string_view folder, std::string_view name, std::string_view ending = "") {
    return std::string(folder) + "/" + std::string(name) + std::string(ending);
}

}  // namespace

std::string CDNConfig::getBaseURL(bool primary) {
    // Index 0 is the primary base, 1 the fallback; at() throws if a list with fewer entries was
    // put in.
    if (!default_url_bases.empty()) return default_url_bases.at(primary ? 0 : 1);
    return primary ? netSettings().url_global_static : netSettings().url_global_download;
}

std::string CDNConfig::makeURL(bool primary, std::string_view path) {
    return getBaseURL(primary) + "/" + std::string(path);
}
std::string CDNConfig::makeURL_AppConfig(bool primary) {
    const bool overseas = engine::device().package_identifier == netSettings().overseas_package;
    // For the overseas package this gives client_config/vq_aos_0.1.1.json below the base, for
    // others the same with km.
    return makeURL(primary, file("client_config", overseas ? "vq" : "km", "_aos_0.1.1.json"));
}
std::string CDNConfig::makeURL_ServerStatus(bool primary, std::string_view server_id) {
    return makeURL(primary, file("server_status", server_id, ".json"));
}
std::string CDNConfig::makeURL_PingList(bool primary, std::string_view server_id) {
    return makeURL(primary, file("ping_list", server_id, ".json"));
}
std::string CDNConfig::makeURL_Flag(bool primary, std::string_view cc) {
    return makeURL(primary, file("flags", cc, ".png"));
}
std::string CDNConfig::makeURL_Notice(bool primary, std::string_view path) {
    // No ending is added here, nor for the AI data and card previews: the path has to bring its
    // own.
    return makeURL(primary, file("popup_image", path));
}
std::string CDNConfig::makeURL_AIData(bool primary, std::string_view path) {
    return makeURL(primary, file("ai_data", path));
}
std::string CDNConfig::makeURL_Cardpreview(bool primary, std::string_view path) {
    return makeURL(primary, file("card_preview", path));
}

void CDNConfig::parseCDNList(const JsonObject& custom_config) {
    const JsonArray bases = custom_config.getJsonArray("cdn");
    // Both strings are read before the assignment, so an error in either leaves the former bases
    // in place.
    if (bases) guarded("cdn", [&] { default_url_bases = {bases.getString(0), bases.getString(1)}; });
}

void CDNConfig::plainGet(const std::string& url, Fetched fetched) {
    AsyncHttpCall_Native::Start(url, [fetched = std::move(fetched)](const AsyncHttpCall_Native& call) {
        // The body belongs to the call object and is passed as a pointer, so a receiver that needs
        // it later has to copy it.
        fetched(call.IsSuccess() ? &call.ack_data() : nullptr);
    });
}

void CDNConfig::load(const std::function<std::string(bool primary)>& url, std::function<void(std::string_view)> use,
                     std::function<void(bool success)> callback, const Fetch& fetch) {
    // Both lambdas capture by value, since the fetches can end long after load has returned and
    // its reference parameters are gone.
    const auto finish = [=](bool primary, const std::string* body) {
        callback(body && guarded(url(primary), [&] { use(*body); }));
    };
    fetch(url(true), [=](const std::string* body) {
        // Only a missing body leads to the second base. A body that arrives but makes use throw
        // ends the load with false, without another try.
        if (body) return finish(true, body);
        fetch(url(false), std::bind_front(finish, false));
    });
}

}  // namespace tarnhold
