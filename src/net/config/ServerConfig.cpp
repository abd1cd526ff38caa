/*
 * Game server entries are built here, either from one JSON object or from a bare name and address.
 * The name is stored by language and chosen again at each call, so it follows the language in use.
 */
#include "net/config/ServerConfig.h"

#include "refdata/text/StringManager.h"

namespace tarnhold {

Shared<ServerConfig> ServerConfig::createFromJson(const JsonObject& json) {
    auto server = makeShared<ServerConfig>();
    server->server_id = json.getString("server_id");
    server->server_name = json.getJsonObject("server_name");
    server->address_list = json.getJsonArray("address_list");
    server->sync_debug = json.getBool("sync_debug");
    server->can_buy_ruby = json.getBool("can_buy_ruby");
    server->can_withdraw = json.getBool("can_withdraw");
    server->skip_tutorial = json.getBool("skip_tutorial");
    return server;
}

Shared<ServerConfig> ServerConfig::createTest(std::string_view name, std::string_view url) {
    auto server = makeShared<ServerConfig>();
    // All four languages get the same name, so getServerName finds it in each of them and through
    // its fallback to "en".
    for (const char* language : {"ko", "en", "zhCN", "zhTW"}) server->server_name.put(language, name);
    // With an empty url the address list stays empty.
    if (!url.empty()) server->address_list.add(url);
    return server;
}

std::string ServerConfig::getServerName() const {
    const std::string language(StringManager::cur_language_postfix());
    return server_name.getString(server_name.contains(language) ? language : "en");
}

}  // namespace tarnhold
