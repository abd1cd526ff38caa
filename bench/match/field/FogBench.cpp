#include <benchmark/benchmark.h>

#include "support/FogField.h"

namespace tarnhold {
namespace {

// One rebuild of all layers, with so many units and buildings that look around.
void fogRebuild(benchmark::State& state) {
    support::FogCrowd crowd(1, static_cast<int>(state.range(0)));
    for (int i = 0; i < 1000; ++i) crowd.step();
    for (auto _ : state) crowd.step();
}
BENCHMARK(fogRebuild)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold
