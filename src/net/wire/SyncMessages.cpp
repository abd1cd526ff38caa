/*
 * Writes and reads the bodies of the messages that carry the running match. Values follow each
 * other in a fixed order without names, so a Pack and its Unpack must change together, and on both
 * ends of the link. Lists go behind a MessagePack array header, except the members of SummeryData,
 * which follow a plain number. Errors of the reading helpers pass through and leave the message
 * partly filled.
 */
#include "net/wire/SyncMessages.h"

#include "net/wire/Primitives.h"

namespace tarnhold {
namespace {

template <class T>
void packList(MsgPackWriter& writer, const std::vector<Shared<T>>& list) {
    writer.WriteArrayHeader(list.size());
    for (const auto& entry : list) entry->Pack(writer);
}

template <class T>
void unpackList(MsgPackReader& reader, std::vector<Shared<T>>& list) {
    list.clear();
    // The entry joins the list before it is read, so after an error the list may end with a
    // half-read one.
    for (auto left = reader.CheckArrayHeader(); left > 0; --left) list.emplace_back(makeShared<T>())->Unpack(reader);
}

// The groups of a member's summary, in the order in which they travel.
template <class Member, class F>
void eachGroup(Member& m, F&& group) {
    // This order is the wire format and differs from the order of the bits. A data_mask of 33 (1 +
    // 32) sends tier, mana_gain and mana_spent, then tier2_upgrade_frame, and nothing else. Pack
    // and Unpack both go through here, which keeps them in step.
    group(SyncConst::SummeryMask_TierNMana, m.tier, m.mana_gain, m.mana_spent);
    group(SyncConst::SummeryMask_Tier2_Upgrade, m.tier2_upgrade_frame);
    group(SyncConst::SummeryMask_Tier3_Upgrade, m.tier3_upgrade_frame);
    group(SyncConst::SummeryMask_GainNSpentTimeLine, m.mana_gain_timeline, m.mana_spent_timeline);
    // Spent comes before gained here, the reverse of the timelines above.
    group(SyncConst::SummeryMask_GainNSpentType, m.mana_spent_type, m.mana_gain_type);
    group(SyncConst::SummeryMask_UnitBuild, m.unit_build_count);
    group(SyncConst::SummeryMask_BuildingConstruct, m.building_construct_count);
}

void packValue(MsgPackWriter& writer, int value) {
    writer.Write(value);
}
void packValue(MsgPackWriter& writer, float value) {
    writer.Write(value);
}
void packValue(MsgPackWriter& writer, const SummeryMap& map) {
    PackPrimitiveDictionary(writer, map);
}
template <class T>
void unpackValue(MsgPackReader& reader, T& value) {
    readNext(reader, value);
}
void unpackValue(MsgPackReader& reader, SummeryMap& map) {
    map = UnpackPrimitveDictionary<std::int32_t, std::int32_t>(reader);
}

}  // namespace

void SyncReq::Pack(MsgPackWriter& writer) const {
    writeAll(writer, member_id, frame);
    // Events travel by PlayEvent::Pack, not PackWithFrame; the reading side relies on that too.
    packList(writer, event_list);
}
void SyncReq::Unpack(MsgPackReader& reader) {
    readAll(reader, member_id, frame);
    unpackList(reader, event_list);
}

void SyncAck::Pack(MsgPackWriter& writer) const {
    writer.Write(frame);
    packList(writer, members);
}
void SyncAck::Unpack(MsgPackReader& reader) {
    readAll(reader, frame);
    unpackList(reader, members);
}

void SyncReq_SinglePlay::Pack(MsgPackWriter& writer) const {
    writer.Write(frame);
    packList(writer, members);
}
void SyncReq_SinglePlay::Unpack(MsgPackReader& reader) {
    readAll(reader, frame);
    unpackList(reader, members);
}

void MatchMemberStatus::Pack(MsgPackWriter& writer) const {
    writeAll(writer, member_id, latency, is_online);
}
void MatchMemberStatus::Unpack(MsgPackReader& reader) {
    readAll(reader, member_id, latency, is_online);
}

void MatchStatus::Pack(MsgPackWriter& writer) const {
    writer.WriteArrayHeader(member_status_list.size());
    for (const MatchMemberStatus& member : member_status_list) member.Pack(writer);
}
void MatchStatus::Unpack(MsgPackReader& reader) {
    member_status_list.clear();
    for (auto left = reader.CheckArrayHeader(); left > 0; --left) member_status_list.emplace_back().Unpack(reader);
}

void SummeryData_Member::Pack(MsgPackWriter& writer) const {
    writeAll(writer, member_id, data_mask);
    eachGroup(*this, [&](int bit, const auto&... values) {
        // The fold writes a group's values from left to right, all or none of them. The mask
        // itself has already gone out, so the reader knows which groups to expect.
        if (data_mask & bit) (packValue(writer, values), ...);
    });
}

void SummeryData_Member::Unpack(MsgPackReader& reader) {
    // The mask must be read before the groups, as it decides what follows. Fields of absent groups
    // keep their former values, which in a new object are the defaults.
    readAll(reader, member_id, data_mask);
    eachGroup(*this, [&](int bit, auto&... values) {
        if (data_mask & bit) (unpackValue(reader, values), ...);
    });
}

void SummeryData::Reset() {
    member_id = 0;
    frame = 0;
    members.clear();
}

void SummeryData::Pack(MsgPackWriter& writer) const {
    // The count is a plain 32-bit number, matching readCount() in Unpack; packList() would write
    // an array header instead.
    writeAll(writer, member_id, frame, static_cast<std::int32_t>(members.size()));
    for (const auto& member : members) member->Pack(writer);
}

void SummeryData::Unpack(MsgPackReader& reader) {
    readAll(reader, member_id, frame);
    members.clear();
    for (auto left = readCount(reader); left > 0; --left)
        members.emplace_back(makeShared<SummeryData_Member>())->Unpack(reader);
}

}  // namespace tarnhold
