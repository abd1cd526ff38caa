/*
 * Measures world.step() under chosen loads, and two kinds of work done between steps: making and
 * deleting pooled rows, and starting short routines. Each benchmark makes its own World before the
 * first node or routine and fills it ahead of the timed loop.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/SceneObjectCache.h"
#include "support/World.h"

// The cost of one frame of a busy lobby: what is on the screen, what waits, and what is hidden.

namespace tarnhold::engine {
namespace {

// The counter goes through DoNotOptimize, so the compiler can't drop the otherwise empty work.
struct Widget : Component {
    int frames = 0;
    void onFrame() override { benchmark::DoNotOptimize(++frames); }
};

void fill(Ref<Node> parent, int nodes) {
    for (int i = 0; i < nodes; ++i) Node::make("widget", parent)->add<Widget>();
}

// 300 hidden screens of 50 nodes each
void addHiddenScreens() {
    for (int i = 0; i < 300; ++i) {
        const Ref<Node> screen = Node::make("screen");
        fill(screen, 50);
        screen->setActive(false);
    }
}

// Odd routines wait for a condition that never holds, even ones for a billion seconds, some 31
// years. None ends during a run, so the load stays the same.
void addWaitingRoutines(int count) {
    for (int i = 0; i < count; ++i) {
        start(root(), [i]() -> Routine {
            if (i % 2)
                co_await Until{[] { return false; }};
            else
                co_await Seconds{1e9};
        });
    }
}

void frame(benchmark::State& state) {
    support::World world;
    fill(Node::make("screen"), static_cast<int>(state.range(0)));
    // The second argument is only a switch: any value but 0 adds the same 300 screens.
    if (state.range(1)) addHiddenScreens();
    addWaitingRoutines(static_cast<int>(state.range(2)));
    // An untimed step takes the work that only a first frame has out of the result.
    world.step();
    for (auto _ : state) world.step();
}
BENCHMARK(frame)
    ->ArgNames({"active", "hidden", "waiting"})
    ->Args({0, 0, 0})
    ->Args({0, 300, 0})
    ->Args({2000, 0, 0})
    ->Args({2000, 300, 0})
    ->Args({2000, 300, 1000})
    ->Unit(benchmark::kMicrosecond);

struct Row : Component {
    Ref<Node> icon;
    std::string title = "row";
    FIELDS(Row, icon, title)
};

// A list of 100 rows of 5 nodes is filled and emptied.
void pooledRows(benchmark::State& state) {
    support::World world;
    const Ref<Node> source = Node::make("row"), list = Node::make("list");
    source->setActive(false);
    // Four widgets and the row itself make the 5 nodes.
    fill(source, 4);
    const auto row = source->add<Row>();
    row->icon = source->child(0);
    std::vector<Ref<Row>> rows(100);
    for (auto _ : state) {
        for (auto& one : rows) one = SceneObjectCache::Make(row, list);
        for (auto& one : rows) SceneObjectCache::Delete(one->node());
        // With the argument 0 the cache is purged after each round, so the next one can't live on
        // the rows just deleted.
        if (!state.range(0)) SceneObjectCache::purgeCacheByType(1);
        world.step();
    }
}
BENCHMARK(pooledRows)->ArgName("reused")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// One round covers 1,000 routines, so a result of 500 microseconds means 500 nanoseconds for each,
// with its share of the step.
void routineFromStartToEnd(benchmark::State& state) {
    support::World world;
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i) start(root(), []() -> Routine { co_await NextFrame{}; });
        world.step();
    }
}
BENCHMARK(routineFromStartToEnd)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold::engine
