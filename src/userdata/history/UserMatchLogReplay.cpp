/*
 * Keeps a recording as bytes, as a decoded match log or as both, and decodes the bytes when
 * match_log() is first asked.
 */
#include "userdata/history/UserMatchLogReplay.h"

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "match/sim/log/MatchLog.h"

namespace tarnhold {

Shared<UserMatchLogReplay> UserMatchLogReplay::Create(int user_id, std::int64_t match_id, Shared<MatchLog> match_log) {
    auto replay = makeShared<UserMatchLogReplay>();
    replay->user_id = user_id;
    replay->match_id = match_id;
    replay->_match_log = std::move(match_log);
    // The log is given, so match_log() must not try the empty replay_data, even when the log is
    // null.
    replay->_try_parse = false;
    return replay;
}

const Shared<MatchLog>& UserMatchLogReplay::match_log() {
    if (!_match_log && _try_parse) ParseData();
    return _match_log;
}

void UserMatchLogReplay::ParseData() {
    // Cleared before decoding, so that bytes which fail are not tried again at each call of
    // match_log().
    _try_parse = false;
    _match_log = nullptr;
    guarded("replay", [&] {
        MsgPackReader reader(replay_data.data);
        _match_log = MatchLog::Create(reader);
    });
}

}  // namespace tarnhold
