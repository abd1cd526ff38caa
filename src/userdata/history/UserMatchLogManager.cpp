/*
 * Fetches match histories and replays and keeps them in one cache for each server and user. A
 * query is answered from the cache while the last successful one is recent enough; otherwise the
 * server is asked with the time of the newest known log, and new rows are merged in. Replays are
 * kept by match id and attached to their log. Single challenge matches have a small store of their
 * own.
 */
#include "userdata/history/UserMatchLogManager.h"

#include <algorithm>

#include "net/api/HttpClient.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {
namespace {

constexpr TimeSpan history_length = TimeSpan::fromSeconds(33 * 86400);
constexpr TimeSpan own_history_interval = TimeSpan::fromSeconds(60),
                   other_history_interval = TimeSpan::fromSeconds(600);
constexpr int logs_per_query = 30;
constexpr std::size_t most_best_matches = 50;

}  // namespace

Shared<UserMatchLogCache> UserMatchLogCache::Create(int server_id, int user_id) {
    auto cache = makeShared<UserMatchLogCache>();
    cache->_server_id = server_id;
    cache->_user_id = user_id;
    // Both times start 33 days back. That makes the first query older than either interval, so it
    // goes to the server, and gives it a time to ask from.
    cache->_last_query_time = cache->_last_log_time = DateTime::utcNow() - history_length;
    return cache;
}

void UserMatchLogCache::Save(const UserMatchLogs& logs) {
    // Keeps front() below off an empty list, and leaves the time to ask from as it was.
    if (logs.empty()) return;
    for (const auto& log : logs) {
        // The log kept first wins, since a replay may already be attached to it.
        if (_log_dic.contains(log->match_id)) continue;
        _log_dic.add(log->match_id, log);
        _log_list.push_back(log);
    }
    std::ranges::stable_sort(_log_list, UserMatchLog4::compare_log_time);
    // The list is sorted with the latest first, so the front gives the time for the next query.
    _last_log_time = _log_list.front()->event_time;
}

void UserMatchLogCache::Save(const Shared<UserMatchLogReplay>& replay) {
    if (containsReplayData(replay->match_id)) return;
    _replay_dic.add(replay->match_id, replay);
    if (const auto log = _log_dic.get(replay->match_id)) log->replay_data = replay;
}

Ptr<UserMatchLogManager> UserMatchLogManager::instance() {
    return userData().keeper<UserMatchLogManager>();
}

UserMatchLogManager::UserMatchLogManager() : _server_id(userData().server_id()) {}

void UserMatchLogManager::Reset() {
    SetServerID(userData().server_id());
}

void UserMatchLogManager::queryMatchLog(int user_id, std::int64_t, std::function<void(const UserMatchLogs&)> callback) {
    const auto cache = getCache(_server_id, user_id);
    const DateTime now = DateTime::utcNow();
    const bool is_own = user_id == HttpClient::instance()->client_id();
    const TimeSpan age = now - cache->last_query_time();  // below 0 once the clock was set back
    // With an age of 90 seconds the own history is asked for again, while another player's still
    // comes from the cache until 600. A negative age asks the server too.
    if (age >= TimeSpan() && age < (is_own ? own_history_interval : other_history_interval))
        return callback(cache->log_list());

    HttpClient::QueryMatchLog(user_id, cache->last_log_time(), logs_per_query, [=](const MsgPackMessage& answer) {
        if (answer.succeeded()) {
            cache->Save(rowsOfAnswer<UserMatchLog4>(answer, "log_list"));
            // The interval runs from the asking, not from the answer. After a failure the time
            // stays, so the next call asks again; the callback gets the cached list either way.
            cache->set_last_query_time(now);
        }
        callback(cache->log_list());
    });
}

void UserMatchLogManager::queryReplayData(int user_id, std::int64_t match_id, ReplayCallback callback) {
    const auto cache = getCache(_server_id, user_id);
    if (const auto replay = cache->getReplayData(match_id)) return callback(ReplayStep::cached, replay);

    // An uncached replay calls back twice: now without data, then with the answer, which is null
    // after a failure.
    callback(ReplayStep::requested, nullptr);
    HttpClient::QueryMatchLogReplay(user_id, match_id, 0, [=](const MsgPackMessage& answer) {
        if (answer.failed()) return callback(ReplayStep::answered, nullptr);
        userData().SyncData(answer);
        const auto replay = rowOfAnswer<UserMatchLogReplay>(answer, "replay_data");
        if (replay) cache->Save(replay);
        callback(ReplayStep::answered, replay);
    });
}

void UserMatchLogManager::queryMatchLog_Challenge(int user_id, std::int64_t match_id,
                                                  std::function<void(const Shared<UserMatchLog4>&)> callback) {
    // At 50 matches the whole store is emptied, not just its oldest entry.
    if (_dic_challenge_best_match.size() >= most_best_matches) _dic_challenge_best_match.clear();
    if (const auto known = _dic_challenge_best_match.get(match_id)) callback(known);

    userDataHost().LockScreen();
    HttpClient::QueryMatchLogByMatchID(user_id, match_id, [=, this](const MsgPackMessage& answer) {
        // Comes before any test of the answer, so that a failed query unlocks the screen too.
        userDataHost().UnlockScreen();
        const bool found = answer.succeeded() && answer.get("query_result").get(false);
        const auto log = found ? rowOfAnswer<UserMatchLog4>(answer, "log_result") : nullptr;
        if (log && !_dic_challenge_best_match.contains(match_id)) _dic_challenge_best_match.add(match_id, log);
        callback(log);
    });
}

Shared<UserMatchLogCache> UserMatchLogManager::getCache(int server_id, int user_id) {
    // Indexing creates missing entries as null, and the reference lets the new cache be stored in
    // place.
    Shared<UserMatchLogCache>& cache = cache_data[server_id][user_id];
    if (!cache) cache = UserMatchLogCache::Create(server_id, user_id);
    return cache;
}

}  // namespace tarnhold
