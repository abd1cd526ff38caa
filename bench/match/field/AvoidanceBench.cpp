#include <benchmark/benchmark.h>

#include "support/Crowd.h"

namespace tarnhold {
namespace {

// One avoidance step of so many moving units.
void avoidanceStep(benchmark::State& state) {
    support::Crowd crowd(1, static_cast<int>(state.range(0)));
    for (int i = 0; i < 100; ++i) crowd.step();
    for (auto _ : state) crowd.step();
}
BENCHMARK(avoidanceStep)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold
