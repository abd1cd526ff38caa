/*
 * Measures screens and lists built from components that only declare fields. startUp times the
 * making of 300 screens and counts their memory, openScreen steps a world with a few of them
 * shown, sortPicture builds a draw list, and scrollList drags a long list. The benchmarks that use
 * BenchItem or BenchScreen register the types before making objects of them.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/picture/DrawList.h"
#include "engine/scene/SceneLoader.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"
#include "support/World.h"

// What the 300 screens of the lobby cost when nothing but their fields says how they look, and what a list costs that
// somebody scrolls.

namespace tarnhold::engine {
namespace {

// Like those of the lobby: some 25 fields of their own, and parts of own classes that have more.
struct BenchItem : Component {
    Ref<Image> icon, frame, img_new;
    Ref<Text> txt_name, txt_count;
    Ref<Button> btn_pick;
    // Needs txt_name to be set. scrollList sets that field by hand and leaves the others as they
    // are.
    void ScrollCellIndex(int index) { txt_name->text = "Row " + std::to_string(index); }
    void OnBtnPick() {}
    FIELDS(BenchItem, icon, frame, img_new, txt_name, txt_count, btn_pick)
    CALLS(BenchItem, ScrollCellIndex)
    BUTTONS(BenchItem, OnBtnPick)
};

struct BenchScreen : Component {
    Ref<Text> txt_title, txt_desc, txt_cost, txt_time, txt_level;
    Ref<Image> img_hero, img_badge, img_lock, img_gauge;
    Ref<Button> btn_close, btn_buy, btn_help;
    Ref<Toggle> toggle_all;
    Ref<Slider> slider_progress;
    Ref<Node> tr_icons, tr_effects, obj_lock;
    Ref<BenchItem> item_main, source_item;
    std::vector<Ref<BenchItem>> items;
    std::array<Ref<Image>, 3> img_stars;
    LoopOf<BenchItem> list_rows;
    float open_seconds = 0.3f;
    Color clr_on, clr_off;
    void OnBtnClose() {}
    void OnBtnBuy() {}
    void OnBtnHelp() {}
    FIELDS(BenchScreen, txt_title, txt_desc, txt_cost, txt_time, txt_level, img_hero, img_badge, img_lock, img_gauge,
           btn_close, btn_buy, btn_help, toggle_all, slider_progress, tr_icons, tr_effects, obj_lock, item_main,
           source_item, items, img_stars, list_rows, open_seconds, clr_on, clr_off)
    BUTTONS(BenchScreen, OnBtnClose, OnBtnBuy, OnBtnHelp)
};

// Only the loop that makes and hides the screens is timed; making the world, counting and tearing
// down happen while the timer is paused. The counters are overwritten in each iteration, so they
// show the last one.
void startUp(benchmark::State& state) {
    registerType<BenchItem>();
    registerType<BenchScreen>();
    double bytes = 0, nodes = 0, components = 0;
    for (auto _ : state) {
        state.PauseTiming();
        auto world = std::make_unique<support::World>();
        // Taken after the world exists, so the difference below is what the screens add. uordblks
        // counts bytes in use on malloc's heap; big blocks that malloc maps separately are not in
        // it.
        const std::size_t before = mallinfo2().uordblks;
        state.ResumeTiming();
        for (int i = 0; i < 300; ++i) makeScreen<BenchScreen>()->node()->setActive(false);
        state.PauseTiming();
        bytes = static_cast<double>(mallinfo2().uordblks - before);
        components = static_cast<double>(sceneTop().below<Component>(Inactive::count).size());
        std::vector<Ref<Node>> open = sceneTop().children();
        nodes = 0;
        // Walks the tree with a stack of its own instead of recursion. It starts from the
        // children, so the top node is not counted.
        while (!open.empty()) {
            const Ref<Node> node = open.back();
            open.pop_back();
            ++nodes;
            for (const auto& child : node->children()) open.push_back(child);
        }
        // Destroyed while the timer is stopped, and before the next iteration makes a new world.
        world.reset();
        state.ResumeTiming();
    }
    state.counters["MB"] = bytes / 1e6;
    state.counters["nodes"] = nodes;
    state.counters["components"] = components;
}
BENCHMARK(startUp)->Unit(benchmark::kMillisecond);

// One frame of an open screen in which nothing changes.
void openScreen(benchmark::State& state) {
    support::World world;
    registerType<BenchItem>();
    registerType<BenchScreen>();
    for (int i = 0; i < 300; ++i) makeScreen<BenchScreen>()->node()->setActive(false);
    // The first three children of the top are shown again; the rest stay hidden and still belong
    // to the load.
    for (int i = 0; i < 3; ++i) sceneTop().child(i)->setActive(true);
    world.step();
    for (auto _ : state) world.step();
    // Counted after the loop, so building this list costs no measured time.
    state.counters["drawn"] = static_cast<double>(drawList(sceneTop()).size());
}
BENCHMARK(openScreen)->Unit(benchmark::kMicrosecond);

// The 2,000 images never change, yet the list is asked for in each round, so the time is that of
// drawList() alone.
void sortPicture(benchmark::State& state) {
    support::World world;
    const Ref<Node> top = Node::make("canvas");
    for (int i = 0; i < state.range(0); ++i) Node::make("picture", top)->add<Image>();
    for (auto _ : state) benchmark::DoNotOptimize(drawList(sceneTop()));
}
BENCHMARK(sortPicture)->Arg(2000)->Unit(benchmark::kMicrosecond);

// A frame in which a list of 10,000 rows moves by half a row.
void scrollList(benchmark::State& state) {
    support::World world;
    registerType<BenchItem>();
    const auto list = Node::make("list")->add<LoopScrollRect>();
    list->node()->setSize({420, 600});
    // Called by hand here, after the size is set and before the rows are filled in.
    list->onLoaded();
    const Ref<Node> row = Node::make("row");
    row->setSize({400, 60});
    // The row is only the pattern for the list's rows, so it is hidden itself.
    row->setActive(false);
    const auto item = row->add<BenchItem>();
    item->txt_name = Node::make("name", row)->add<Text>();
    for (int i = 0; i < 5; ++i) Node::make("part", row)->add<Image>();
    list->source = row;
    list->totalCount = 10000;
    list->RefillCells();
    int rows = 0;
    for (auto _ : state) {
        // The difference is taken around the drag alone, so the jump back by RefillCells() is not
        // counted as movement. A drag of 32 on rows 60 high changes the first row in about every
        // second frame.
        const int before = list->firstRow();
        list->drag({0, 32});
        rows += list->firstRow() - before;
        world.step();
        // Starts over some 100 rows before the end. The view of 600 holds about 10 rows, so the
        // list doesn't hit its end, where a drag would move nothing.
        if (list->firstRow() > 9900) list->RefillCells();
    }
    // kAvgIterations divides the sum by the number of iterations, which gives rows per frame.
    state.counters["rows"] = benchmark::Counter(rows, benchmark::Counter::kAvgIterations);
}
BENCHMARK(scrollList)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold::engine
