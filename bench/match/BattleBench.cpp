#include <benchmark/benchmark.h>

#include "core/Log.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "support/Battlefield.h"

namespace tarnhold {
namespace {

using support::Battlefield;
using support::TinyTables;

// One logic frame (0.1 seconds) of a fight with so many units a side; whoever falls is replaced.
void battleFrame(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    const int units = static_cast<int>(state.range(0));
    Battlefield battle;
    battle.tables.config("match_time", 100000);
    battle.room();
    int spawned = 0;
    const auto frame = [&] {
        for (const int member : {0, 1}) {
            int alive = 0;
            for (const LogicActor* actor : battle.field().getActorList(member)) alive += actor->isCharacter();
            for (; alive < units; ++alive, ++spawned) {
                const int ref_id = std::array{TinyTables::fighter, TinyTables::archer, TinyTables::flyer}[spawned % 3];
                battle.spawn(member, ref_id, 2 + spawned * 7 % 21, member == 0 ? 14 : 30);
            }
        }
        battle.step();
        // Castles must not fall.
        for (const int member : {0, 1})
            battle.room().getBrain(member).getTownHallActor()->setHP(IntFloat::fromInt(1000));
    };
    for (int i = 0; i < 600; ++i) frame();
    for (auto _ : state) frame();
    state.counters["times real time"] =
        benchmark::Counter(0.1 * static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(battleFrame)->Arg(10)->Arg(40)->Arg(80)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold
