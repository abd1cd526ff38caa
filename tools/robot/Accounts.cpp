#include "robot/Accounts.h"

#include "core/constants/GameConst.h"
#include "server/game/GameServer.h"
#include "server/game/Rewards.h"

namespace tarnhold::robot {
namespace {

void climbTo(server::Dealing& dealing, int points) {
    const int user_id = dealing.player.user_id, hero = dealing.player.game().integer("hero");
    server::PlayedMatch match{GameConst::MatchType::ranked, server::PlayedMatch::won};
    match.frames = 1800;
    match.own = dealing.server.player(user_id, match.match_type, hero);
    while (dealing.player.points() < points) dealing.server.matchEnded(user_id, match);
}

}  // namespace

void prepare(server::Dealing& dealing, Account account) {
    namespace Reward = GameConst::RewardType;
    if (account == Account::first_start) return;
    dealing.player.rows.row("/user/tutorial").set("step_seq", -1);
    const std::size_t number = dealing.server.players().size();
    dealing.player.game().set("name", number > 1 ? "Corvane" + std::to_string(number) : "Aldith");
    if (account == Account::beginner) return;

    climbTo(dealing, 1150);
    for (const int card : dealing.server.cardsOfLeague(dealing.player.league()))
        grant(dealing, {Reward::card, card, 1 + card * 7 % 24});
    grant(dealing, {Reward::gold, 0, 50'000});
    grant(dealing, {Reward::cash, 0, 5'000});
}

}  // namespace tarnhold::robot
