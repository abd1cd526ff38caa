/*
 * Plays a match of a scripted player against a bot, then replays it from its own log, and compares
 * the time of both frame by frame. timeFrames() runs either one to its end. Because the replay
 * takes the place of the match in the same BotGame, the log has to be taken out first.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "balance/ScriptedPlayer.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"
#include "support/BotGame.h"

namespace tarnhold {
namespace {

// Milliseconds of this thread's own work, for each frame to the match's end.
std::vector<double> timeFrames(support::BotGame& game, const std::function<void()>& before_frame) {
    // The thread's processor time leaves out waiting and the work of other threads.
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return time.tv_sec * 1e3 + time.tv_nsec * 1e-6;
    };
    std::vector<double> frames;
    while (game.isRunning()) {
        // Runs before the clock is read, so the scripted player's own work is not charged to the
        // live match.
        before_frame();
        const double begin = now();
        game.step();
        frames.push_back(now() - begin);
    }
    return frames;
}

// A match against a bot, and its replay: what a frame takes longer in the first is thinking.
void botAgainstReplay(benchmark::State& state, const char* profile) {
    support::BotGame game;
    double played = 0, replayed = 0, longest_thought = 0;
    int seed = 0;
    for (auto _ : state) {
        game.start(balance::withBot({}, game.files, {profile}), 10, game.deck, ++seed);
        balance::ScriptedPlayer player(game.room(), 0, seed);
        const std::vector<double> live = timeFrames(game, [&] { player.act(); });
        const auto result = TcpMapPacket::create(TcpMessageID::MatchEndFirstAck);
        // The result is filled from the finished room and handed to its sync worker before the log
        // is fetched for the replay.
        game.room().buildMatchEndReq(*result, 0);
        game.room().getSyncWorker().setMatchEndFirstAck(result);
        // The argument is a Shared of its own, so the log outlives the match that emplace()
        // replaces. From here on room() is that of the replay.
        game.match.emplace(Shared<MatchLog>(game.room().getSyncWorker().getMatchLog()));
        game.room().startGame();
        const std::vector<double> again = timeFrames(game, [] {});
        // Frames are compared in pairs, so the tail of the longer run is left out.
        for (std::size_t frame = 0; frame < std::min(live.size(), again.size()); ++frame) {
            played += live[frame];
            replayed += again[frame];
            // A live frame of 5 ms whose replay takes 2 ms counts as 3 ms of thinking.
            longest_thought = std::max(longest_thought, live[frame] - again[frame]);
        }
    }
    state.counters["times the replay"] = played / replayed;
    state.counters["longest thought, ms"] = longest_thought;
}
// The two runs differ only in the bot's profile; ten iterations play the seeds 1 to 10 in both.
BENCHMARK_CAPTURE(botAgainstReplay, graphs, "veteran")->Iterations(10)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(botAgainstReplay, built_in, "plain")->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tarnhold
