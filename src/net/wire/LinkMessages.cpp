/*
 * Answers a ping by echoing its member id and time, so that time stays on the asking side's clock.
 */
#include "net/wire/LinkMessages.h"

#include "core/util/Util.h"
#include "net/wire/TcpMessageFactory.h"

namespace tarnhold {

std::int64_t pingTime() {
    return Util::UnixTimestampFromDateTime(DateTime::utcNow());
}

Shared<PingAck> PingAck::answerTo(const TcpMessage& request) {
    // Throws std::bad_cast for a request of another class.
    const auto& ping = dynamic_cast<const PingReq&>(request);
    auto answer = TcpMessageFactory::Pop<PingAck>();
    answer->member_id = ping.member_id;
    answer->time = ping.time;
    return answer;
}

}  // namespace tarnhold
