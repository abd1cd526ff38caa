#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// The rows of RefHonorPlayerIconMission.
enum class IconMission {
    fighters = 1,
    archers = 2,
    flyers = 3,
    spells = 4,
    towers = 5,
    legends = 6,
    sixth_card = 7,
    other_sixth_card = 8,
    surprises = 9,
    only_surprises = 10,
    wins_on_map = 11,
    wins_with_card = 12,
    wins_against_card = 13,
    wins_against_second_card = 14,
    wins_against_third_card = 15,
    wins_with_surprise = 16,
    wins_with_more_cards = 17,
    wins_with_fewer_cards = 18,
    wins_on_other_map = 19,
    wins_against_fourth_card = 20,
    streak = 21,
    sudden_deaths = 22,
    fallen_keeps = 23,
    camps = 24,
    fallen_mines = 25,
    tiers = 26,
    last_league = 27,
    opened_packs = 28,
    replays = 29,
    all_stages = 30,
    paid_challenges = 31,
    challenge_minutes = 32,
    ruby_wares = 33,
    arena_wins = 34
};

void advanceMission(Dealing& dealing, IconMission mission, int steps = 1);
// Up to a count that the player has reached.
void reachMission(Dealing& dealing, IconMission mission, int count);

// As a match begins: the player's name tag, and the frames of their hero and of the random one.
void showHonors(Player& player, MatchStartMember& member);

}  // namespace tarnhold::server
