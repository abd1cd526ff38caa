/*
 * Runs a battle that doesn't thin out and times each frame by itself, since a mean would hide the
 * slow frames that a player notices. The room steps in every sixth frame, ten times a second, and
 * the frames between only carry the visuals on; filling the ranks falls into the same sixth frames
 * and is timed with them.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "core/base/Log.h"
#include "engine/picture/Picture.h"
#include "support/ShownMatch.h"

namespace tarnhold {
namespace {

// The fallen are replaced, so that 40 a side fight all the time.
void fillRanks(support::ShownMatch& match, int turn) {
    constexpr int kinds[]{101, 102, 103, 104, 214, 303, 203, 108};
    for (const int team : {0, 1}) {
        const auto fights = [](const LogicActor* actor) { return actor->isCharacter() && !actor->isDead(); };
        // Starts from the number still fighting, so only the missing are spawned. With 37 left in
        // turn 5 the first place is 42 % 40 = 2: kind 103 at x = -125, and y = -130 for team 0 or
        // 130 for team 1.
        for (auto count = std::ranges::count_if(match.room().getField().getActorList(team), fights); count < 40;
             ++count) {
            const int place = static_cast<int>(count + turn) % 40;
            match.spawn(kinds[place % 8], team, place % 10 * 50 - 225, (team * 2 - 1) * (130 + place / 10 * 25));
        }
    }
}

// One frame of 60 a second: simulation, visuals and fog; with the argument 1 also painting at 540 x 960.
void frameOf40ASide(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    support::Stage stage;
    support::ShownMatch match(stage, {});
    std::vector<double> times;
    // KeepRunning isn't asked during the first 120 frames, so the library's clock starts after
    // them, and `times` leaves them out too.
    for (int frame = 0; frame < 120 || state.KeepRunning(); ++frame) {
        const auto begin = std::chrono::steady_clock::now();
        if (frame % 6 == 0) {
            fillRanks(match, frame / 6);
            match.stepRoom();
        }
        match.frame(1.0 / 60);
        if (state.range(0) == 1) benchmark::DoNotOptimize(engine::drawPicture());
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
        if (frame >= 120) times.push_back(took.count());
    }
    std::ranges::sort(times);
    // Of 1200 sorted times this is the one at index 1188, with 11 at or above it.
    state.counters["ms_99_of_100"] = times.at(times.size() * 99 / 100);
    state.counters["actors"] = static_cast<double>(match.field().getActorList().size());
    setLogSink({});
}
BENCHMARK(frameOf40ASide)->Arg(0)->Arg(1)->Iterations(1200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tarnhold
