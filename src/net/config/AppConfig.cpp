/*
 * Keeps the downloaded client configuration in static members and answers questions about it.
 * LoadConfig and LoadWWWConfig fetch the same file by different ways through CDNConfig::load,
 * which hands the text to ParseConfig. The getters then read from the custom_config stored there,
 * so before a load, or without a custom part, they give their defaults. The server status has its
 * own file and ends up in ServerStatus::current.
 */
#include "net/config/AppConfig.h"

#include "core/base/Log.h"
#include "core/constants/GameConst.h"
#include "engine/device/Device.h"
#include "net/config/NetSettings.h"
#include "net/config/ServerStatus.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

// The default serves both for a missing object and for a missing name, so callers can pass the
// result of branch() unchecked.
bool flag(const JsonObject& switches, const std::string& name, bool otherwise) {
    return switches && switches.contains(name) ? switches.getBool(name) : otherwise;
}

JsonObject branch(const char* name) {
    return AppConfig::custom_config ? AppConfig::custom_config.getJsonObject(name) : nullptr;
}

}  // namespace

// Returns to the state before a load. The bases that CDNConfig took from an earlier configuration
// and the download manager stay as they are.
void AppConfig::InitConfig() {
    need_update = suggest_update = review_mode = false;
    market_url.clear();
    direct_update_url.clear();
    custom_config = nullptr;
    server_list.clear();
}

void AppConfig::LoadConfig(std::function<void(bool success)> callback) {
    CDNConfig::load(CDNConfig::makeURL_AppConfig, ParseConfig, std::move(callback));
}

void AppConfig::LoadWWWConfig(std::function<void(bool success)> callback) {
    if (!download_manager) {
        logError("the client configuration can't be loaded: there is no download manager");
        // The callback runs here, before the function returns, and not later as after a download.
        return callback(false);
    }
    CDNConfig::load(CDNConfig::makeURL_AppConfig, ParseConfig, std::move(callback), download_manager);
}

void AppConfig::ParseConfig(std::string_view text) {
    const JsonObject json(text);
    need_update = json.getBool("need_update");
    suggest_update = flag(json, "suggest_update", false);
    // Without an update the two addresses keep their earlier values, so they mean something only
    // while one of the flags is set.
    if (need_update || suggest_update) {
        market_url = json.getString("market_url");
        direct_update_url = json.getString("direct_update_url");
    }
    review_mode = flag(json, "review_mode", false);
    custom_config = flag(json, "has_custom_config", false) ? json.getJsonObject("custom_config") : nullptr;
    // Other bases count from the next address on; the file being parsed has already come from the
    // old ones.
    if (custom_config) CDNConfig::parseCDNList(custom_config);

    // Collected aside first: if an entry throws, server_list keeps its former servers, though the
    // members set above are already new.
    std::vector<Shared<ServerConfig>> servers;
    const JsonArray list = json.getJsonArray("server_list");
    for (int i = 0; i < list.size(); ++i) servers.push_back(ServerConfig::createFromJson(list.getJsonObject(i)));
    server_list = std::move(servers);
}

void AppConfig::LoadServerStatus(const std::string& server_id, std::function<void(bool success)> callback) {
    // Captures a copy of server_id, because the address for the second base is built only after
    // the first download has failed, when the caller's string may be gone.
    CDNConfig::load([=](bool primary) { return CDNConfig::makeURL_ServerStatus(primary, server_id); },
                    ParseServerStatus, std::move(callback));
}
void AppConfig::ParseServerStatus(std::string_view text) {
    ServerStatus::current = ServerStatus::parse(text);
}

JsonObject AppConfig::getFeatureConfig() {
    return branch("feature");
}
JsonObject AppConfig::getUpdateConfig() {
    return branch("update");
}
bool AppConfig::hasFeature(const std::string& name) {
    return flag(getFeatureConfig(), name, false);
}
bool AppConfig::feature_push_test_mode() {
    // On by default, unlike hasFeature: only a configuration that names the switch can turn it
    // off.
    return flag(getFeatureConfig(), "push_test_mode", true);
}
bool AppConfig::isUpdated(const std::string& key) {
    // A key counts only along with suggest_update; need_update alone doesn't make it true.
    return suggest_update && flag(getUpdateConfig(), key, false);
}

std::string AppConfig::getIOSUpdateGuideURL() {
    const JsonObject guides = branch("ios_update_guide");
    const std::string language(StringManager::cur_language_postfix());
    // The guides are keyed by language postfix; a language without an entry gets the address from
    // the settings.
    return guides && guides.contains(language) ? guides.getString(language) : getIOSUpdateGuideURL_Fallback();
}
std::string AppConfig::getIOSUpdateGuideURL_Fallback() {
    return netSettings().ios_update_guide_url;
}

int AppConfig::getKMServiceArea() {
    const bool overseas = engine::device().package_identifier == netSettings().overseas_package;
    return overseas ? GameConst::KMServiceArea::none_mainland : GameConst::KMServiceArea::mainland;
}

}  // namespace tarnhold
