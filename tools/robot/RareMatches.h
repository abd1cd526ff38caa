#pragma once

#include "match/client/MatchClient.h"
#include "robot/Robot.h"

// What it takes to get into the matches that a new account can't simply begin.
namespace tarnhold {
class LogicBattleWatchContext;
}

namespace tarnhold::robot {

// Puts the player into a guild whose raid is open, with a deck for its first slot, and back into the lobby.
void openRaid(Robot& robot);
// Three against three, the other five being bots; until the battle runs.
Ref<MatchClient> playTeamMatch(Robot& robot);
// One against a bot, where every other card is drawn at random; until the battle runs.
Ref<MatchClient> playCasualMatch(Robot& robot);
// What the server tells those who want to watch this match.
Shared<LogicBattleWatchContext> findToWatch(Robot& robot, std::int64_t match_id);

}  // namespace tarnhold::robot
