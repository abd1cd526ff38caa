/*
 * Lets several players send random requests to the server and checks that the hub, fed only with
 * answers, ends up with the same rows as a fresh login would bring. The hub belongs to the last
 * player, so answers and match ends reach it only while that player's session is the current one.
 */
#include "HeldRows.h"
#include "net/api/server/RandomWalk.h"
#include "server/game/RequestRules.h"
#include "support/LoggedIn.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {
namespace {

// One of the three walkers has the real hub.
struct HubWalk : support::LoggedIn, RandomWalk {
    bool isHis() const { return session().user_id == players.back().user_id; }
    void onAnswer(const std::string& request, const MsgPackMessage& answer) override {
        if (isHis() && !std::ranges::count(server::unmerged_answers, request)) hub.PostProcess(answer);
    }
    void onMatchEnd(const MatchEndSecondAckMember& ack) override {
        if (isHis()) hub.ApplyMatchEndAckMember(ack);
    }

    static std::set<std::string> lasting() {
        return lastingRows([](const std::string& path) { return path.starts_with("/user"); });
    }
};

TEST_F(HubWalk, AfterAnyRequestsTheHubHoldsWhatALoginWouldBring) {
    prepare();
    std::erase_if(requests, [](const Request& request) { return request.name == "Withdraw"; });
    loginAgain();
    players.back() = session();

    for (int round = 0; round < 8; ++round) {
        for (int step = 0; step < 150; ++step) {
            // At least two of three steps go to the hub's player; the rest may go to any of them.
            stepOf(below(3) > 0 ? players.back() : oneOf(players));
            if (isHis()) fetchNews();  // what the hub itself has asked comes back, too
        }
        become(players.back());
        for (int asked = 0; asked < 2; ++asked)  // the second time, the hub's own requests have come back too
            request(HttpClient::RefreshTimeBasedContent, GameConst::TimeBasedContentType::all);
        hub.league()->UpdateLeagueID();
        const auto walked = lasting();

        loginAgain();
        // The login opened a new session, and the next round has to walk with it.
        players.back() = session();
        // Rows only in the walked set should have gone; rows only in the login's set never reached
        // the hub.
        EXPECT_EQ(onlyIn(walked, lasting()), "") << "stale in round " << round;
        EXPECT_EQ(onlyIn(lasting(), walked), "") << "missing in round " << round;
    }
}

}  // namespace
}  // namespace tarnhold
