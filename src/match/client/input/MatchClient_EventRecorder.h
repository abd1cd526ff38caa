#pragma once

#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchEventRecorder.h"

namespace tarnhold {

// The recorder of a match client. Nothing measures its frame rates, which stay 0.
class MatchClient_EventRecorder : public LogicMatchEventRecorder {
public:
    static Shared<MatchClient_EventRecorder> create(MatchClient& match_client) {
        return makeShared<MatchClient_EventRecorder>(match_client);
    }
    explicit MatchClient_EventRecorder(MatchClient& match_client) : _match_client(match_client) {}

    void start() { init(*_match_client.getLogicMatchRoom()); }

private:
    MatchClient& _match_client;
};

}  // namespace tarnhold
