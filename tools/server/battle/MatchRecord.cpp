/*
 * Turns a match record into MsgPack and back. Its parts are told apart by their place alone: first
 * a list of ten numbers, then the start, results and rewards packets, then the members one after
 * another. Pack and Unpack therefore have to go through the same parts in the same order, and a
 * change to one needs the same change in the other. Both leave packets that may be none to
 * packPacket and unpackPacket.
 */
#include "server/battle/MatchRecord.h"

#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackUtil.h"
#include "core/codec/MsgPackWriter.h"

namespace tarnhold::server {

void packPacket(MsgPackWriter& writer, const Shared<TcpMapPacket>& packet) {
    // The id goes ahead because the reader needs it to create the right type; -1 stands alone for
    // none.
    writer.Write(packet ? packet->getID() : -1);
    if (packet) packet->Pack(writer);
}

Shared<TcpMapPacket> unpackPacket(MsgPackReader& reader) {
    const int id = MsgPackUtil::UnpackObject<int>(reader);
    const Shared<TcpMapPacket> packet = id < 0 ? nullptr : TcpMapPacket::create(id);
    if (packet) packet->Unpack(reader);
    return packet;
}

void MatchRecord::Pack(MsgPackWriter& writer) const {
    // Unpack takes these by index, so a new number belongs at the end.
    MsgPackUtil::PackObject(
        writer, std::vector<std::int64_t>{match_id, match_type, map_id, frame, create_time, start_time, end_time,
                                          std::ssize(members), client_code_version, refdata_revision});
    for (const auto& packet : {start, results, rewards}) packPacket(writer, packet);
    for (const Member& member : members) {
        SyncFrameMember frames(member.client_id);
        frames.frame_list = member.frames;
        frames.Pack(writer);
        MsgPackUtil::PackObject(writer, member.start);
        packPacket(writer, member.end_report);
        member.summary.Pack(writer);
    }
}

void MatchRecord::Unpack(MsgPackReader& reader) {
    const auto numbers = MsgPackUtil::UnpackObject<std::vector<std::int64_t>>(reader);
    match_id = numbers.at(0);
    match_type = static_cast<int>(numbers.at(1));
    map_id = static_cast<int>(numbers.at(2));
    frame = static_cast<int>(numbers.at(3));
    create_time = numbers.at(4);
    start_time = numbers.at(5);
    end_time = numbers.at(6);
    // A list of eight leaves both fields as the record had them.
    if (numbers.size() > 8) {  // older files were written under the first rules
        client_code_version = static_cast<int>(numbers.at(8));
        refdata_revision = static_cast<int>(numbers.at(9));
    }
    for (auto* packet : {&start, &results, &rewards}) *packet = unpackPacket(reader);
    // Members already in the record would count towards numbers[7], so it has to come in without
    // any.
    while (std::ssize(members) < numbers.at(7)) {
        Member& member = members.emplace_back();
        SyncFrameMember frames;
        frames.Unpack(reader);
        member.client_id = frames.member_id;
        member.frames = frames.frame_list;
        member.start = *MsgPackUtil::UnpackObject<MatchStartMember>(reader);
        member.end_report = unpackPacket(reader);
        member.summary.Unpack(reader);
    }
}

}  // namespace tarnhold::server
