#pragma once

#include <cstdint>

#include "core/base/Fields.h"
#include "refdata/store/BinaryData.h"

namespace tarnhold {

class MatchLog;

// The recording of a match, as the server keeps it for one of its players.
struct UserMatchLogReplay {
    int user_id = 0;
    std::int64_t match_id = 0;
    BinaryData replay_data;
    FIELDS(UserMatchLogReplay, user_id, match_id, replay_data)

    // Of a match that was recorded on this device.
    static Shared<UserMatchLogReplay> Create(int user_id, std::int64_t match_id, Shared<MatchLog> match_log);

    // Decoded at the first use; none for bytes that are no match log.
    const Shared<MatchLog>& match_log();
    void ParseData();

private:
    Shared<MatchLog> _match_log;
    bool _try_parse = true;
};

}  // namespace tarnhold
