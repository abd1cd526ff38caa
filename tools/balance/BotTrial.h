#pragma once

#include <functional>

#include "balance/BotMatch.h"

namespace tarnhold::balance {

struct BotResult {
    int winner = -1;  // the bot is team 1
    int seconds = 0;
    int tier = 0, mines = 0, cards = 0;  // the most that the bot had
    float mana_spent = 0;
    int longest_stall = 0;  // seconds for which one of its graphs stood on one node
};

// A match against the scripted player, with equal levels. Seeds 2n and 2n + 1 have the same map and swapped decks.
BotResult playAgainstBot(const Shared<bots::BotFiles>& files, const Bot& bot, int seed,
                         const std::function<void(const LogicMatchRoom&)>& watch = {});

// Prints a line for each bot; whether there was neither an error nor a stall.
bool tryBots(const Shared<bots::BotFiles>& files, const std::vector<Bot>& bots, int matches, int first_seed);

}  // namespace tarnhold::balance
