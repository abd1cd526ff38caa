/*
 * Packs a message into a scratch buffer first, because its length has to stand in front of it in
 * the batch.
 */
#include "net/wire/TcpBatch.h"

#include "core/base/Log.h"
#include "net/wire/NetUtil.h"
#include "net/wire/TcpMessage.h"

namespace tarnhold {

void TcpBatch::add(const TcpMessage& message) {
    _write_buffer_single.clear();
    NetUtil::WriteCompactU16(_write_buffer_single, message.getID());
    // The writer appends to _write_buffer_single, behind the id, so the length below covers both.
    message.Pack(_msgpack_writer);
    if (NetUtil::WriteCompactU16(_write_buffer, _write_buffer_single.size()) > 0)
        _write_buffer += _write_buffer_single;
    else
        logError("message " + std::to_string(message.getID()) +
                 " is too long to be sent: " + std::to_string(_write_buffer_single.size()) + " bytes");
}

}  // namespace tarnhold
