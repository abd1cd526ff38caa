#pragma once

#include <cstdint>
#include <vector>

#include "core/constants/MatchConst.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/SyncMessages.h"
#include "net/wire/TcpMapPacket.h"

namespace tarnhold {
class MsgPackReader;
class MsgPackWriter;
}  // namespace tarnhold

namespace tarnhold::server {

// What a room knows of its match so far: enough to watch it, and to replay it.
struct MatchRecord {
    struct Member {
        int client_id = 0;  // 0: an AI, or a free place
        MatchStartMember start;
        std::vector<Shared<SyncFrame>> frames;  // all that took effect
        int latency = 0;
        bool online = false;
        Shared<TcpMapPacket> end_report;  // the member's own, if one was sent
        SummeryData_Member summary = {};  // all that was sent of the member, added up
    };

    std::int64_t match_id = 0;
    int match_type = 0;
    int map_id = 0;
    int frame = 0;  // the last one
    std::int64_t create_time = 0, start_time = 0;
    std::int64_t end_time = 0;    // by the game server's clock
    std::vector<Member> members;  // by member id
    // Of the rules that it was played by. Only a client with the same ones can replay it.
    int client_code_version = GameConst::client_code_version, refdata_revision = 1;
    // As its players have heard them; none before that. The rewards are without anybody's rows.
    Shared<TcpMapPacket> start, results, rewards;

    // For files. Which members are online, and how fast, isn't kept.
    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);
};

// One that may be none.
void packPacket(MsgPackWriter& writer, const Shared<TcpMapPacket>& packet);
Shared<TcpMapPacket> unpackPacket(MsgPackReader& reader);

}  // namespace tarnhold::server
