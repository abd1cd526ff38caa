#pragma once

#include <string>
#include <vector>

#include "core/codec/MsgPackMessage.h"
#include "server/game/Rewards.h"

namespace tarnhold::server {

struct Mail {
    int type = 0;  // the client has its own text for most of them, and titles for those of guilds
    std::vector<Reward> rewards = {};
    std::string title = {};
    MsgPackMessage body = {};  // "text", and what the text of its type is made from
};

// It waits for thirty days. With several rewards it comes in as many parts, which are claimed together.
void sendMail(GameServer& server, Player& to, const Mail& mail);

// What a player has earned and not taken in time. Rewards of one kind come as one, and without any there is no mail.
void mailOwed(GameServer& server, Player& to, const std::vector<Reward>& rewards, const std::string& title,
              const std::string& text);

// The items of a RefVIPPackagePiece: today, and on each further day with a visit until its days are used up.
void mailPieceDaily(Dealing& dealing, int piece);

}  // namespace tarnhold::server
