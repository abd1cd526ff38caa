#pragma once

#include <string_view>

#include "core/base/Ptr.h"
#include "net/wire/TcpMessage.h"

namespace tarnhold {

// Makes the message object for an id. The object goes back to the id's pool when its last holder lets go of
// it, so that the steady stream of a match reuses its objects. Any thread.
class TcpMessageFactory {
public:
    // Once at start-up, before the first connection.
    static void Init();

    // Returns none for an unknown id. Map messages come empty, all others with values of their last use.
    static Shared<TcpMessage> Pop(int id);
    template <class T>
    static Shared<T> Pop(int id = T::message_id) {
        return std::static_pointer_cast<T>(Pop(id));
    }

    // The message in a frame; none for an unknown id and for a body that can't be read.
    static Shared<TcpMessage> ParseMessage(std::string_view frame);
};

}  // namespace tarnhold
