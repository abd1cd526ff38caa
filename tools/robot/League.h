#pragma once

#include "robot/Robot.h"

namespace tarnhold::robot {

// Puts the player at these league points, as if he had played for them.
void standAt(Robot& robot, int points);
// Lets the season run out, and waits for its screen.
void endSeason(Robot& robot);
// A short ranked match with one unit played, given up; then its row in the open profile, unfolded.
void playAndOpenLog(Robot& robot);

}  // namespace tarnhold::robot
