#pragma once

#include <functional>

#include "balance/BotMatch.h"

namespace tarnhold::balance {

struct Plan;

// A bot, with the cards and levels that the game deals it in that league, against a player of that day.
struct Rival {
    Bot bot;
    int league = 1;
    int day = 1;
};

using Watch = std::function<void(const LogicMatchRoom&)>;

struct BotResult {
    int winner = -1;  // the bot is team 1
    int seconds = 0;
    int tier = 0, mines = 0, cards = 0;  // the most that the bot had
    float mana_spent = 0;
    int idle = 0;           // seconds in which it could have met an enemy in sight, and did nothing
    int longest_stall = 0;  // seconds for which one of its graphs stood on one node
};

// A match against a player with that plan, or else against the scripted player. Both have cards of the same league.
BotResult playAgainstBot(const Shared<bots::BotFiles>& files, const Rival& rival, const Plan* plan, int seed,
                         const Watch& watch = {});

// Prints for each bot the share of matches that it wins against the scripted player and each plan. Only those of these
// names play, if there are any. Whether there was neither an error nor a stall.
bool tryBots(const Shared<bots::BotFiles>& files, int matches, int first_seed, const std::vector<std::string>& names,
             const Watch& watch = {});

}  // namespace tarnhold::balance
