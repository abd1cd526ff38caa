#pragma once

#include "net/wire/BattleRecords.h"
#include "net/wire/MatchEndSecondAckMember.h"

namespace tarnhold::server {

// What the battle server asks the game server about players. As it stands it trusts everybody and knows only
// heroes: enough for a battle server on its own.
class Players {
public:
    virtual ~Players() = default;

    virtual bool isLoggedIn(int client_id, int session_id) { return true; }
    // How somebody takes part in a match, and an AI in his place or against him. The room sets team, role and
    // member id.
    virtual MatchStartMember player(int client_id, int match_type, int hero_ref_id);
    virtual MatchStartMember ai(int match_type, int bot_id, int bot_difficulty, int hero_ref_id);
    // His result and rewards: 1 won, 0 lost, -1 draw.
    virtual MatchEndSecondAckMember matchEnded(int client_id, int match_type, int result) { return {}; }
};

}  // namespace tarnhold::server
