/*
 * Times 50 to 400 moving units in two ways: one step of a crowd alone, and a whole navigation step
 * of walkers in a world with buildings. Both run 100 steps before the clock starts, so that units
 * already on their way are measured and not the start. Setting up the field, the world and the
 * walkers is left out of the time as well.
 */
#include <benchmark/benchmark.h>

#include "match/field/nav/NavMesh2D_Simulator.h"
#include "support/Crowd.h"
#include "support/NavField.h"

namespace tarnhold {
namespace {

// One avoidance step of so many moving units.
void avoidanceStep(benchmark::State& state) {
    support::Crowd crowd(1, static_cast<int>(state.range(0)));
    for (int i = 0; i < 100; ++i) crowd.step();
    for (auto _ : state) crowd.step();
}
BENCHMARK(avoidanceStep)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Unit(benchmark::kMicrosecond);

class Walker : public NavMesh2D_Agent {
public:
    void start(NavMesh2D_Simulator& simulator, Vector2 position) {
        _move_speed = IntFloat::fromInt(60);
        _radius = IntFloat::fromInt(12);
        spawnAgent(simulator, position);
    }
};

// Counts the frame up before the simulator works on it, so that every doStep sees a new frame
// number.
struct World : NavMesh2D_Simulator {
    void step() {
        ++_frame;
        doStep();
    }
};

// All of a navigation step: paths, avoidance and the walk itself. Walkers that arrive go elsewhere; like actors, all
// name their destination again in each frame.
void navigationStep(benchmark::State& state) {
    support::NavField field(7, 20);
    World world;
    NavMesh2D_SimulatorParam param;
    param.neighborDist = IntFloat::fromInt(120);
    param.maxNeighbors = 6;
    param.timeHorizon = param.timeHorizonObst = IntFloat::half;
    param.radius_for_obstacle = IntFloat::fromRaw(133333);
    param.maxSpeed = IntFloat::fromInt(400);
    field.param.timer_interval_ifloat = IntFloat::fromRaw(1000);
    world.Setup(IntFloat::fromRaw(1000), field.param, param);
    for (const auto& building : field.obstacles)
        for (int twice = 0; twice < 2; ++twice) world.AddNaVMeshObstacles(building);

    PrivateRandom random(1);
    // The vector has its full size before the first walker starts and isn't resized later, so each
    // walker keeps its address while the world runs.
    std::vector<Walker> walkers(static_cast<std::size_t>(state.range(0)));
    for (Walker& walker : walkers) walker.start(world, support::NavField::randomPosition(random));
    const auto step = [&] {
        // All walkers name their destination before the world moves, and these calls are inside
        // the measured time, as they would be in a frame of a match.
        for (Walker& walker : walkers)
            walker.setDestination(walker.isStopped() ? support::NavField::randomPosition(random)
                                                     : walker.getDestinationPos());
        world.step();
    };
    for (int i = 0; i < 100; ++i) step();
    for (auto _ : state) step();
}
BENCHMARK(navigationStep)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tarnhold
