/*
 * Holds the description of a watched match beside what later queries add to it. The course is
 * create(), then getStartInfo for the start packet, getRecord repeatedly while the match runs, and
 * getEnd for the rest. Callbacks run after the answer was read, so the getters already give the
 * new values inside them.
 */
#pragma once

#include <functional>

#include "core/codec/JsonObject.h"
#include "core/codec/MsgPackMessage.h"
#include "core/constants/MatchConst.h"
#include "match/sim/BattleWatchFeed.h"

namespace tarnhold {

// A match that others play, as far as it was fetched from the game server.
class LogicBattleWatchContext : public BattleWatchFeed, public std::enable_shared_from_this<LogicBattleWatchContext> {
public:
    // Hears 1, or an error code.
    using Callback = std::function<void(int result)>;

    // From the description that BattleWatch_Find gives.
    static Shared<LogicBattleWatchContext> create(const JsonObject& match_info);

    // Judged by the values held now, without asking the server, so an outdated status gives an
    // outdated answer.
    bool canWatch() const;
    // Its one player has left a match against the AI.
    bool isSinglePlayOffline() const;

    // Includes what getStartRunning brings; the latter is enough to refresh the status and the
    // start time.
    void getStartInfo(Callback callback);
    void getStartRunning(Callback callback);
    // The commands behind the last synced frame; getEnd also brings the results.
    void getRecord(Callback callback);
    void getEnd(Callback callback);

    // Kept whole, because isSinglePlayOffline still reads the members from it after init.
    const JsonObject& getMatchInfoJson() const { return _match_info_json; }
    Const::MatchType getMatchType() const { return _match_type; }
    const std::string& getRegion() const { return _region; }
    int getServerID() const { return _server_id; }
    std::int64_t getMatchID() const { return _match_id; }
    int getClientCodeVersion() const { return _client_code_version; }
    int getRefDataRevision() const { return _refdata_revision; }
    std::int64_t getCreateTime() const { return _create_time; }  // Unix milliseconds; 0 until fetched
    // Set by both start queries, not by the description; canWatch counts its seconds from here.
    std::int64_t getStartRunningTime() const { return _start_running_time; }
    // First taken from the description, then renewed by start and record answers. An end answer
    // leaves it as it was.
    int getStatus() const { return _status; }  // GameConst::BattleWatch::RoomStatus
    int getLastSyncedFrame() const { return _last_synced_frame; }
    // Empty until a getStartInfo answer was read.
    const Shared<TcpMapPacket>& getMatchStartAck() const { return _match_start_ack; }
    // This and the second packet are set together, after the last records have been taken in.
    const Shared<TcpMapPacket>& getMatchEndFirstAck() const { return _match_end_first_ack; }
    const Shared<TcpMapPacket>& getMatchEndSecondAck() const { return _match_end_second_ack; }
    // By frame. The reference shows the live collection, which grows with later answers.
    const auto& getRecords() const { return _records; }
    const auto& getMemberStatus() const { return _member_status_map; }

private:
    using Reader = void (LogicBattleWatchContext::*)(const MsgPackMessage& answer);

    void init(const JsonObject& match_info);
    void setMemberStatusFromJson(const JsonArray& member_status);
    // The reader may throw; the callback then hears an error code instead of 1.
    void query(int type, int begin_frame, Reader read, Callback callback);
    void readStartInfo(const MsgPackMessage& answer);
    void readStartRunning(const MsgPackMessage& answer);
    void readRecord(const MsgPackMessage& answer);
    void readEnd(const MsgPackMessage& answer);
    void reserveRecords(const std::vector<Shared<BattleWatchRecord>>& records, int end_frame);
    // Feeds the same map as setMemberStatusFromJson, which handles the first statuses from the
    // description. Members that an answer doesn't name keep their last status.
    void setMemberStatusFromArray(const std::vector<Shared<BattleWatchMemberStatus>>& member_status);

    JsonObject _match_info_json;
    Const::MatchType _match_type{};
    std::string _region;
    int _server_id = 0;
    std::int64_t _match_id = 0;
    int _client_code_version = 0;
    int _refdata_revision = 0;
    std::int64_t _create_time = 0;
    std::int64_t _start_running_time = 0;
    Shared<TcpMapPacket> _match_start_ack;
};

}  // namespace tarnhold
