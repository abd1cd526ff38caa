#pragma once

#include "core/codec/MsgPackMessage.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/MatchEndSecondAckMember.h"
#include "server/battle/MatchRecord.h"

namespace tarnhold::server {

// How a match went for one of its members.
struct PlayedMatch {
    enum Result { draw = -1, lost = 0, won = 1 };

    int match_type = 0;
    int result = draw;
    std::int64_t match_id = 0;
    int frames = 0;                  // how long it lasted
    int wave = 0;                    // that a co-op match has reached
    MatchStartMember own = {};       // how the player took part
    MsgPackMessage parameters = {};  // of the request for a match that is played alone
    int point = 0;                   // the damage of a raid
};

// A place in a match that the computer takes.
struct AIPlace {
    int match_type = 0;
    int team = 1;
    int host_id = 0;  // the match's first player
    // What the player has asked for; a hero of 0 is any.
    int bot_id = 0;
    int bot_difficulty = 0;
    int hero_ref_id = 0;
};

// What the battle server asks the game server about players. As it stands it trusts everybody and knows only
// heroes: enough for a battle server on its own.
class Players {
public:
    virtual ~Players() = default;

    virtual bool isLoggedIn(int client_id, int session_id) { return true; }
    // How somebody takes part in a match, and an AI in their place or against them. The room sets team, role and
    // member id.
    virtual MatchStartMember player(int client_id, int match_type, int hero_ref_id);
    virtual MatchStartMember ai(const AIPlace& place);
    // The map, for the first player of a match. They have named none when `wanted` is 0.
    virtual int battlefield(int client_id, int match_type, int wanted, const MsgPackMessage& parameters) {
        return wanted;
    }
    // Before the first message of a match that is played alone; it doesn't begin when this is false. What the match costs
    // is paid here: nobody pays for one that they never reach.
    virtual bool beginsAlone(int client_id, int match_type, const MsgPackMessage& parameters) { return true; }
    // The player's points and rewards.
    virtual MatchEndSecondAckMember matchEnded(int client_id, const PlayedMatch& match) { return {}; }
    // The player had left that match for good, and knows only now what they had reached in it; the record has their
    // report. Returns all that the match has brought them, as its result shows it.
    virtual std::string reportedLate(int client_id, const PlayedMatch& match, const MatchRecord& record) { return {}; }
    // What has changed in the player's rows since the last certain news, for those who hear late of their rewards.
    virtual Shared<SyncData> missedRowsOf(int client_id) { return {}; }
    // Once for each room, however its match has ended.
    virtual void roomClosed(const MatchRecord& match) {}
    // The last save that has begun, and whether it outlasts the end of the servers.
    virtual int lastSave() const { return 0; }
    virtual bool isKept(int save) const { return true; }
    // Called once a member has heard the result, and isn't told again.
    virtual void resultHeard(int client_id) {}
};

}  // namespace tarnhold::server
