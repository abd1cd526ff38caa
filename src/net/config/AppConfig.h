#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/JsonObject.h"
#include "net/config/CDNConfig.h"
#include "net/config/ServerConfig.h"

namespace tarnhold {

// The client configuration of the content delivery: updates, game servers, and switches for features.
class AppConfig {
public:
    static void InitConfig();
    static void LoadConfig(std::function<void(bool success)> callback);
    // The same through the download manager, which stands above and puts itself here at start-up. Fails without it.
    static void LoadWWWConfig(std::function<void(bool success)> callback);
    static inline CDNConfig::Fetch download_manager;
    static void ParseConfig(std::string_view text);
    // These two fill ServerStatus::current.
    static void LoadServerStatus(const std::string& server_id, std::function<void(bool success)> callback);
    static void ParseServerStatus(std::string_view text);

    static inline bool need_update = false;
    static inline bool suggest_update = false;
    // where to update, when one of the two is set
    static inline std::string market_url;
    static inline std::string direct_update_url;
    static inline std::vector<Shared<ServerConfig>> server_list;
    static inline bool review_mode = false;  // the store's reviewers look at this build
    static inline JsonObject custom_config = nullptr;

    // Parts of the custom configuration; none without them.
    static JsonObject getFeatureConfig();
    static JsonObject getUpdateConfig();
    static bool hasFeature(const std::string& name);
    static bool feature_push_test_mode();  // also when nobody says so
    static bool isUpdated(const std::string& key);
    static std::string getIOSUpdateGuideURL();
    static std::string getIOSUpdateGuideURL_Fallback();

    // a GameConst::KMServiceArea
    static int getKMServiceArea();
};

}  // namespace tarnhold
