#pragma once

#include "core/base/Ptr.h"

namespace tarnhold {

class TcpMessage;

// The link to the battle server.
struct MatchLink {
    virtual ~MatchLink() = default;
    virtual bool isConnected() const = 0;
    virtual void sendMsg(const Shared<TcpMessage>& message) = 0;
};

}  // namespace tarnhold
