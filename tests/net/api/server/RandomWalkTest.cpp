/*
 * Walks 2000 random steps and checks after each that the server has no complaints and no player a
 * negative balance.
 */
#include "RandomWalk.h"

#include <set>

namespace tarnhold {
namespace {

TEST_F(RandomWalk, NothingBreaksTheServerOrRunsIntoDebt) {
    prepare();
    std::set<std::string> granted;
    for (int step = 0; step < 2000; ++step) {
        Session& who = players[below(players.size())];
        const auto [request, succeeded] = stepOf(who);
        if (succeeded) granted.insert(request);
        // A withdrawn player has no way on, and since who is a reference, the new one takes its
        // place in players.
        if (succeeded && request == "Withdraw") who = becomeNewPlayer();
        ASSERT_EQ(servers.complaints(), std::vector<std::string>()) << request << " in step " << step;
        ASSERT_EQ(debts(), std::vector<std::string>()) << request << " in step " << step;
    }
    EXPECT_GT(granted.size(), 60);  // it gets further than to refusals
}

}  // namespace
}  // namespace tarnhold
