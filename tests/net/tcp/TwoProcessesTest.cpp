#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "core/Random.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "server/LocalServers.h"
#include "support/BattlePlayer.h"
#include "support/SlowRoad.h"
#include "support/SourceFolder.h"

namespace tarnhold {
namespace {

// "port client result": makes this process one of the players of TwoProcesses.ComeToTheSameState.
constexpr const char* player_variable = "TARNHOLD_TEST_PLAYER";

// A whole match over the battle server, one side played by this process. Answers the state at its end.
std::uint64_t playOneSide(int port, int client_id) {
    balance::loadTables(support::sourceFile("data"));
    Random::seed(client_id);
    support::World world;
    support::Player player(world, client_id);
    player.connect(port);
    player.login(GameConst::MatchType::ranked);
    player.enter();
    player.start();

    PrivateRandom decks(4);
    const balance::Deck blue = balance::randomDeck(decks), red = balance::randomDeck(decks);
    balance::MatchMode mode;
    mode.prepare = [&](LogicMatchRoomCreateInfo& info) {
        for (std::size_t i = 0; i < player.members.size(); ++i)
            info.getMatchStartMembers().at(i)->client_id = player.members[i]->client_id;
        info.setClientID(client_id);
        info.setSyncWorkerType(LogicMatchConst::SyncWorkerType::pvp);
        info.setTcpClient(std::shared_ptr<MatchLink>(std::shared_ptr<void>(), &player.link));
    };
    balance::HeadlessMatch match(player.match_id, 10, {blue.begin(), blue.end()}, {red.begin(), red.end()}, 9, mode);
    LogicMatchRoom& room = *match.room;
    balance::ScriptedPlayer hand(room, player.member_id, client_id);
    room.startGame();
    while (room.getMatchStatus() == LogicMatchConst::RoomStatus::start && !player.closed) {
        room.getSyncWorker().dispatchSyncAck(*player.await<SyncAck>(TcpMessageID::SyncAck));
        while (room.getFrame() < room.getSyncWorker().getReservedFrame() &&
               room.getMatchStatus() == LogicMatchConst::RoomStatus::start) {
            hand.act();
            room.doStep();
        }
    }
    StateHash hash;
    room.hashState(hash);
    return hash.value();
}

TEST(TwoProcesses, ComeToTheSameState) {
    if (const char* player = std::getenv(player_variable)) {
        int port = 0, client_id = 0;
        char result[500];
        ASSERT_EQ(std::sscanf(player, "%d %d %499s", &port, &client_id, result), 3);
        std::ofstream(result) << playOneSide(port, client_id);
        return;
    }

    server::LocalServers::Settings settings;
    settings.battle.frame_seconds = 0.001;
    server::LocalServers servers(settings);
    support::SlowRoad road(servers.battle().port(), 0.003);
    std::vector<std::string> results;
    std::vector<pid_t> players;
    for (const int client_id : {601, 602}) {
        results.push_back(testing::TempDir() + "state_of_" + std::to_string(client_id) + "_" +
                          std::to_string(getpid()));
        unlink(results.back().c_str());
        const std::string variable =
            std::to_string(road.port()) + " " + std::to_string(client_id) + " " + results.back();
        players.push_back(fork());
        if (players.back() != 0) continue;
        setenv(player_variable, variable.c_str(), 1);
        execl("/proc/self/exe", "player", "--gtest_filter=TwoProcesses.*", "--gtest_brief=1", nullptr);
        _exit(127);
    }
    std::vector<std::uint64_t> states;
    for (std::size_t i = 0; i < players.size(); ++i) {
        int status = -1;
        waitpid(players[i], &status, 0);
        EXPECT_EQ(status, 0);
        std::uint64_t state = 0;
        std::ifstream(results[i]) >> state;
        states.push_back(state);
    }
    EXPECT_NE(states.at(0), 0u);
    EXPECT_EQ(states.at(0), states.at(1));
}

}  // namespace
}  // namespace tarnhold
