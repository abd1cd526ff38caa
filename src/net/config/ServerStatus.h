#pragma once

#include <string>
#include <string_view>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "core/time/DateTime.h"

namespace tarnhold {

class MsgPackMessage;

// Whether the chosen game server is open, and what to tell the player when it isn't.
struct ServerStatus {
    static constexpr int open = 1;
    // "url" and "msg"
    using Notice = OrderedMap<std::string, std::string>;
    using Notices = OrderedMap<std::string, Notice>;  // by language

    // From a status file.
    static Shared<ServerStatus> parse(std::string_view text);
    static Notices parseMaintenanceMessageContents(std::string_view json_data);
    // From an answer of the game server.
    void setMaintenanceFromMsg(const MsgPackMessage& msg);

    // In the player's language, else in English; empty without either.
    Notice current_maintenance_message_content() const;

    std::string server_id;
    std::string url;
    int status = 0;
    DateTime maintenance_end_time;
    Notices maintenance_message_content_map;

    static inline Shared<ServerStatus> current;
};

}  // namespace tarnhold
