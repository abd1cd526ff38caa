/*
 * Drives the lobby's two ways into a match against the test's battle server: MatchStarter searches
 * for a new one, MatchReconnecter goes back into one that runs. The fixture listens to both, and
 * their results land in one list, the steps of a search in another. A test starts one of them and
 * then calls outcome(), which waits for the result. The singletons are made in the constructor,
 * before the tests reach for their instances.
 */
#include "OnScreen.h"
#include "match/client/lobby_link/MatchReconnecter.h"
#include "match/client/lobby_link/MatchStarter.h"
#include "net/tcp/TcpClient.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {

struct LobbyLink : OnScreen, MatchStarterListener, MatchReconnectListener {
    LobbyLink() {
        TcpClient::InitSingleton();
        MatchStarter::InitSingleton(engine::Node::make("starter"));
        MatchReconnecter::InitSingleton(engine::Node::make("reconnecter"));
    }

    void search() {
        starter().StartMatch(GameConst::MatchType::ranked, 0, hero, 0, 0, 0, this, makeShared<MsgPackMessage>());
    }
    // Waits 0.3 seconds beyond the first result, so that a second one would be counted too. The
    // list is emptied for the next call.
    int outcome() {
        EXPECT_TRUE(until([&] { return !outcomes.empty(); }));
        world.run(0.3);
        EXPECT_EQ(outcomes.size(), 1);
        return std::exchange(outcomes, {}).at(0);
    }
    static MatchStarter& starter() { return *MatchStarter::instance(); }

    void OnChangeStep(int step) override { steps.push_back(step); }
    void MatchStarterCallback(int result) override { outcomes.push_back(result); }
    void ReconnectCallback(int result, const Shared<TcpMapPacket>&) override { outcomes.push_back(result); }

    std::vector<int> steps, outcomes;
};

TEST_F(LobbyLink, AMatchIsStartedAndRejoined) {
    search();
    ASSERT_EQ(outcome(), NetConst::Result_OK);
    // Order and gaps both count: step 5 is not reported on this way.
    EXPECT_EQ(steps, std::vector({1, 2, 3, 4, 6, 7, 8}));
    EXPECT_EQ(starter().estimate_time(), 5);
    ASSERT_TRUE(starter().match_start());

    const auto ready = TcpMapPacket::create(TcpMessageID::MatchReadyReq);
    ready->put("member_id", 0);
    TcpClient::instance()->MatchReady(ready);
    // The room is looked at within servers.run, and the answer is carried out in a local flag.
    bool running = false;
    ASSERT_TRUE(until([&] {
        servers.run([&] { running = servers.battle().room(starter().match_id())->running(); });
        return running;
    }));
    // Three cases follow: the right room, a match that the server does not know, which fails at
    // once as a plain refusal, and a port where the tries run out. The last must have used just as
    // many tries as the table allows.
    const auto rejoin = [&](int port, std::int64_t match_id) {
        MatchReconnecter::instance()->startReconnect(0, starter().server_addr(), port, match_id, 0, this);
        return outcome();
    };
    EXPECT_EQ(rejoin(starter().server_port(), starter().match_id()), NetConst::Result_OK);
    EXPECT_TRUE(TcpClient::instance()->is_connected());
    EXPECT_EQ(rejoin(starter().server_port(), 4711), NetConst::Result_Fail);
    EXPECT_EQ(rejoin(1, starter().match_id()), NetConst::ErrorCode::MATCH_RECONNECT_MAX_TRY_COUNT);
    EXPECT_EQ(MatchReconnecter::instance()->try_count(),
              RefMatchConfig::GetValueInt(Const::MatchConfig_Net_Reconnect_MaxTry));
}

TEST_F(LobbyLink, ASearchEndsOnceWhateverEndsIt) {
    support::SlowRoad road(servers.battle().port(), 0);
    goBy(road);
    waitForPlayers();
    // Cutting link 0 has to come first: links are counted from the road's beginning, so later
    // searches have higher numbers.
    const std::pair<std::function<void()>, int> ends[] = {
        {[&] { road.cut(0); }, NetConst::ErrorCode::TCP_DISCONNECTED},
        {[&] { starter().TryCancel(); }, NetConst::ErrorCode::MATCH_USER_CANCEL},
        {[&] { world.loop->setPaused(true), world.loop->setPaused(false); },
         NetConst::ErrorCode::MATCH_USER_CANCEL_BY_APP_PAUSE}};
    for (const auto& [end, code] : ends) {
        search();
        ASSERT_TRUE(until([&] { return starter().step() == MatchStarter::Step_WaitMatch; }));
        end();
        EXPECT_EQ(outcome(), code);
        EXPECT_FALSE(TcpClient::instance()->is_connected());
    }
}

}  // namespace
}  // namespace tarnhold
