#pragma once

#include "balance/HeadlessMatch.h"
#include "bots/BotFiles.h"

namespace tarnhold::balance {

// The bot that plays a side.
struct Bot {
    static constexpr const char* built_in = "plain";  // no profile: it plays without graphs
    static constexpr int earns_like_a_player = 2;

    std::string profile = built_in;
    int difficulty = earns_like_a_player;
};

// The mode, with that member played by the bot.
MatchMode withBot(MatchMode mode, const Shared<bots::BotFiles>& files, const Bot& bot, int member_id = 1);

// One logic frame, and the rendered ones in which graphs are walked meanwhile.
void stepWithBots(LogicMatchRoom& room, const std::function<void()>& after_walk = [] {});

}  // namespace tarnhold::balance
