/*
 * Checks the lobby's link to the battle server and the choice among servers by latency, against
 * local servers and a world whose time the tests move on themselves. The fixture starts the client
 * and region singletons and gathers connection results and disconnect notices in one string, so
 * that a test compares their order as well as their content. Answers arrive while the world is
 * stepped, hence the wait after each request. The last two tests need no connection: one feeds a
 * latency record by hand, the other scripts the pings.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/constants/GameConst.h"
#include "core/time/StoppedClock.h"
#include "engine/network/Ping.h"
#include "engine/objects/Node.h"
#include "net/config/CBattleServerInfo.h"
#include "net/config/CDNConfig.h"
#include "net/config/CustomEventReporter.h"
#include "net/config/ServerConfig.h"
#include "net/tcp/PingChecker.h"
#include "net/tcp/RegionLatencyChecker.h"
#include "net/tcp/TcpClient.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpMapPacket.h"
#include "server/LocalServers.h"
#include "support/LoopbackServer.h"
#include "support/TestTables.h"
#include "support/World.h"

namespace tarnhold {
namespace {

class LobbyLink : public testing::Test {
protected:
    LobbyLink() {
        tables.install();
        TcpClient::InitSingleton();
        client = TcpClient::instance();
        // One handler serves all connections of a test. It appends to the same string as the
        // connect results, which shows that "gone " comes after "80 ".
        client->AddDisconnectHandler({this, 1, [this] { heard += "gone "; }});
        RegionLatencyChecker::InitSingleton(engine::root()->node());
        regions = RegionLatencyChecker::instance();
    }
    ~LobbyLink() {
        // These are static and would outlive the test. The reporter may also hold references to
        // locals of a test body that has already ended.
        CustomEventReporter::record = nullptr;
        CDNConfig::default_url_bases.clear();
        ServerConfig::current = {};
    }

    // Returns at the first check that finds anything heard. A refused port is expected to give "80
    // gone ", so both notices must have come by then.
    std::string connect(const std::string& host, int port) {
        heard.clear();
        client->ConnectToServer(host, port, 501, 7, [this](int result) { heard += std::to_string(result) + " "; });
        world.waitFor([&] { return !heard.empty(); });
        return heard;
    }
    void wait(int frames) {
        // The condition fails as many times as there are frames and holds on the next call: 30
        // counts down through 0, and -1 ends the wait.
        world.waitFor([&] { return --frames < 0; });
    }

    support::World world;
    support::TestTables tables;
    server::LocalServers servers{{}};
    engine::Ref<TcpClient> client;
    engine::Ref<RegionLatencyChecker> regions;
    std::string heard;
};

TEST_F(LobbyLink, TellsHowConnectingEnds) {
    // A refused port brings a result and a disconnect notice, a name that can't be resolved brings
    // a result alone.
    EXPECT_EQ(connect("127.0.0.1", 1), "80 gone ");
    EXPECT_EQ(connect("no such host", 1), "81 ");
    EXPECT_EQ(connect("127.0.0.1", servers.battle().port()), "1 ");

    heard.clear();
    client->ConnectToServer("127.0.0.1", servers.battle().port(), 501, 7, [this](int) { heard += "late "; });
    // The world has not been stepped since the request, so the attempt is given up before its
    // outcome is told. Neither the result handler nor the disconnect handler may speak afterwards.
    client->Disconnect();
    wait(30);
    EXPECT_EQ(heard, "");
}

TEST_F(LobbyLink, EachRequestIsAsTheServerWantsIt) {
    // A multiset, because the number of calls matters: two listeners on each id count every answer
    // twice.
    std::multiset<int> answers;
    for (const int id :
         {TcpMessageID::LoginAck, TcpMessageID::EnterRoomAck, TcpMessageID::WaitingRoomEnterAck,
          TcpMessageID::WaitingRoomLeaveAck, TcpMessageID::WaitingRoomChangeHeroAck,
          TcpMessageID::WaitingRoomChangeStatusAck, TcpMessageID::WaitingRoomStartMatchAck,
          TcpMessageID::WaitingRoomRematchAck, TcpMessageID::WaitingRoomCompleteMatchInfo, TcpMessageID::HeartBeatAck})
        for (const int listener : {1, 2})
            client->AddHandler(id, {this, listener, [&, id](const Shared<TcpMessage>&) { answers.insert(id); }});
    // The callback is left empty, since owner and number are enough to find the handler. Listener
    // 1 stays, so the heartbeat's answer is counted once.
    client->RemoveHandler(TcpMessageID::HeartBeatAck, {this, 2, {}});

    connect("127.0.0.1", servers.battle().port());
    client->LoginReq(GameConst::MatchType::ranked, 33, 5);
    // The login is repeated with a region on the list, so that the server judges the request in
    // both states.
    regions->AddRegionLatencyData({"localhost", 5100, "seoul"});
    client->LoginReq(GameConst::MatchType::ranked, 33, 5);
    // An id of 2^40 doesn't fit into 32 bits.
    client->EnterRoomReq(std::int64_t{1} << 40, 1000, 1, 1001, 2, 0);
    client->WaitingRoomEnter(9, 33, 5);
    client->WaitingRoomChangeHero(9, 1000);
    client->WaitingRoomChangeStatus(9, 1);
    client->WaitingRoomStartMatch(9);
    client->WaitingRoomLeave(9);
    client->WaitingRoomRematch(1, "again", 1, 33, 5);
    // Sent last, because its answer ends the wait: the other answers have to be in by then.
    client->HeartBeatReq();
    world.waitFor([&] { return answers.contains(TcpMessageID::HeartBeatAck); });
    // Two logins times two listeners make four entries of 2. The single 5 is the heartbeat, and
    // the other ids come in pairs.
    EXPECT_EQ(answers, (std::multiset<int>{2,   2,   2,   2,   5,   7,   7,   101, 101, 111, 111,
                                           121, 121, 131, 131, 141, 141, 153, 153, 161, 161}));
    EXPECT_EQ(servers.complaints(), std::vector<std::string>());
}

TEST_F(LobbyLink, LeavesAServerThatFellSilent) {
    std::string event, message;
    CustomEventReporter::record = [&](std::string_view name, const CustomEventReporter::Parameters& parameters) {
        event = name;
        message = parameters.at("Message").get<std::string>();
    };
    // Declared before the server, whose handler refers to it and holds back the first bytes until
    // it is set.
    std::atomic<bool> speak = false;
    support::LoopbackServer server([&](int socket) {
        while (!speak) std::this_thread::yield();
        support::LoopbackServer::write(socket, "\x01\x05");
        // Reading until the client hangs up keeps the socket open, so the disconnect below is the
        // client's own decision.
        while (!support::LoopbackServer::read(socket).empty()) {
        }
    });
    connect("127.0.0.1", server.port());
    world.run(100);
    EXPECT_TRUE(client->is_connected());  // it has never spoken
    bool spoken = false;
    // Registered before the server may speak, or the message could slip by unnoticed.
    client->AddHandler(TcpMessageID::HeartBeatAck, {this, 1, [&](const Shared<TcpMessage>&) { spoken = true; }});
    speak = true;
    world.waitFor([&] { return spoken; });
    // Silence counts from the last message. After 29.9 the link still holds; the step of 0.6
    // brings it to 30.5, past the limit and equal to the time in the reported message.
    world.run(29.9);
    EXPECT_TRUE(client->is_connected());
    world.step(0.6);
    EXPECT_FALSE(client->is_connected());
    world.step();
    EXPECT_EQ(heard, "1 gone ");
    EXPECT_EQ(event, "tarnhold.BattleTcpError");
    EXPECT_TRUE(message.starts_with("server doesn't response : mute_time : 30.5")) << message;
}

TEST_F(LobbyLink, RegionsAreMeasuredAndRemembered) {
    // With the clock stopped, the minutes until the next check can be compared with exact numbers.
    const StoppedClock clock;
    CDNConfig::default_url_bases = {"http://down", "http://cdn"};
    ServerConfig::current = ServerConfig::createTest("any", "");
    ServerConfig::current->server_id = "kr1";
    // Only the second base has an answer prepared, so the list arrives only if the search goes on
    // after the first one. The file is named after the server id.
    world.http->on("http://cdn/ping_list/kr1.json", 200,
                   R"({"list": [{"region": "far", "server": "localhost", "port": "1"}]})");
    regions->onLogin();
    // The downloaded region must be in the list before "near" is added, which makes "far" entry 0
    // and "near" entry 1.
    world.waitFor([&] { return !regions->grabLatencies(0).empty(); });
    regions->AddRegionLatencyData({"127.0.0.1", servers.battle().port(), "near"});
    regions->onLoadComplete();
    world.run(1.9);
    const auto near = [&](int type) { return regions->grabLatencies(type).at(1); };
    EXPECT_EQ(near(0).last, -1);
    world.waitFor([&] { return near(0).last >= 0; });
    wait(100);  // for the other one
    EXPECT_EQ(near(0).region_hash_id, hash31("near"));
    EXPECT_LE(near(0).min, near(0).max);
    EXPECT_EQ(near(1).last, -1);  // not on the carrier's network
    // Nobody answers at port 1, so this region keeps -1, the mark of a value never measured.
    EXPECT_EQ(regions->grabLatencies(0).at(0).max, -1);

    const auto minutesUntilNext = [](const std::string& server) {
        // A new object reads what was stored. Its region name and port differ from those measured,
        // so the result must be found by the server's address.
        const RegionLatency stored("any", server, 1);
        return (stored.latency[0].next_check_time - DateTime::utcNow()).totalMinutes();
    };
    EXPECT_NEAR(minutesUntilNext("127.0.0.1"), 60, 0.0001);  // stored without fractions of a millisecond
    EXPECT_EQ(minutesUntilNext("localhost"), 0);             // unknown ones at the next start
    EXPECT_EQ(RegionLatency("any", "127.0.0.1", 1).latency[0].max, near(0).max);
    EXPECT_EQ(servers.complaints(), std::vector<std::string>());
}

TEST_F(LobbyLink, ASlowRegionIsMeasuredAgainSoon) {
    const StoppedClock clock;
    RegionLatency::Latency latency("server", 1);
    const auto answer = [&](int milliseconds) {
        PingAck ack;
        // The answer carries the time at which its ping was sent, so setting that back simulates
        // the round trip.
        ack.time = pingTime() - milliseconds;
        latency.onPingAck(ack);
    };
    const DateTime now = DateTime::utcNow();
    EXPECT_TRUE(latency.check_n_startPing(now));
    // The first call has started a check, and a second one at the same moment must not start
    // another.
    EXPECT_FALSE(latency.check_n_startPing(now));
    for (const int time : {2000, 1000, 9000, 3000}) answer(time);
    EXPECT_EQ(latency.min, 1000);
    EXPECT_EQ(latency.max, 9000);
    EXPECT_EQ(latency.last, 3000);
    latency.onCheckComplete();
    // Five minutes, against the 60 that the quick local server gets in the test above.
    EXPECT_EQ((latency.next_check_time - now).totalMinutes(), 5);
    // The send time now lies 5000 ms ahead. The negative round trip is raised to 0, as -1 would
    // read as never measured.
    answer(-5000);  // the clock was set back
    EXPECT_EQ(latency.last, 0);
}

TEST_F(LobbyLink, TheNearestServerIsChosen) {
    engine::setPingScript([](const std::string& address) {
        // An address without an answer gets 0. It must not win as the fastest, so 25 beats both 40
        // and the 0 of 10.0.0.2.
        return address == "10.0.0.1" ? 40 : address == "10.0.0.3" ? 25 : address == "10.0.0.4" ? 10000 : 0;
    });
    // Addresses reach the script without scheme, port or path, yet the winner is returned as the
    // list spells it. Entries that are no address, or not even text, are passed over.
    const std::pair<const char*, const char*> cases[] = {
        {R"(["http://10.0.0.1:80/a", "10.0.0.2", "https://10.0.0.3", "no host", "10.0.0.4"])", "https://10.0.0.3"},
        {R"(["10.0.0.2"])", ""},
        {R"([5])", ""},
    };
    for (const auto& [list, expected] : cases) {
        // Tells a callback with an empty result from one that never came.
        std::string best = "nothing yet";
        start(engine::root(), PingChecker::check(JsonArray(list), [&](const std::string& found) { best = found; }));
        world.run(2);
        EXPECT_EQ(best, expected);
    }
}

}  // namespace
}  // namespace tarnhold
