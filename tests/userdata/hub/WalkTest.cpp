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

    // His own rows, without what changes as time passes.
    static std::set<std::string> lasting() {
        std::set<std::string> lines;
        for (const auto& [path, rows] : heldRows())
            for (const HeldRow& row : rows) {
                std::string line = path + ":";
                for (const auto& [column, text] : row)
                    if (column.find("tick") == column.npos && column.find("remain_time") == column.npos &&
                        column != "latest_login")
                        line += " " + column + "=" + text;
                if (path.starts_with("/user")) lines.insert(line);
            }
        return lines;
    }
    static std::string onlyIn(const std::set<std::string>& these, const std::set<std::string>& others) {
        std::string text;
        for (const std::string& line : these)
            if (!others.contains(line)) text += line + "\n";
        return text;
    }
};

TEST_F(HubWalk, AfterAnyRequestsTheHubHoldsWhatALoginWouldBring) {
    prepare();
    std::erase_if(requests, [](const Request& request) { return request.name == "Withdraw"; });
    loginAgain();
    players.back() = session();

    for (int round = 0; round < 8; ++round) {
        for (int step = 0; step < 150; ++step) {
            stepOf(below(3) > 0 ? players.back() : oneOf(players));
            if (isHis()) fetchNews();  // what the hub itself has asked comes back, too
        }
        become(players.back());
        for (int asked = 0; asked < 2; ++asked)  // the second time, the hub's own requests have come back too
            request(HttpClient::RefreshTimeBasedContent, GameConst::TimeBasedContentType::all);
        hub.league()->UpdateLeagueID();
        const auto walked = lasting();

        loginAgain();
        players.back() = session();
        EXPECT_EQ(onlyIn(walked, lasting()), "") << "stale in round " << round;
        EXPECT_EQ(onlyIn(lasting(), walked), "") << "missing in round " << round;
    }
}

}  // namespace
}  // namespace tarnhold
