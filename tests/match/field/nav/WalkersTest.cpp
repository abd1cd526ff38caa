/*
 * Sends crowds of walkers through random layouts of buildings and fails when one leaves the field,
 * enters a building or hardly moves. A field grows from its seed: border strips and buildings
 * first, then one step, then walkers on points that the mesh accepts. Each later step gives
 * stopped walkers a new target and moves the simulation on, after which the test asks the field
 * where everybody is. The layouts are shared out among threads, each with a native context of its
 * own. Another test puts a single avoidance agent before a long wall and expects its wished
 * velocity to stay unchanged.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <future>

#include "core/math/PrivateRandom.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/NavMesh2D_Builder.h"
#include "match/field/nav/NavMesh2D_Simulator.h"
#include "match/field/nav/native/HWNative.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold {
namespace {

// Avoidance counts what differs by 316 units a second as infinitely far. On larger cells that comes into sight,
// and a walker a few cells in front of a long wall may freeze.
constexpr int cell = 28, columns = 25, rows = 45;
// The field is centred on the origin and reaches 28 * 25 / 2 = 350 units to either side and 28 *
// 45 / 2 = 630 up and down.
constexpr int half_width = cell * columns / 2, half_height = cell * rows / 2;

IntFloat cells(double count) {
    return IntFloat(count * cell);
}

class Building : public NavMesh2D_Agent {
public:
    // The half size is set before spawnAgent runs, because createObstacle builds the outline from
    // it.
    Building(NavMesh2D_Simulator& world, Vector2 centre, IntFloat half_size) : _half_size(half_size) {
        _is_obstacle = true;
        spawnAgent(world, centre);
    }
    // Takes the larger of the distances along x and y, which makes a square. With a half size of
    // 42, a point 41 right and 41 up is covered, but one 42 to the right is not: the edge itself
    // counts as free.
    bool covers(Vector2 pos) const {
        const Vector2 way = pos - getCurrentPos();
        return std::max({way.x, -way.x, way.y, -way.y}) < _half_size;
    }

protected:
    Shared<NavMesh2D_Obstacle> createObstacle() override {
        const Vector2 right(_half_size, IntFloat::zero), up(IntFloat::zero, _half_size);
        auto outline = makeShared<NavMesh2D_Obstacle>();
        outline->paths = {getCurrentPos() - right - up, getCurrentPos() + right - up, getCurrentPos() + right + up,
                          getCurrentPos() - right + up};
        return outline;
    }

private:
    IntFloat _half_size;
};

class Walker : public NavMesh2D_Agent {
public:
    // Next leaves out its upper bound, so the radius is 0.2 to 0.5 cells, the speed 1 to 2.4 cells
    // and the mass 1 to 3. The walker's own position is its target until step() picks another.
    Walker(NavMesh2D_Simulator& world, Vector2 pos, PrivateRandom& random) : target(pos) {
        _radius = cells(random.Next(2, 6) / 10.0);
        _move_speed = cells(random.Next(10, 25) / 10.0);
        _agent_mass = random.Next(1, 4);
        spawnAgent(world, pos);
    }
    Vector2 target, seen_at;
};

// 60 units that wander between up to 40 buildings, which leave two cells free between each other as in a match.
class Crossroads : public NavMesh2D_Simulator {
public:
    Crossroads(int seed, int native_context) : _random(seed) {
        NavMesh2D_BuildParam build;
        build.field_corners = {{{-half_width, -half_height},
                                {-half_width, half_height},
                                {half_width, half_height},
                                {half_width, -half_height}}};
        build.obstacle_offset = (cells(1) / IntFloat::three).toInt();
        build.field_begin = Vector2::fromInts(-half_width, -half_height);
        build.grid_size = Vector2::fromInts(cell, cell);
        build.grid_count_x = columns;
        build.grid_count_y = rows;
        build.timer_interval_ifloat = IntFloat(0.1);
        build.nativeContextID = native_context;
        NavMesh2D_SimulatorParam avoidance;
        avoidance.neighborDist = cells(3);
        avoidance.maxNeighbors = 6;
        avoidance.timeHorizon = avoidance.timeHorizonObst = IntFloat::half;
        avoidance.maxSpeed = cells(10);
        avoidance.radius_for_obstacle = cells(1) / IntFloat::three;
        Setup(IntFloat(0.1), build, avoidance);

        // The strips lie outside the field, 84 units deep, and overlap at the corners, so no gap
        // is left there.
        constexpr int outside = 3 * cell;
        addStrip(-half_width - outside, -half_height - outside, -half_width, half_height + outside);
        addStrip(half_width, -half_height - outside, half_width + outside, half_height + outside);
        addStrip(-half_width - outside, -half_height - outside, half_width + outside, -half_height);
        addStrip(-half_width - outside, half_height, half_width + outside, half_height + outside);
        // The seed asks for 0 to 40 buildings, but addBuilding gives up on taken ground, so there
        // may be fewer.
        for (int i = seed % 41; i > 0; --i) addBuilding();
        doStep();
        for (int i = 0; i < 60; ++i) _walkers.push_back(std::make_unique<Walker>(*this, place(-1), _random));
    }

    void step() {
        ++_frame;
        for (const auto& walker : _walkers) {
            // The new target lies in the section where the walker was last, so it isn't sent to
            // another part of the mesh.
            if (walker->isStopped()) walker->target = place(walker->getLastSectionID());
            walker->setDestination(walker->target);
        }
        doStep();
    }
    // Only centres are compared: a walker may reach over an edge by its radius without being
    // outside.
    bool isAnybodyOutside() const {
        return std::ranges::any_of(_walkers, [&](const auto& walker) {
            const Vector2 pos = walker->getCurrentPos();
            return std::max(pos.x, -pos.x) > IntFloat::fromInt(half_width) ||
                   std::max(pos.y, -pos.y) > IntFloat::fromInt(half_height) ||
                   std::ranges::any_of(_buildings, [&](const auto& building) { return building->covers(pos); });
        });
    }
    void look() {
        for (const auto& walker : _walkers) walker->seen_at = walker->getCurrentPos();
    }
    // True as long as a single walker is less than 28 units from where look() last saw it. It
    // turns false only in a frame when all of them are a cell or more away at once.
    bool isAnybodyStillThere() const {
        return std::ranges::any_of(_walkers, [](const auto& walker) {
            return (walker->getCurrentPos() - walker->seen_at).magnitude() < cells(1);
        });
    }

private:
    void addStrip(int left, int low, int right, int high) {
        auto strip = makeShared<NavMesh2D_Obstacle>();
        strip->paths = {Vector2::fromInts(left, low), Vector2::fromInts(right, low), Vector2::fromInts(right, high),
                        Vector2::fromInts(left, high)};
        AddNaVMeshObstacles(strip);
    }
    // A camp or a castle: a ring of its cells stays free to walk on.
    void addBuilding() {
        const int reach = _random.Next(1, 3);
        // With a reach of 1, x is 2 to 22 and the claimed columns are 1 to 23, so columns 0 and 24
        // stay free. The same holds for a reach of 2 and for the rows.
        const int x = _random.Next(reach + 1, columns - reach - 1), y = _random.Next(reach + 1, rows - reach - 1);
        // All cells are checked before one is marked; otherwise a refused building would leave
        // marks that block later ones.
        for (int i = x - reach; i <= x + reach; ++i)
            for (int j = y - reach; j <= y + reach; ++j)
                if (_taken[i + j * columns]) return;
        for (int i = x - reach; i <= x + reach; ++i)
            for (int j = y - reach; j <= y + reach; ++j) _taken[i + j * columns] = true;
        const Vector2 corner = Vector2::fromInts(x * cell - half_width, y * cell - half_height);
        // The building is one cell smaller on each side than its claim: a reach of 2 claims 5 by 5
        // cells, while the half size of 1.5 cells covers 3 by 3. The added half cells lead from
        // the corner of the middle cell to its centre.
        _buildings.push_back(
            std::make_unique<Building>(*this, corner + Vector2(cells(0.5), cells(0.5)), cells(reach - 0.5)));
    }
    // somewhere on the mesh; a section of -1 is any
    Vector2 place(int section) {
        for (;;) {
            // x is drawn in a statement of its own because C++ leaves the order of arguments open.
            // Two draws in one call could swap x and y with another compiler and change the field
            // that belongs to a seed.
            const int x = _random.Next(-half_width, half_width);
            const Vector2 pos = Vector2::fromInts(x, _random.Next(-half_height, half_height));
            const int found = getNavMesh().PickTriangleSectionID(pos);
            if (found != -1 && (section == -1 || section == found)) return pos;
        }
    }

    PrivateRandom _random;
    std::vector<bool> _taken = std::vector<bool>(columns * rows);
    // Members are destroyed before the base class, so buildings and walkers go while the simulator
    // they were spawned in still exists.
    std::vector<std::unique_ptr<Building>> _buildings;
    std::vector<std::unique_ptr<Walker>> _walkers;
};

// At 60 units a second the agent covers 30 within half a second, and the wall begins 200 away, so
// the velocity must equal the wish exactly. The starts end at 480 on both sides, short of the
// wall's ends at 500.
TEST(Walkers, AreNotHeldByAFarWall) {
    for (int x = -480; x <= 480; x += 40) {
        RVO::Simulator simulator;
        simulator.setAgentDefaults(IntFloat::fromInt(120), 6, IntFloat::half, IntFloat::half, IntFloat::fromInt(15),
                                   IntFloat::fromRaw(133333), IntFloat::fromInt(400), Vector2::zero);
        const Vector2 wall[] = {Vector2::fromInts(-500, 200), Vector2::fromInts(500, 200), Vector2::fromInts(500, 300),
                                Vector2::fromInts(-500, 300)};
        simulator.addObstacle(wall, 3);
        // RVO2 takes added obstacles into account only after this call; without it the test would
        // pass as if there were no wall.
        simulator.processObstacles();
        RVO::Agent& agent = *simulator.addAgent(Vector2::fromInts(x, 0));
        agent.prefVelocity_ = Vector2::fromInts(0, 60);
        simulator.doStep();
        EXPECT_EQ(agent.velocity_, agent.prefVelocity_) << "from " << x;
    }
}

// Each thread takes every fourth seed from its own start, so no layout is walked twice. Over 1000
// seeds, each number of wanted buildings comes up at least 24 times.
TEST(Walkers, StayOutOfBuildingsAndGetOn) {
    constexpr int layouts = 1000, threads = 4, patience = 600;
    const auto walk = [](int first) {
        const int context = HWNative::api::createContext();
        for (int seed = first; seed < layouts; seed += threads) {
            Crossroads field(seed, context);
            for (int frame = 0; frame < 15 || field.isAnybodyStillThere(); ++frame) {
                field.step();
                // Up to frame 14 the noted places move along with the walkers. From then on they
                // stay, and the loop runs until everybody is away from them or patience ends at
                // frame 600.
                if (frame < 15) field.look();
                if (field.isAnybodyOutside()) ADD_FAILURE() << "outside: seed " << seed << ", frame " << frame;
                if (frame < patience) continue;
                ADD_FAILURE() << "stuck: seed " << seed;
                break;
            }
        }
        // Each field lives inside the loop, so none uses the context any more. ADD_FAILURE doesn't
        // return, so a failed layout gets here too.
        HWNative::api::releaseContext(context);
    };
    std::vector<std::future<void>> runs;
    // The futures are kept because one from std::async waits in its destructor; dropped at once,
    // the threads would run one after another.
    for (int first = 0; first < threads; ++first) runs.push_back(std::async(std::launch::async, walk, first));
    for (auto& run : runs) run.get();
}

}  // namespace
}  // namespace tarnhold
