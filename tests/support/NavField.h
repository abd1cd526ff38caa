/*
 * Prepares a navigation mesh builder for a field of 1000 x 1800 units and runs it in one go. The
 * default constructor only fills the parameters, so a test then adds its buildings and calls
 * build(). The seeded constructor does all of this itself, and the same seed and count give the
 * same field.
 */
#pragma once

#include <algorithm>
#include <cstdlib>

#include "core/math/PrivateRandom.h"
#include "match/field/nav/NavMesh2D_Builder.h"
#include "match/field/nav/native/HWNative.h"

namespace tarnhold::support {

// A field of 25 x 45 cells around the origin with its walkable mesh; buildings are rectangles in whole units.
class NavField {
public:
    static constexpr int cell = 40, columns = 25, rows = 45, margin = 13;

    NavField() {
        HWNative::context::init();
        const int x = cell * columns / 2, y = cell * rows / 2;
        param.field_corners = {{{-x, -y}, {-x, y}, {x, y}, {x, -y}}};
        param.obstacle_offset = margin;
        param.field_begin = Vector2::fromInts(-x, -y);
        param.grid_size = Vector2::fromInts(cell, cell);
        param.grid_count_x = columns;
        param.grid_count_y = rows;
        param.nativeContextID = HWNative::context::main_thread;
    }
    // Buildings of 1 to 3 cells in each direction, which may touch and overlap.
    NavField(int seed, int buildings) : NavField() {
        PrivateRandom random(seed);
        for (int i = 0; i < buildings; ++i) {
            // Corners fall on half cells: a draw of 7 gives 7 * 40 / 2 = 140, which becomes -360
            // once half the width of 1000 is taken off. A building near the far edge may reach
            // past it.
            const int x = random.Next(0, columns * 2) * cell / 2, y = random.Next(0, rows * 2) * cell / 2;
            const int width = random.Next(1, 4) * cell, height = random.Next(1, 4) * cell;
            addBuilding(x - cell * columns / 2, y - cell * rows / 2, width, height);
        }
        build();
    }

    void addBuilding(int x, int y, int width, int height) {
        auto building = makeShared<NavMesh2D_Obstacle>();
        building->paths = {Vector2::fromInts(x, y), Vector2::fromInts(x + width, y),
                           Vector2::fromInts(x + width, y + height), Vector2::fromInts(x, y + height)};
        obstacles.push_back(building);
    }
    void build() {
        // Setup is given the obstacles, so the buildings must be in the list by now.
        builder.Setup(param, obstacles, mesh);
        builder.DoAsync();
        builder.OnComplete();
    }
    static Vector2 randomPosition(PrivateRandom& random) {
        const int x = cell * columns / 2, y = cell * rows / 2;
        // Drawn in raw steps, ten thousand to a unit, so positions also fall between whole units.
        return {IntFloat::fromRaw(random.Next(-x * 10000, x * 10000)),
                IntFloat::fromRaw(random.Next(-y * 10000, y * 10000))};
    }

    NavMesh2D_BuildParam param;
    NavMesh2D_ObstacleList obstacles;
    NavMesh2D mesh;
    NavMesh2D_Builder builder;
};

}  // namespace tarnhold::support
