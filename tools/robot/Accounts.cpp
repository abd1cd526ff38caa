#include "robot/Accounts.h"

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "server/game/GameServer.h"
#include "server/game/Rewards.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::robot {
void winMatch(server::Dealing& dealing) {
    const int user_id = dealing.player.user_id;
    server::PlayedMatch match{GameConst::MatchType::ranked, server::PlayedMatch::won};
    match.frames = 1800;
    match.own = dealing.server.player(user_id, match.match_type, dealing.player.game().integer("hero"));
    dealing.server.matchEnded(user_id, match);
}

void prepare(server::Dealing& dealing, Account account) {
    namespace Reward = GameConst::RewardType;
    if (account == Account::first_start) return;
    dealing.player.rows.row("/user/tutorial").set("step_seq", -1);
    const int number = dealing.player.user_id - 1000;  // the first player who logs in has the id 1001
    dealing.player.game().set("name", number > 1 ? "Corvane" + std::to_string(number) : "Aldith");
    if (account == Account::beginner) return;

    while (dealing.player.points() < 1150) winMatch(dealing);
    for (const int card : dealing.server.cardsOfLeague(dealing.player.league()))
        grant(dealing, {Reward::card, card, 1 + card * 7 % 24});
    std::vector<int> played = dealing.server.cardsOfLeague(2);
    std::erase_if(played,
                  [&](int card) { return dealing.server.row<RefActor>(card).type == GameConst::RefActor::Type::hero; });
    recordPlay(dealing, runningSeason(dealing.server),
               {.hero_kills = 52, .mine_kills = 37, .tier2_frame = 640, .tier3_frame = 1420, .cards = played});
    grant(dealing, {Reward::gold, 0, 50'000});
    grant(dealing, {Reward::cash, 0, 5'000});
}

}  // namespace tarnhold::robot
