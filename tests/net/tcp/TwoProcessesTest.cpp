/*
 * Plays one match between two separate processes over a local battle server and compares the
 * hashes of their final states. The same test is both parent and child: the parent hosts the
 * server, starts two copies of its own program and waits for them, and an environment variable
 * tells a copy that it is a player. Each player loads its tables, meets the other through files in
 * a shared folder, plays its side and writes its hash there. The parent reads the two hashes once
 * both processes have ended.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "core/math/Random.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "server/LocalServers.h"
#include "support/BattlePlayer.h"
#include "support/SlowRoad.h"
#include "support/SourceFolder.h"
#include "support/TemporaryFolder.h"

namespace tarnhold {
namespace {

// "port client folder": makes this process one of the players of TwoProcesses.ComeToTheSameState.
constexpr const char* player_variable = "TARNHOLD_TEST_PLAYER";

// Both players come to the server at the same time, however long their tables take to load.
void meetInFolder(const std::string& folder, int client_id) {
    // The stream is closed at once and leaves an empty file, whose existence is the whole signal.
    std::ofstream(folder + "/ready" + std::to_string(client_id));
    for (int tries = 0; tries < 20000; ++tries) {
        // The names are fixed, so the ids must be those the parent hands out.
        if (std::filesystem::exists(folder + "/ready601") && std::filesystem::exists(folder + "/ready602")) return;
        // 20,000 tries of 10 ms give the other player at least 200 seconds.
        usleep(10000);
    }
    throw Error("the other player never came");
}

// A whole match over the battle server, one side played by this process. Answers the state at its end.
std::uint64_t playOneSide(int port, int client_id, const std::string& folder) {
    balance::loadTables(support::sourceFile("data"));
    meetInFolder(folder, client_id);
    // Each process gets a different seed. Anything in the match that drew from this shared
    // generator would drive the two states apart.
    Random::seed(client_id);
    support::World world;
    support::Player player(world, client_id);
    player.connect(port);
    player.login(GameConst::MatchType::ranked);
    player.enter();
    player.start();

    // The same seed in both processes, and blue drawn before red, so both build the same decks
    // without exchanging them.
    PrivateRandom decks(4);
    const balance::Deck blue = balance::randomDeck(decks), red = balance::randomDeck(decks);
    balance::MatchMode mode;
    mode.prepare = [&](LogicMatchRoomCreateInfo& info) {
        // The match is built from local decks, so its members must be given the client ids that
        // the server assigned.
        for (std::size_t i = 0; i < player.members.size(); ++i)
            info.getMatchStartMembers().at(i)->client_id = player.members[i]->client_id;
        info.setClientID(client_id);
        info.setSyncWorkerType(LogicMatchConst::SyncWorkerType::pvp);
        // This pointer owns nothing and will not delete the link. The player is declared before
        // the match and therefore outlives it.
        info.setTcpClient(std::shared_ptr<MatchLink>(std::shared_ptr<void>(), &player.link));
    };
    balance::HeadlessMatch match(player.match_id, 10, {blue.begin(), blue.end()}, {red.begin(), red.end()}, 9, mode);
    LogicMatchRoom& room = *match.room;
    balance::ScriptedPlayer hand(room, player.member_id, client_id);
    room.startGame();
    while (room.getMatchStatus() == LogicMatchConst::RoomStatus::start && !player.closed) {
        const auto confirmed = player.await<SyncAck>(TcpMessageID::SyncAck);
        // Frame 0 on an open connection is taken as no answer at all. Throwing ends the process
        // with an error instead of leaving it to wait forever.
        if (confirmed->frame == 0 && !player.closed) throw Error("the server has fallen silent");
        room.getSyncWorker().dispatchSyncAck(*confirmed);
        // One confirmation may release several frames. The status is checked before each, as the
        // match can end among them, and commands are given before the frame is computed.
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
        char folder[500];
        // %499s leaves room for the closing zero in 500 characters. It also stops at a blank, so
        // the folder's path must not contain one.
        ASSERT_EQ(std::sscanf(player, "%d %d %499s", &port, &client_id, folder), 3);
        const std::uint64_t state = playOneSide(port, client_id, folder);
        std::ofstream(folder + ("/state" + std::to_string(client_id))) << state;
        return;
    }

    server::LocalServers::Settings settings;
    settings.battle.frame_seconds = 0.001;
    settings.battle.frames_until_ai = support::endless_patience;
    server::LocalServers servers(settings);
    // The players are given the port of the road, not that of the server, so all their traffic
    // passes through it.
    support::SlowRoad road(servers.battle().port(), 0.003);
    const support::TemporaryFolder home;
    const std::string& folder = home.path;
    std::vector<pid_t> players;
    for (const int client_id : {601, 602}) {
        const std::string variable = std::to_string(road.port()) + " " + std::to_string(client_id) + " " + folder;
        players.push_back(fork());
        // The parent goes on to the next player; what follows runs in the child alone, including
        // the change of the environment.
        if (players.back() != 0) continue;
        setenv(player_variable, variable.c_str(), 1);
        // A forked child has only the thread that called fork. Starting the program afresh gives
        // it a complete process with singletons of its own, and the filter limits it to this test.
        execl("/proc/self/exe", "player", "--gtest_filter=TwoProcesses.*", "--gtest_brief=1", nullptr);
        // Reached only if execl failed. Without it the child would go on with the parent's loop.
        _exit(127);
    }
    std::vector<std::uint64_t> states;
    for (std::size_t i = 0; i < players.size(); ++i) {
        // Stays -1, and so fails the check, if waitpid itself fails.
        int status = -1;
        waitpid(players[i], &status, 0);
        EXPECT_EQ(status, 0);
        std::uint64_t state = 0;
        std::ifstream(folder + "/state" + std::to_string(601 + i)) >> state;
        states.push_back(state);
    }
    // A missing file leaves 0, and two missing files would otherwise count as equal states.
    EXPECT_NE(states.at(0), 0u);
    EXPECT_EQ(states.at(0), states.at(1));
}

}  // namespace
}  // namespace tarnhold
