/*
 * Times world steps in which 500 nodes each play the same looping clip. Parsing the clip, making
 * the nodes and starting the animators come before the timed loop and stay out of the result.
 */
#include <benchmark/benchmark.h>

#include "core/codec/JsonObject.h"
#include "engine/animation/Animator.h"
#include "engine/objects/Node.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// A frame in which all of them move three properties.
void runAnimations(benchmark::State& state) {
    support::World world;
    // @x and @scale end at the value they start with, so they loop smoothly, while @alpha jumps
    // from 1 back to 0.
    const JsonValue clip = readCommentedJson(
        R"({"length": 1, "loop": true, "keys": {"@x": "0:0 0.5:40 1:0", "@scale": "0:1 0.3:1.2 1:1", "@alpha": "0:0 1:1"}})");
    for (int i = 0; i < state.range(0); ++i) {
        const Ref<Node> node = Node::make("moved");
        const auto animator = node->add<Animator>();
        animator->onMember("run", clip);
        animator->play("run");
    }
    for (auto _ : state) world.step();
}
BENCHMARK(runAnimations)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold::engine
