#pragma once

#include "robot/Robot.h"

namespace tarnhold {
struct UserMatchLog4;
}

namespace tarnhold::robot {

// Puts the player at these league points, as if earned by playing.
void standAt(Robot& robot, int points);
// Lets the season run out, and waits for its screen.
void endSeason(Robot& robot);
// A siege of 5:12 minutes, as the battle server reports it.
void playChallenge(Robot& robot);
// The end of a season after such a siege, up to what it says of the challenge.
void endChallengeSeason(Robot& robot);
// A ranked match that is given up; then its row in the open profile, unfolded. It is short, with one unit played,
// unless the player fights on for some seconds.
void playAndOpenLog(Robot& robot, double seconds = 0);
// The player's last match, with its recording.
Shared<UserMatchLog4> fetchLastLog(Robot& robot);
// Three against three for some seconds, and what is told of it. No list shows such matches.
void openTeamStatistics(Robot& robot, double seconds);

}  // namespace tarnhold::robot
