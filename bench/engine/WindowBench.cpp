#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/Node.h"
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

// A picture of small sprites and texts, drawn by the processor alone.
void drawWindow(benchmark::State& state) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_RENDER_DRIVER", "software", 1);
    support::World world;
    Window window("Bench", 540, 960);
    fillScreen(static_cast<int>(state.range(0)));
    for (auto _ : state) window.draw();
}
BENCHMARK(drawWindow)->Arg(2000)->Unit(benchmark::kMillisecond);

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
