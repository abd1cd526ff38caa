#pragma once

#include <string>

#include "core/constants/GameConst.h"
#include "robot/Robot.h"

namespace tarnhold::robot {

// The card for which a member of "The Long Table" asks.
int wantedCard(server::Dealing& dealing);

// Lets the player into "The Long Table". Its chat holds talk, a request for cards and a gift; the support box is full,
// and the raid is open, with a reward for the player on its cleared third stage.
void joinGuild(server::Dealing& dealing, int grade);

// Launches the game as a member of that guild, and opens its tab.
void enterGuildTab(Robot& robot, int grade = GameConst::Guild::UserGrade::representation);

// What else its chat can hold: applicants, a call to a friendly match, and news of the members. They all take the name,
// if there is one.
void fillNews(server::Dealing& dealing, const std::string& name = {});

// From that tab to the raid, and on to the deck screen of its first stage.
void enterRaid(Robot& robot);
void openRaidDeck(Robot& robot);

}  // namespace tarnhold::robot
