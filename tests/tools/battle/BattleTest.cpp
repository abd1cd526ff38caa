/*
 * Tests the battle tool: keeping and replaying a battle, trying whole battles, placing cards and
 * reading arguments. The replay test plays a match with scripted players, saves its log with a
 * hash of the final state, and plays the loaded log again without players. Equal hashes then mean
 * that the log alone leads to the same end. The tests that need a match load the tables first.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Options.h"
#include "battle/Recording.h"
#include "battle/Trial.h"
#include "core/math/Random.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/Placement.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/log/MatchLog.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "support/SourceFolder.h"
#include "support/TemporaryFolder.h"

namespace tarnhold::battle {
namespace {

// Plays until the room leaves the start status and returns the hash of its state. Players act
// before each step, so what they do is there when the step runs. With an empty list nothing but
// the room itself, for instance one built from a recorded log, decides what happens.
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
    // Both generators get fixed seeds, the private one that draws the decks and the shared one, so
    // that a failure can be repeated.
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
    // The temporary match lives until the end of this whole expression, so the reference to its
    // room stays valid while it plays.
    EXPECT_EQ(playToEnd(*balance::HeadlessMatch(recording.log).room, {}), state);

    std::ifstream in(file, std::ios::binary);
    // The whole file is read before refused() writes over it, so each damaged version is made from
    // the good bytes.
    std::string bytes{std::istreambuf_iterator<char>(in), {}};
    const auto refused = [&](const std::string& changed) {
        std::ofstream(file, std::ios::binary) << changed;
        EXPECT_THROW(load(file), RecordingError);
    };
    refused(bytes.substr(0, bytes.size() - 1));
    refused(bytes.substr(0, 20));
    refused("another file");
    // One changed byte in the middle leaves the length as it was, so load() has to notice the
    // content itself. This comes last because it changes the bytes in place.
    ++bytes[bytes.size() / 2];
    refused(bytes);
}

// Twice in each mode.
TEST(Battle, NothingGoesWrongInIt) {
    balance::loadTables(support::sourceFile("data"));
    for (int number = 0; number < 18; ++number)
        EXPECT_EQ(tryBattle(number, support::sourceFile("data")), std::vector<std::string>()) << number;
}

TEST(Battle, EveryCardFindsItsPlaceFromTheStart) {
    balance::loadTables(support::sourceFile("data"));
    const balance::HeadlessMatch match(1, 11, {1000}, {1000}, 9);
    match.room->startGame();
    const LogicMatchBrain& player = match.room->getBrain(0);
    const Placement placement(player);
    for (const auto& [id, row] : allRows<RefActor>()) {
        // Artifacts and cards with an unlock league outside 1 to 98 aren't tried.
        if (row->unlock_league_ref_id < 1 || row->unlock_league_ref_id > 98 || row->type == Const::ActorType_Artifact)
            continue;
        const LogicMatchCard card(&player.getCardDeck(), -1, id);
        // Made anew for each card, so that a snap for one card can't shift where the next one
        // starts.
        IntVector2 cell(12, 10);
        Vector2 position;
        EXPECT_TRUE(placement.snapToSafeDomination(card, cell, position)) << row->name;
        // A spell may land even on the townhall's own cell, unless it summons something. Summoning
        // spells and all other cards must be refused there.
        const bool goes_anywhere = card.isSpell() && row->logic_actor != "LogicSpell_Summon";
        const IntVector2 keep = Const::Townhall_Position[1];
        EXPECT_EQ(placement.canSpawn(card, keep.x, keep.y), goes_anywhere) << row->name;
    }
}

TEST(Battle, WrongArgumentsAreNamed) {
    const Options options = parseOptions({"--seed", "7", "--deck", "1000,100", "--live"});
    EXPECT_EQ(options.seed, 7);
    EXPECT_EQ(options.decks[0], (std::vector{1000, 100}));
    EXPECT_TRUE(options.live);
    // In turn: a misspelt option, a missing value, a value that is no number, an empty item in a
    // list, and a negative seed.
    for (const std::vector<std::string>& wrong :
         {std::vector<std::string>{"--sed", "1"}, {"--seed"}, {"--seed", "x"}, {"--deck", "1,,2"}, {"--seed", "-1"}})
        EXPECT_THROW(parseOptions(wrong), UsageError) << wrong[0];
}

}  // namespace
}  // namespace tarnhold::battle
