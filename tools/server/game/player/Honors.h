#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// The rows of RefHonorPlayerIconMission that the server counts.
enum class IconMission {
    streak = 21,
    last_league = 27,
    opened_packs = 28,
    replays = 29,
    all_stages = 30,
    paid_challenges = 31,
    ruby_wares = 33,
    wheel_turns = 34
};

// By one, or up to a count that he has reached.
void advanceMission(Dealing& dealing, IconMission mission);
void advanceMission(Dealing& dealing, IconMission mission, int count);

// As a match begins: his name tag, and the frames of his hero and of the random one.
void showHonors(Player& player, MatchStartMember& member);

}  // namespace tarnhold::server
