#include <benchmark/benchmark.h>

#include <cstdlib>

#include "BusyScene.h"
#include "engine/objects/Node.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Pictures.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "engine/window/Window.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

void fillScreen(int count) {
    static const Shared<Sprite> sprites[]{spriteNamed("Knight"), spriteNamed("Archer"), spriteNamed("Castle")};
    for (int i = 0; i < count; ++i) {
        const Ref<Node> node = Node::make("drawn");
        node->setSize({20, 20});
        node->setPosition({static_cast<float>(i % 21 * 20 - 210), static_cast<float>(i / 21 % 38 * 20 - 380), 0});
        if (i % 3 == 0) {
            const auto text = node->add<Text>();
            text->text = std::to_string(i);
            text->size = 10;
        } else {
            node->add<Image>()->sprite = sprites[i / 100 % 3];
        }
    }
}

// A window in memory, unless SDL_VIDEODRIVER names a display. SDL_RENDER_DRIVER=software or opengl measures
// SDL's renderers in place of our painter.
void chooseDisplay() {
    setenv("SDL_VIDEODRIVER", "dummy", 0);
}

// A picture of small sprites and texts.
void drawWindow(benchmark::State& state) {
    chooseDisplay();
    support::World world;
    Window window("Bench", 540, 960);
    fillScreen(static_cast<int>(state.range(0)));
    for (auto _ : state) window.draw();
}
BENCHMARK(drawWindow)->Arg(2000)->Unit(benchmark::kMillisecond);

// Whole frames of 2,000 moving elements in a window of this width: events, step, picture, display. The processor time
// is that of all threads.
void busyFrame(benchmark::State& state) {
    chooseDisplay();
    support::World world;
    const auto width = static_cast<int>(state.range(0));
    Window window("Bench", width, width * 16 / 9);
    Node::make("busy")->add<BusyScene>()->fill(2000);
    const auto frame = [&] {
        window.takeEvents();
        world.step();
        window.draw();
    };
    frame();  // makes the letters
    for (auto _ : state) frame();
    state.counters["drawn"] = static_cast<double>(drawList(sceneTop()).size());
}
BENCHMARK(busyFrame)->Arg(540)->Arg(1080)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// What it costs before the display gets the triangles.
void preparePicture(benchmark::State& state) {
    struct Nothing : Painter {
        void fill(const Shared<Texture>&, std::span<const Vertex>, std::span<const int>, const Rect&) override {}
    } nothing;
    support::World world;
    fillScreen(static_cast<int>(state.range(0)));
    for (auto _ : state) nothing.paint(drawList(sceneTop()));
}
BENCHMARK(preparePicture)->Arg(2000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tarnhold::engine
