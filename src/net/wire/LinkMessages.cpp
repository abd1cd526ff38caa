#include "net/wire/LinkMessages.h"

#include "net/wire/TcpMessageFactory.h"

namespace tarnhold {

Shared<PingAck> PingAck::answerTo(const TcpMessage& request) {
    const auto& ping = dynamic_cast<const PingReq&>(request);
    auto answer = TcpMessageFactory::Pop<PingAck>();
    answer->member_id = ping.member_id;
    answer->time = ping.time;
    return answer;
}

}  // namespace tarnhold
