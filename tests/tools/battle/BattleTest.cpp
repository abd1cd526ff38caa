#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Options.h"
#include "battle/Recording.h"
#include "core/math/Random.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "support/SourceFolder.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::battle {
namespace {

std::uint64_t playToEnd(LogicMatchRoom& room, std::vector<balance::ScriptedPlayer> players) {
    room.startGame();
    while (room.getMatchStatus() == LogicMatchConst::RoomStatus::start) {
        for (auto& player : players) player.act();
        room.doStep();
    }
    StateHash hash;
    room.hashState(hash);
    return hash.value();
}

TEST(Battle, AKeptBattlePlaysAgainToTheSameState) {
    balance::loadTables(support::sourceFile("data"));
    PrivateRandom random(5);
    Random::seed(5);
    const balance::Deck blue = balance::randomDeck(random), red = balance::randomDeck(random);
    balance::HeadlessMatch match(5, 10, {blue.begin(), blue.end()}, {red.begin(), red.end()}, 9);
    const std::uint64_t state = playToEnd(*match.room, {{*match.room, 0, 1}, {*match.room, 1, 2}});
    const support::TemporaryFolder folder;
    const std::string file = folder.path + "/kept_battle";
    save({match.room->getSyncWorker().getMatchLog(), 0, state}, file);

    const Recording recording = load(file);
    EXPECT_EQ(recording.state_hash, state);
    EXPECT_EQ(playToEnd(*balance::HeadlessMatch(recording.log).room, {}), state);

    std::ifstream in(file, std::ios::binary);
    std::string bytes{std::istreambuf_iterator<char>(in), {}};
    const auto refused = [&](const std::string& changed) {
        std::ofstream(file, std::ios::binary) << changed;
        EXPECT_THROW(load(file), RecordingError);
    };
    refused(bytes.substr(0, bytes.size() - 1));
    refused(bytes.substr(0, 20));
    refused("another file");
    ++bytes[bytes.size() / 2];
    refused(bytes);
}

TEST(Battle, WrongArgumentsAreNamed) {
    const Options options = parseOptions({"--seed", "7", "--deck", "1000,100", "--live"});
    EXPECT_EQ(options.seed, 7);
    EXPECT_EQ(options.decks[0], (std::vector{1000, 100}));
    EXPECT_TRUE(options.live);
    for (const std::vector<std::string>& wrong :
         {std::vector<std::string>{"--sed", "1"}, {"--seed"}, {"--seed", "x"}, {"--deck", "1,,2"}, {"--seed", "-1"}})
        EXPECT_THROW(parseOptions(wrong), UsageError) << wrong[0];
}

}  // namespace
}  // namespace tarnhold::battle
