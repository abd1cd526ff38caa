/*
 * Times the layout of one paragraph that mixes a color tag with Latin, Cyrillic, Korean and
 * Japanese letters. layOutParagraph calls layOutText() directly, while fitParagraph draws a Text
 * with best_fit on.
 */
#include <benchmark/benchmark.h>

#include "engine/objects/Node.h"
#include "engine/picture/Picture.h"
#include "engine/text/TextLayout.h"
#include "engine/widgets/Text.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

const std::string paragraph =
    "The <color=#ffd070>castle</color> falls when its last defender leaves the wall; until then each tower that still "
    "stands sends its arrows at whoever is nearest. Новая битва 새로운 전투 新しい戦い.";

void layOutParagraph(benchmark::State& state) {
    support::World world;
    for (auto _ : state) benchmark::DoNotOptimize(layOutText(paragraph, {}, true, 300));
}
BENCHMARK(layOutParagraph)->Unit(benchmark::kMicrosecond);

void fitParagraph(benchmark::State& state) {
    support::World world;
    const auto text = Node::make("text")->add<Text>();
    text->node()->setSize({300, 100});
    text->best_fit = true;
    // Drops the triangles, so no painting is in the time.
    struct Nothing : Brush {
        void triangles(const Shared<Texture>&, std::span<const Vertex>, std::span<const int>) override {}
    } nothing;
    for (int i = 0; auto _ : state) {
        // The last digit differs from that of the round before, so a result kept for an unchanged
        // text can't be used again. The endings repeat after ten rounds.
        text->text = paragraph + std::to_string(++i % 10);
        text->draw(nothing);
    }
}
BENCHMARK(fitParagraph)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold::engine
