// What ranked and casual matches bring.
#include "core/GameConst.h"
#include "server/game/Rewards.h"

namespace tarnhold::server {
namespace {

void countLeaguePoints(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember& ack) {
    if (match.match_type != GameConst::MatchType::ranked) return;
    SyncRow& league = dealing.player.rows.row("/user/league");
    // A loss takes no more than there is: with 12 points it gives -12 instead of -20, which leaves
    // 0. Neither won nor lost gives 0.
    const int delta = match.result == PlayedMatch::won    ? 30
                      : match.result == PlayedMatch::lost ? -std::min(20, league.integer("cur_point"))
                                                          : 0;
    league.add("cur_point", delta);
    if (match.result == PlayedMatch::won) grant(dealing, {GameConst::RewardType::gold, 0, 50});
    // Read after add(), so "point" is the new total and "point_delta" the change that really
    // happened: 0 and -12 in the example above.
    ack.match_result = {{"point", league.integer("cur_point")}, {"point_delta", delta}, {"streak", -1}};
}

}  // namespace

void addLeague(GameServer& server) {
    server.on_match_end.push_back(countLeaguePoints);
}

}  // namespace tarnhold::server
