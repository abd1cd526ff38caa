/*
 * Holds a table of sudden changes to a player's state on the local server, each with a phrase for
 * the trail. The monkey picks one by chance, runs it inside a dealing with the server, and then
 * restarts the game. Amounts are drawn from the random source passed in, so one seed brings the
 * same amounts again.
 */
#include "monkey/Fortunes.h"

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/lobby/RefLeague.h"
#include "robot/Accounts.h"
#include "robot/GuildLife.h"
#include "server/game/GameServer.h"
#include "server/game/Rewards.h"
#include "server/game/player/League.h"
#include "server/game/player/Mail.h"
#include "server/game/social/Guild.h"
#include "server/game/social/Profiles.h"

namespace tarnhold::monkey {
namespace {

using server::Dealing;
using namespace GameConst::RewardType;

void grantAll(Dealing& dealing, std::initializer_list<server::Reward> rewards) {
    for (const server::Reward& reward : rewards) grant(dealing, reward);
}

// The functions capture nothing, which is what lets them convert to the plain function pointer in
// Fortune.
constexpr Fortune all[] = {
    {"they come into money",
     [](Dealing& dealing, PrivateRandom& random) {
         grantAll(dealing, {{gold, 0, 200'000}, {cash, 0, 20'000 + random.Next(100)}, {guild_token, 0, 2000}});
     }},
    {"their cards multiply",
     [](Dealing& dealing, PrivateRandom& random) {
         for (const int id : dealing.server.cardsOfLeague(dealing.player.league()))
             grant(dealing, {card, id, 1 + random.Next(200)});
     }},
    {"their castle grows",
     [](Dealing& dealing, PrivateRandom& random) {
         grantAll(dealing, {{castle_exp, 0, 100 + random.Next(1000)}, {skill_point, 0, 20}, {rune_box, 1, 20}});
     }},
    {"they win matches",
     [](Dealing& dealing, PrivateRandom& random) {
         // Next excludes its limit, so this makes one to six wins.
         for (int wins = 1 + random.Next(6); wins > 0; --wins) robot::winMatch(dealing);
     }},
    {"they get on in their pass and as a customer",
     [](Dealing& dealing, PrivateRandom& random) {
         grantAll(dealing, {{battle_pass_point, 0, random.Next(1500)}, {vip_point, 0, random.Next(800)}});
     }},
    {"they stand before a promotion",
     [](Dealing& dealing, PrivateRandom& random) {
         // Gives leagues 2 to 8, five points short of the league's cutline, so that a little more
         // success carries the player over it.
         const int league = 2 + random.Next(7);
         moveTo(dealing, dealing.server.row<RefLeague>(league).cutline_point - 5);
     }},
    {"they change their league",
     [](Dealing& dealing, PrivateRandom& random) {
         moveTo(dealing, random.Next(4500));
         rankTopLeague(dealing.server);
     }},
    {"a guild takes them in",
     [](Dealing& dealing, PrivateRandom& random) {
         using namespace GameConst::Guild::UserGrade;
         // A player who is already in a guild is left unchanged, cards and castle included.
         if (guildOf(dealing.server, dealing.player)) return;
         for (const int id : dealing.server.cardsOfLeague(1)) grant(dealing, {card, id, 5});
         // Lifts a lower castle to level 3 before the guild is joined, and keeps a higher one as
         // it is.
         dealing.player.game().set("castle_level", std::max(3, dealing.player.game().integer("castle_level")));
         robot::joinGuild(dealing, random.Next(2) == 0 ? normal : representation);
     }},
    {"mail comes",
     [](Dealing& dealing, PrivateRandom& random) {
         // One mail carries rewards and the other none, so both kinds lie in the mailbox.
         sendMail(dealing.server, dealing.player,
                  {Const::MailType_League_SeasonPrize, {{gold, 0, 1200}, {unpack_card_pack, 2, 1}}, "Spoils"});
         sendMail(dealing.server, dealing.player, {Const::MailType_Help_Answer, {}, "An answer to your question"});
     }},
};

}  // namespace

// The span points into the constant table, which lives as long as the program.
std::span<const Fortune> fortunes() {
    return all;
}

}  // namespace tarnhold::monkey
