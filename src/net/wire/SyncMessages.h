#pragma once

#include <cstdint>
#include <vector>

#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMessage.h"
#include "net/wire/TcpMessageID.h"

// The battle link's messages that carry the running match.

namespace tarnhold {

template <int id>
class TcpMessageOf : public TcpMessage {
public:
    static constexpr int message_id = id;
    int getID() const override { return id; }
};

// Commands that a member asks for.
class SyncReq : public TcpMessageOf<TcpMessageID::SyncReq> {
public:
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    int member_id = 0;
    int frame = 0;
    std::vector<Shared<PlayEvent>> event_list;
};

// Commands that the server confirmed, for all frames up to its own.
class SyncAck : public TcpMessageOf<TcpMessageID::SyncAck> {
public:
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    int frame = 0;
    std::vector<Shared<SyncFrameMember>> members;
};

// What a match played on the device reports.
class SyncReq_SinglePlay : public TcpMessageOf<TcpMessageID::SyncReq_SinglePlay> {
public:
    void setup(int frame_, std::vector<Shared<SyncFrameMember>> member_list) {
        frame = frame_;
        members = std::move(member_list);
    }
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    int frame = 0;
    std::vector<Shared<SyncFrameMember>> members;
};

class MatchStatus : public TcpMessageOf<TcpMessageID::MatchStatus> {
public:
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    std::vector<MatchMemberStatus> member_status_list;
};

using SummeryMap = OrderedMap<std::int32_t, std::int32_t>;

// One member's changes since the last summary; data_mask tells which groups travel.
struct SummeryData_Member {
    int member_id = 0;
    int data_mask = 0;
    int tier = 1;
    float mana_gain = 0;
    float mana_spent = 0;
    int tier2_upgrade_frame = 0;
    int tier3_upgrade_frame = 0;
    SummeryMap unit_build_count, building_construct_count, mana_gain_timeline, mana_spent_timeline, mana_spent_type,
        mana_gain_type;

    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);
};

class SummeryData : public TcpMessageOf<TcpMessageID::SummeryData> {
public:
    void Reset() override;
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;

    int member_id = 0;
    int frame = 0;
    std::vector<Shared<SummeryData_Member>> members;
};

}  // namespace tarnhold
