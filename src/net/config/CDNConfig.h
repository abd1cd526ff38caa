#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/JsonObject.h"

namespace tarnhold {

// Where the files of the content delivery network lie: each at a primary base, and at one to fall back on.
class CDNConfig {
public:
    static std::string makeURL(bool primary, std::string_view path);
    static std::string makeURL_AppConfig(bool primary);
    static std::string makeURL_ServerStatus(bool primary, std::string_view server_id);
    static std::string makeURL_PingList(bool primary, std::string_view server_id);
    static std::string makeURL_Flag(bool primary, std::string_view cc);
    static std::string makeURL_Notice(bool primary, std::string_view path);
    static std::string makeURL_AIData(bool primary, std::string_view path);
    static std::string makeURL_Cardpreview(bool primary, std::string_view path);

    static std::string getBaseURL(bool primary);
    // Other bases than those of the settings, when the client configuration names two.
    static void parseCDNList(const JsonObject& custom_config);
    static inline std::vector<std::string> default_url_bases;

    // A way to get a file. It calls back once: with the body, or with null when none came.
    using Fetched = std::function<void(const std::string* body)>;
    using Fetch = std::function<void(const std::string& url, Fetched fetched)>;
    static void plainGet(const std::string& url, Fetched fetched);

    // Reads one small file: from the primary base, and when that fails once from the other. True once it was
    // fetched and use came to its end without an error.
    static void load(const std::function<std::string(bool primary)>& url, std::function<void(std::string_view)> use,
                     std::function<void(bool success)> callback, const Fetch& fetch = plainGet);

    // the edition of the mainland
    static bool IsKelmoraMainLand() { return false; }
};

}  // namespace tarnhold
