#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"

namespace tarnhold {

// A page of the intro. It calls these first, and then fills its panels.
class MatchStartBase : public Component {
public:
    virtual void InitMatchStart() { node()->setActive(false); }
    virtual void Setup(const Shared<TcpMapPacket>& match_start) { node()->setActive(true); }
    virtual void SetupReplay(const Shared<UserMatchLog4>& match_log) { node()->setActive(true); }
    virtual void Setup(Ref<MatchClient> match_client) { node()->setActive(true); }
};

}  // namespace tarnhold
