/*
 * Runs a battle from the command line, either a new one or a kept one, and tells it on standard
 * output. Both ways share play, which steps the room until it is no longer running and answers a
 * hash of its state. A new battle is drawn from the seed and can be saved along with that hash; a
 * replay must arrive at the same hash or it counts as failed. Messages about errors go to standard
 * error, and the exit status is 0 for success, 2 for a wrong argument and 1 for other failures.
 */
#include <chrono>
#include <cstdio>
#include <memory>
#include <thread>

#include "balance/BotMatch.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Battle.h"
#include "battle/Narrator.h"
#include "battle/Options.h"
#include "battle/Recording.h"
#include "core/base/Log.h"
#include "core/math/Random.h"
#include "core/time/FrameTime.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"
#include "support/SourceFolder.h"

namespace tarnhold::battle {
namespace {

constexpr int card_level = 9;
// Matches the ten frames a second that the help text promises for --live.
constexpr auto frame_time = std::chrono::milliseconds(100);

using Players = std::vector<balance::ScriptedPlayer>;

std::uint64_t stateOf(const LogicMatchRoom& room) {
    StateHash hash;
    room.hashState(hash);
    return hash.value();
}

// Steps the match to its end; answers its state at the last full second: a record ends before the command that
// ended the match itself.
std::uint64_t play(LogicMatchRoom& room, Players players, const Options& options) {
    Narrator narrator(room);
    std::uint64_t state = 0;
    room.startGame();
    if (!options.quiet) narrator.tellStart();
    // The time of the next frame is kept from the start, for the waiting below.
    for (auto next = std::chrono::steady_clock::now(); room.getMatchStatus() == LogicMatchConst::RoomStatus::start;) {
        // Players give their commands before the step, so that the step can take them up.
        for (auto& player : players) player.act();
        balance::stepWithBots(room);
        // At ten frames a second, a match that ends in frame 1234 answers the state of frame 1230.
        // One that ends within its first second answers 0.
        if (room.getFrame() % FrameTime::per_second == 0 && room.getMatchStatus() == LogicMatchConst::RoomStatus::start)
            state = stateOf(room);
        if (!options.quiet) narrator.follow();
        // Waiting for a point in time instead of a duration keeps the pace: if one frame takes 30
        // ms to compute, the wait is 70 ms, and delays don't add up.
        if (options.live) std::this_thread::sleep_until(next += frame_time);
    }
    // Told in quiet mode too, since the result is what remains there.
    narrator.tellEnd();
    std::printf("state %016llx\n", static_cast<unsigned long long>(state));
    return state;
}

// The same seed and options give the same battle, as long as the draws from random keep their
// order: battle, bot, then a number for each player.
void playNew(const Options& options) {
    PrivateRandom random(options.seed);
    Random::seed(options.seed);  // where units land exactly
    Battle battle = battleOf(options, random);
    if (!options.bot.empty()) addBot(battle, options, random, support::sourceFile("data"));
    balance::HeadlessMatch match(options.seed, battle.map, battle.decks[0], battle.decks[1], card_level, battle.mode);
    Players players;
    // Red gets a scripted player only if neither the mode nor a bot plays it.
    for (int side = 0; side < (battle.against_script ? 1 : 2); ++side)
        players.emplace_back(*match.room, side, random.Next());
    const std::uint64_t state = play(*match.room, std::move(players), options);
    if (options.save.empty()) return;
    // The record of a match ends with the server's answer to the result.
    auto result = TcpMapPacket::create(TcpMessageID::MatchEndFirstAck);
    match.room->buildMatchEndReq(*result, 0);
    LogicMatchRoomSyncWorker& record = match.room->getSyncWorker();
    record.setMatchEndFirstAck(std::move(result));
    // The stage is kept beside the log because modeOf needs it to set up the replay.
    save({record.getMatchLog(), options.stage, state}, options.save);
}

// Mode and stage come from the recording, not from the options; of these only --live and --quiet
// still have an effect.
void playAgain(const Options& options) {
    const Recording recording = load(options.replay);
    const balance::HeadlessMatch match(recording.log, modeOf(recording.log->match_type, recording.stage));
    // The comparison comes after the whole battle has been told, so the end of a differing replay
    // is still printed.
    if (play(*match.room, {}, options) != recording.state_hash)
        throw RecordingError("The battle went another way than when it was recorded.");
}

}  // namespace
}  // namespace tarnhold::battle

int main(int count, char** arguments) {
    using namespace tarnhold;
    setLogSink([](LogLevel level, std::string_view text) {
        // A string_view need not end in a zero byte, hence the explicit length.
        if (level == LogLevel::error) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
    try {
        // The first argument is the program's name and is skipped.
        const battle::Options options = battle::parseOptions({arguments + 1, arguments + count});
        if (options.help) {
            std::printf("%s", battle::help_text);
            return 0;
        }
        // Loaded after parsing, so that help and wrong options answer without the data folder, but
        // before either way of playing, since both need the tables.
        balance::loadTables(support::sourceFile("data"));
        options.replay.empty() ? battle::playNew(options) : battle::playAgain(options);
    } catch (const battle::UsageError& error) {
        std::fprintf(stderr, "%s ./run battle --help lists what there is.\n", error.what());
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
