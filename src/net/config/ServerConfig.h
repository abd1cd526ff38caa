#pragma once

#include <string>
#include <string_view>

#include "core/codec/JsonObject.h"

namespace tarnhold {

// A game server that the player may choose.
struct ServerConfig {
    static Shared<ServerConfig> createFromJson(const JsonObject& json);
    // One without an id, which has no status file.
    static Shared<ServerConfig> createTest(std::string_view name, std::string_view url);

    // in the player's language, else in English
    std::string getServerName() const;
    std::string getServerUrl(int index) const { return address_list.getString(index); }

    std::string server_id;
    bool sync_debug = true;
    bool can_buy_ruby = true;
    bool skip_tutorial = true;
    bool can_withdraw = true;
    JsonObject server_name;  // by language
    JsonArray address_list;

    // the chosen one
    static inline Shared<ServerConfig> current;
};

}  // namespace tarnhold
