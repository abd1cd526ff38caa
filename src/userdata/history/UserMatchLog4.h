#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/base/Fields.h"
#include "core/codec/JsonObject.h"
#include "userdata/history/UserMatchLogReplay.h"

namespace tarnhold {

class TcpMapPacket;
struct MatchStartMember;

// Whether this client would compute a match as the client did that has recorded it.
bool isReplayable(int match_type, int client_code_version, int refdata_revision);

// One match in a player's history. Its members and teams are JSON objects, of which the screens know the keys.
struct UserMatchLog4 {
    DateTime event_time;
    int user_id = 0;  // whose history it is in; member_id and result are that user's
    std::int64_t match_id = 0;
    int match_type = 0;
    int map_id = 0;
    int client_code_version = 0;
    int refdata_revision = 0;
    std::string region;
    std::string server;
    int member_id = 0;
    std::string custom_param;
    int result = 0;
    int elapsed_sec = 0;
    int elapsed_frame = 0;
    bool filter = false;
    std::string member_0, member_1, member_2, member_3, member_4, member_5;
    std::string team_0, team_1;
    FIELDS(UserMatchLog4, event_time, user_id, match_id, match_type, map_id, client_code_version, refdata_revision,
           region, server, member_id, custom_param, result, elapsed_sec, elapsed_frame, filter, member_0, member_1,
           member_2, member_3, member_4, member_5, team_0, team_1)

    Shared<UserMatchLogReplay> replay_data;  // once it was fetched

    // The later match first.
    static bool compare_log_time(const Shared<UserMatchLog4>& a, const Shared<UserMatchLog4>& b) {
        return a->event_time > b->event_time;
    }

    // Read at the first use. Places without a text don't count.
    const std::vector<JsonObject>& getMembers() const;
    const JsonObject& getMember(int index) const { return getMembers().at(index); }
    const std::vector<JsonObject>& getTeams() const;
    const JsonObject& getTeam(int index) const { return getTeams().at(index); }
    // For the rows that the client makes itself, before anybody has read their members.
    void setMember(int index, const JsonObject& json);

    // -1 or none without such a member.
    int getMemberIDByUserID(int member_user_id) const;
    JsonObject getMemberByUserID(int member_user_id) const;
    JsonObject getOpponentMemberByUserID(int member_user_id) const;
    JsonObject getOpponentTeamMainMember() const;

    bool canReplay() const { return isReplayable(match_type, client_code_version, refdata_revision); }
    Shared<MatchLog> getMatchLog() const { return replay_data ? replay_data->match_log() : nullptr; }
    // What the battle server has said when the match began. These two need the match log.
    Shared<TcpMapPacket> makeMatchStartAck() const;
    Shared<MatchStartMember> makeMatchStartMember(int index) const;

private:
    mutable std::optional<std::vector<JsonObject>> json_members, json_teams;
};

}  // namespace tarnhold
