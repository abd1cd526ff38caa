#pragma once

#include <cstdint>

#include "net/wire/Primitives.h"
#include "net/wire/SyncMessages.h"

// The messages that keep a connection alive and measure it.

namespace tarnhold {

class HeartBeatReq : public TcpMessageOf<TcpMessageID::HeartBeatReq> {};
class HeartBeatAck : public TcpMessageOf<TcpMessageID::HeartBeatAck> {};

// Now, as pings carry it: Unix milliseconds.
std::int64_t pingTime();

// Either side asks, the other one answers with the same values.
template <int id>
class PingMessage : public TcpMessageOf<id> {
public:
    void Pack(MsgPackWriter& writer) const override { writeAll(writer, member_id, time); }
    void Unpack(MsgPackReader& reader) override { readAll(reader, member_id, time); }

    int member_id = 0;
    std::int64_t time = 0;  // on the clock of the side that asks
};
class PingReq : public PingMessage<TcpMessageID::PingReq> {};
class PingAck : public PingMessage<TcpMessageID::PingAck> {
public:
    static Shared<PingAck> answerTo(const TcpMessage& request);
};

}  // namespace tarnhold
