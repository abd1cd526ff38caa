/*
 * Carries messages as a map from hashed names to values of mixed kinds, and answers questions
 * about match results from such a packet. The result functions read the list under
 * "result_members" and compare its entries with the codes below. A packet's body doesn't contain
 * its msg_id.
 */
#include "net/wire/TcpMapPacket.h"

#include "core/codec/MsgPackUtil.h"
#include "core/util/Util.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/Primitives.h"

namespace tarnhold {

Shared<TcpMapPacket> TcpMapPacket::create(int msg_id) {
    auto packet = makeShared<TcpMapPacket>();
    packet->msg_id = msg_id;
    return packet;
}

void TcpMapPacket::Pack(MsgPackWriter& writer) const {
    writer.WriteMapHeader(param_map.size());
    for (const auto& [key, value] : param_map) {
        writer.Write(key);
        MsgPackUtil::PackObject(writer, value);
    }
}

void TcpMapPacket::Unpack(MsgPackReader& reader) {
    param_map.clear();
    for (auto left = reader.CheckMapHeader(); left > 0; --left) {
        const auto key = readNext<std::int32_t>(reader);
        if (!reader.Read()) throw FormatError("data ends too early");
        // A key that arrives twice is an error, as it is in put().
        param_map.add(key, MsgPackUtil::UnpackByFormat(reader));
    }
}

namespace TcpMapPacketUtil {
namespace {

constexpr int won = 1, draw = -1;

// Empty when the packet has no such list, so the questions below then answer no_result or -1.
std::vector<Shared<MatchResultMember>> results(const TcpMapPacket& packet) {
    return packet.getRecords<MatchResultMember>("result_members");
}

}  // namespace

int MatchEndFirstAck_getResult(const TcpMapPacket& packet, int client_id) {
    for (const auto& member : results(packet))
        if (member->client_id == client_id) return member->result;
    // Differs from draw, so an unlisted client has neither won nor drawn.
    return no_result;
}

bool MatchEndFirstAck_isWin(const TcpMapPacket& packet, int client_id) {
    return MatchEndFirstAck_getResult(packet, client_id) == won;
}

bool MatchEndFirstAck_isDraw(const TcpMapPacket& packet, int client_id) {
    return MatchEndFirstAck_getResult(packet, client_id) == draw;
}

int MatchEndFirstAck_getResultByMemberID(const TcpMapPacket& packet, int member_id) {
    const auto members = results(packet);
    // The member id is the position in the list and isn't compared with any field. With two
    // members, 0 and 1 are known; 2 and -1 give no_result.
    const bool known = member_id >= 0 && member_id < static_cast<int>(members.size());
    return known ? members[member_id]->result : no_result;
}

int MatchEndFirstAck_getFirstWinnerMemberID(const TcpMapPacket& packet) {
    const auto members = results(packet);
    // Returns a position that getResultByMemberID accepts: results 0, 1 give 1.
    for (std::size_t i = 0; i < members.size(); ++i)
        if (members[i]->result == won) return static_cast<int>(i);
    return -1;
}

std::vector<Shared<TcpMapPacket>> decodeFromPayload(std::string_view payload) {
    const std::string bytes = Util::fromBase64(payload);
    MsgPackReader reader(bytes);
    std::vector<Shared<TcpMapPacket>> packets;
    // Only bodies are read, so msg_id stays 0 in these packets until the caller sets it.
    for (auto left = reader.CheckArrayHeader(); left > 0; --left)
        packets.emplace_back(makeShared<TcpMapPacket>())->Unpack(reader);
    return packets;
}

}  // namespace TcpMapPacketUtil

}  // namespace tarnhold
