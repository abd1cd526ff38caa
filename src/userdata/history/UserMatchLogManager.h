#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "userdata/history/UserMatchLog4.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

using UserMatchLogs = std::vector<Shared<UserMatchLog4>>;

// What was fetched of one player's history on one server.
class UserMatchLogCache {
public:
    static Shared<UserMatchLogCache> Create(int server_id, int user_id);

    void Save(const UserMatchLogs& logs);
    // It also goes to the row of its match.
    void Save(const Shared<UserMatchLogReplay>& replay);

    int server_id() const { return _server_id; }
    int user_id() const { return _user_id; }
    const UserMatchLogs& log_list() const { return _log_list; }  // the newest first
    DateTime last_log_time() const { return _last_log_time; }
    DateTime last_query_time() const { return _last_query_time; }
    void set_last_query_time(DateTime time) { _last_query_time = time; }
    bool containsReplayData(std::int64_t match_id) const { return _replay_dic.contains(match_id); }
    Shared<UserMatchLogReplay> getReplayData(std::int64_t match_id) const { return _replay_dic.get(match_id); }

private:
    int _server_id = 0;
    int _user_id = 0;
    DateTime _last_query_time;
    DateTime _last_log_time;
    UserMatchLogs _log_list;
    OrderedMap<std::int64_t, Shared<UserMatchLog4>> _log_dic;
    OrderedMap<std::int64_t, Shared<UserMatchLogReplay>> _replay_dic;
};

// Fetches match histories and replays, anybody's, and keeps them while the game runs.
class UserMatchLogManager : public UserDataKeeper {
public:
    struct ReplayStep {
        static constexpr int cached = 0, requested = 1, answered = 2;
    };
    using ReplayCallback = std::function<void(int step, const Shared<UserMatchLogReplay>& replay)>;

    static Ptr<UserMatchLogManager> instance();
    UserMatchLogManager();
    void Reset() override;

    // All that is known of the user's history, also when the server couldn't be asked for more.
    void queryMatchLog(int user_id, std::int64_t match_id, std::function<void(const UserMatchLogs&)> callback);
    // Tells each ReplayStep. An answer that has failed brings no replay.
    void queryReplayData(int user_id, std::int64_t match_id, ReplayCallback callback);
    // A best match of the challenge ranking. One that is known is told at once, and again with the answer.
    void queryMatchLog_Challenge(int user_id, std::int64_t match_id,
                                 std::function<void(const Shared<UserMatchLog4>&)> callback);

    int server_id() const { return _server_id; }
    void SetServerID(int server_id) { _server_id = server_id; }
    Shared<UserMatchLogCache> getCache(int server_id, int user_id);
    void clearCache(int user_id) { cache_data[_server_id].erase(user_id); }

private:
    std::map<int, std::map<int, Shared<UserMatchLogCache>>> cache_data;  // by server and user
    int _server_id = 0;
    OrderedMap<std::int64_t, Shared<UserMatchLog4>> _dic_challenge_best_match;
};

}  // namespace tarnhold
