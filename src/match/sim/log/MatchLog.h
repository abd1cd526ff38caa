#pragma once

#include <cstdint>
#include <vector>

#include "match/Forward.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMapPacket.h"

namespace tarnhold {

// One member of a recorded match.
class MatchLog_Player {
public:
    static Shared<MatchLog_Player> Create(const LogicMatchBrain& brain);
    static Shared<MatchLog_Player> Create(MsgPackReader& reader);
    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);

    void RecordPlayEvent(Shared<PlayEvent> event, int frame);
    // The events by frame; grouped on first use.
    const OrderedMap<int, Shared<SyncFrame>>& getSyncFrames() const;
    Shared<SyncFrame> getSyncFrame(int frame) const { return getSyncFrames().get(frame); }

    int client_id = 0;  // 0: the AI
    Shared<BattleUserData> user_data;
    std::vector<Shared<BattleCardItem>> deck_list;
    Shared<BattleGuildData> guild_data;  // none without a guild
    Shared<MatchLog_Summery> summery;
    std::vector<Shared<PlayEvent>> event_list;

private:
    mutable OrderedMap<int, Shared<SyncFrame>> sync_frames;
};

// The record of a whole match: it can be replayed from it. A log of a running match shares the room's
// records, so make it when the last frame has run.
class MatchLog {
public:
    static constexpr int LogVersion = 4;

    static Shared<MatchLog> Create(LogicMatchRoom& room);
    static Shared<MatchLog> Create(MsgPackReader& reader);
    void Pack(MsgPackWriter& writer) const;
    // An error for another version.
    void Unpack(MsgPackReader& reader);

    float elapsed_seconds() const { return tick_interval * static_cast<float>(elapsed_frame); }
    int getTeamTypeByUserID(int user_id) const;  // -1 for a user who wasn't there
    Shared<MatchLog_Player> GetTeamMemberByUserID(int user_id) const;
    Shared<MatchLog_Player> getTeamMainMember(int team_type) const;
    Shared<MatchLog_Player> getOpponentTeamMainMember(int team_type) const;
    Shared<MatchLog_Player> getOpponentTeamMainMemberByUserID(int user_id) const;

    int version = LogVersion;
    int ref_data_revision = 0;  // replays need the same one
    std::int64_t match_id = 0;
    int match_type = 0;
    int server_id = 0;
    float tick_interval = 0;
    int elapsed_frame = 0;
    int frame_rate = 0;
    int training_field = 0;  // the map's id
    int training_ai_bot_id = 0;
    int training_ai_difficulty = 0;
    std::vector<Shared<MatchLog_Player>> members;  // by member id
    Shared<TcpMapPacket> first_result;             // the server's match-end answers
    Shared<TcpMapPacket> second_result;
};

}  // namespace tarnhold
