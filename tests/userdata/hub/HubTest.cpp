#include "support/LoggedIn.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using Hub = support::LoggedIn;

TEST_F(Hub, RowsChangeInPlace) {
    const Shared<UserGameData> game = hub.game_data();
    const std::int64_t gold = game->gold;
    const int revision = game->revision;
    give(GameConst::RewardType::gold, 70);
    fetchNews();
    EXPECT_EQ(game->gold, gold + 70);
    EXPECT_GT(game->revision, revision);
}

}  // namespace
}  // namespace tarnhold
