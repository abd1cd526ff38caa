#pragma once

#include "net/wire/MatchEndSecondAckMember.h"
#include "net/wire/TcpMapPacket.h"

namespace tarnhold::TcpMapPacketExtention {

// What a member has from the match, by its second end answer.
inline Shared<MatchEndSecondAckMember> getPlayerAck(const TcpMapPacket& second_ack, int member_id) {
    return second_ack.getRecords<MatchEndSecondAckMember>("array_member").at(member_id);
}

}  // namespace tarnhold::TcpMapPacketExtention
