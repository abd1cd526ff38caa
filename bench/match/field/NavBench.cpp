#include <benchmark/benchmark.h>

#include "match/field/nav/NavMesh2D_PathFinder.h"
#include "support/NavField.h"

namespace tarnhold {
namespace {

// After a building appears among so many.
void meshRebuild(benchmark::State& state) {
    support::NavField field(7, static_cast<int>(state.range(0)));
    for (auto _ : state) field.build();
}
BENCHMARK(meshRebuild)->Arg(0)->Arg(30)->Arg(60)->Unit(benchmark::kMicrosecond);

// From corner to corner, around so many buildings.
void pathAcrossTheField(benchmark::State& state) {
    support::NavField field(7, static_cast<int>(state.range(0)));
    NavMesh2D_PathFinder finder;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            finder.Search(field.mesh, Vector2::fromInts(-400, -850), Vector2::fromInts(400, 850), 3));
}
BENCHMARK(pathAcrossTheField)->Arg(0)->Arg(30)->Arg(60)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold
