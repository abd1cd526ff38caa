#pragma once

#include <string>
#include <string_view>

#include "core/codec/MsgPackWriter.h"

namespace tarnhold {

class TcpMessage;

// Messages packed one behind the other, each in its frame, to be sent at once.
class TcpBatch {
public:
    TcpBatch() = default;
    TcpBatch(const TcpBatch&) = delete;

    // A message too long for a frame is left out and logged: without a length the peer would lose step.
    void add(const TcpMessage& message);
    void clear() { _write_buffer.clear(); }
    std::string_view bytes() const { return _write_buffer; }

private:
    std::string _write_buffer;
    std::string _write_buffer_single;  // id and body of one message
    MsgPackWriter _msgpack_writer{_write_buffer_single};
};

}  // namespace tarnhold
