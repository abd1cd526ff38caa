#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>

#include "engine/picture/Picture.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "robot/Match.h"
#include "ui/startup/UIStartup.h"

// What the opening of each screen costs is told by ./run gallery --slower-than 33 --jobs 1.

namespace tarnhold {
namespace {

using robot::Match;
using robot::Robot;

// The local servers share the process, so only the game's own thread is timed.
template <class Work>
double millisecondsOf(Work work) {
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    const double begin = now();
    work();
    return now() - begin;
}

// From the launch to the lobby, with everything downloaded before.
void secondStart(benchmark::State& state) {
    Robot robot;
    robot.enterLobby();
    for (auto _ : state) {
        robot.quit();
        const double scene = millisecondsOf([&] { robot.launch(); });
        const double steps = millisecondsOf([&] { robot.waitFor("the lobby", [] { return !UIStartup::isShown(); }); });
        state.counters["ms_building_screens"] = scene;
        state.counters["ms_steps"] = steps;
        state.SetIterationTime((scene + steps) / 1e3);
    }
}
BENCHMARK(secondStart)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

void frameOfAnIdleLobby(benchmark::State& state) {
    Robot robot;
    robot.enterLobby();
    for (auto _ : state) robot.frame(1.0 / 60);
}
BENCHMARK(frameOfAnIdleLobby)->Unit(benchmark::kMillisecond);

// The fallen are replaced, so that 40 a side fight all the time.
void fillRanks(Match& match, LogicMatchBrain& side, int row, int turn) {
    constexpr int kinds[]{101, 102, 103, 104, 214, 303, 203, 108};
    const auto fights = [](const LogicActor* actor) { return actor->isCharacter() && !actor->isDead(); };
    for (auto count = std::ranges::count_if(match.room().getField().getActorList(side.getTeamType()), fights);
         count < 40; ++count) {
        const int place = static_cast<int>(count + turn) % 40;
        match.place(side, kinds[place % 8], {3 + place % 10 * 2, row + place / 10});
    }
}

// One frame of 60 a second: simulation, visuals, fog and HUD; with the argument 1 also painting at 540 x 960.
void frameOfAMatch(benchmark::State& state) {
    Robot robot;
    robot.enterLobby();
    Match match(robot);
    std::vector<double> times;
    for (int frame = 0; frame < 120 || state.KeepRunning(); ++frame) {
        if (frame % 6 == 0) {
            fillRanks(match, match.brain(), 11, frame / 6);
            fillRanks(match, match.opponent(), 21, frame / 6);
        }
        const double took = millisecondsOf([&] {
            robot.frame(1.0 / 60);
            if (state.range(0) == 1) benchmark::DoNotOptimize(engine::drawPicture());
        });
        if (frame < 120) continue;
        times.push_back(took);
        state.SetIterationTime(took / 1e3);
    }
    std::ranges::sort(times);
    state.counters["ms_99_of_100"] = times.at(times.size() * 99 / 100);
}
BENCHMARK(frameOfAMatch)->Arg(0)->Arg(1)->Iterations(1200)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tarnhold
