/*
 * Checks the grid on which buildings claim cells: where each type fits, how claims are given back,
 * how positions map to cells, and which obstacles the map yields. Buildings are named by their
 * middle cell and spread evenly around it. Dominate claims cells or, with true as its last
 * argument, releases them, while CanDominateBuilding only asks. Tests that alter the map do so
 * before they first call grid().
 */
#include <gtest/gtest.h>

#include "core/constants/Const.h"
#include "support/FogField.h"

namespace tarnhold {
namespace {

using support::foe;
using support::FogField;
using support::own;

int countCells(const LogicDominationData& grid, int team) {
    int count = 0;
    for (const LogicDominationCell& cell : grid.datas()) count += cell.team_type == team;
    return count;
}

TEST(Domination, BuildingsTakeTheirCellsAndGiveThemBack) {
    FogField field;
    LogicDominationData& grid = field.grid();
    ASSERT_TRUE(grid.CanDominateBuilding(own, {12, 2}, Const::DominationType_TownHall));
    grid.Dominate({12, 2}, Const::DominationType_TownHall, own, false);
    // The town hall takes 5 x 5 cells, columns 10 to 14 and rows 0 to 4, so (10, 0) and (14, 4)
    // are opposite corners.
    EXPECT_EQ(countCells(grid, 0), 25);
    EXPECT_EQ(grid.GetCell(10, 0)->team_type, 0);
    EXPECT_EQ(grid.GetCell(14, 4)->weight, 2);
    EXPECT_FALSE(grid.getFieldSteppable(grid.GetCell(12, 2)->field_pos.x, grid.GetCell(12, 2)->field_pos.y));

    struct {
        IntVector2 cell;
        Const::DominationType type;
        bool expected;
    } const cases[] = {
        {{16, 4}, Const::DominationType_Barracks, true},
        {{15, 4}, Const::DominationType_Barracks, false},   // one column over the castle
        {{24, 20}, Const::DominationType_Barracks, false},  // over the edge of the grid
        {{24, 20}, Const::DominationType_SmallTower, true},
        {{16, 20}, {}, false},
    };
    for (const auto& c : cases)
        EXPECT_EQ(grid.CanDominateBuilding(own, c.cell, c.type), c.expected) << c.cell.ToString() << " " << c.type;

    grid.Dominate({12, 2}, Const::DominationType_TownHall, own, true);
    EXPECT_EQ(countCells(grid, 0), 0);
    // Claiming and releasing count as one change each, for the grid and for the team concerned,
    // but not for the other team.
    EXPECT_EQ(grid.getTeamRevision(0), 2);
    EXPECT_EQ(grid.getTeamRevision(1), 0);
    EXPECT_EQ(grid.revision(), 2);
}

TEST(Domination, TwoWallsShareOneEnd) {
    FogField field;
    LogicDominationData& grid = field.grid();
    constexpr auto wall = Const::DominationType_Wall;
    const auto isConnected = [&](IntVector2 cell) {
        const Vector2 at = grid.GetCell(cell.x, cell.y)->field_pos;
        bool left = false, right = false;
        grid.IsWallConnected(own, at.x, at.y, left, right);
        return std::pair(left, right);
    };
    // A wall spans 5 cells along the row: this one has columns 6 to 10, and the one at 12 has 10
    // to 14. They may share column 10 if one team owns both. A wall at 11 would overlap in two
    // cells, 9 and 10, and is refused.
    grid.Dominate({8, 20}, wall, own, false);
    EXPECT_EQ(isConnected({8, 20}), std::pair(false, false));
    ASSERT_TRUE(grid.CanDominateBuilding(own, {12, 20}, wall));
    EXPECT_FALSE(grid.CanDominateBuilding(foe, {12, 20}, wall));
    EXPECT_FALSE(grid.CanDominateBuilding(own, {11, 20}, wall));
    grid.Dominate({12, 20}, wall, own, false);
    EXPECT_EQ(isConnected({8, 20}), std::pair(false, true));
    EXPECT_EQ(isConnected({12, 20}), std::pair(true, false));
    EXPECT_FALSE(grid.CanDominateBuilding(own, {10, 20}, wall));

    // The shared end stays with the wall that is left.
    grid.Dominate({8, 20}, wall, own, true);
    // Each wall adds a weight of 1 to the shared end, so releasing one leaves 1 and the cell keeps
    // its owner. Column 9 had only the released wall and is free again.
    EXPECT_EQ(grid.GetCell(10, 20)->team_type, 0);
    EXPECT_EQ(grid.GetCell(10, 20)->weight, 1);
    EXPECT_EQ(grid.GetCell(9, 20)->team_type, -1);
}

TEST(Domination, MinesStandOnOneMineFieldAndNothingElseDoes) {
    FogField field;
    // The fields cover 3 x 3 cells around columns 5 and 8, so they touch without overlapping:
    // columns 4 to 6 and 7 to 9, rows 9 to 11. A camp centred on row 12 still reaches row 11,
    // while one on row 13 does not. Only the field at 8 has type 2, the enhanced one.
    for (const int x : {5, 8}) {
        auto mine = makeShared<RefMatchMine>();
        mine->map_id = 1;
        mine->x = x;
        mine->y = 10;
        mine->type = x == 8 ? 2 : 1;
        field.map->mines.push_back(mine);
    }
    const LogicDominationData& grid = field.grid();
    EXPECT_TRUE(grid.CanDominateBuilding(own, {5, 10}, Const::DominationType_Mine));
    EXPECT_TRUE(grid.CanDominateBuilding(own, {8, 10}, Const::DominationType_Mine));
    EXPECT_FALSE(grid.CanDominateBuilding(own, {6, 10}, Const::DominationType_Mine));   // on both fields
    EXPECT_FALSE(grid.CanDominateBuilding(own, {15, 10}, Const::DominationType_Mine));  // on none
    EXPECT_FALSE(grid.CanDominateBuilding(own, {6, 12}, Const::DominationType_Camp));
    EXPECT_TRUE(grid.CanDominateBuilding(own, {6, 13}, Const::DominationType_Camp));
    EXPECT_FALSE(grid.IsEnhancedMineField({5, 10}));
    EXPECT_TRUE(grid.IsEnhancedMineField({7, 9}));
}

// Cells truncate toward the origin, snapping rounds halves to even.
TEST(Domination, PositionsBecomeCells) {
    FogField field;
    const LogicDominationData& grid = field.grid();
    struct {
        float x;
        int cell;
        int snapped;
        bool is_inside;
    } const cases[] = {
        {0.0f, 0, 0, true}, {-0.5f, 0, 0, true}, {-0.6f, 0, -1, false}, {-1.0f, -1, -1, false},
        {0.5f, 0, 0, true}, {1.5f, 1, 2, true},  {24.4f, 24, 24, true}, {25.0f, 25, 25, false},
    };
    for (const auto& c : cases) {
        Vector2 pos = grid.field_begin() + Vector2(IntFloat(c.x) * grid.size_x(), IntFloat::fromInt(100));
        // Has to come before Snap, which moves pos to the middle of the snapped cell, even when
        // that cell is outside. A position of 1.5 cells lies in cell 1 but snaps to 2.
        EXPECT_EQ(grid.MakeCellPos(pos).x, c.cell) << c.x;
        EXPECT_EQ(grid.Snap(Const::DominationType_Barracks, pos), c.is_inside) << c.x;
        EXPECT_EQ(pos.x, grid.MakeCellPos(c.snapped, 0).x + grid.half_size().x) << c.x;
    }
}

TEST(Domination, BuildersStandAroundABuildingWhereTheMapLetsThem) {
    FogField field;
    field.addObstacle(11, 20, 11, 30).can_step = false;
    LogicDominationData& grid = field.grid();
    std::vector<Ptr<LogicDominationCell>> ring;
    grid.PickStepableCells({5, 20}, Const::DominationType_Barracks, ring);
    // The ring around 3 x 3 cells is 5 x 5 less 9, which is 16. The next one loses column 11 in
    // rows 20 to 22 to the obstacle, leaving 13. At the corner only 5 cells lie on the grid. Each
    // call replaces what the list held.
    EXPECT_EQ(ring.size(), 16u);
    grid.PickStepableCells({9, 20}, Const::DominationType_Barracks, ring);
    EXPECT_EQ(ring.size(), 13u);
    grid.PickStepableCells({0, 0}, Const::DominationType_Barracks, ring);
    EXPECT_EQ(ring.size(), 5u);
}

TEST(Domination, TheSharedOutlineClosesStandardMapsOnly) {
    for (const int map_id : {1, 500}) {
        FogField field;
        field.map->id = map_id;
        field.addObstacle(3, 3, 4, 4).can_step = false;
        // These strips lie just outside the grid of 25 x 45 cells. Their map_id of 0 makes them
        // the outline that maps share, which map 500 does not take.
        for (const IntVector4 strip : {IntVector4(-1, 0, -1, 44), {25, 0, 25, 44}, {0, -1, 24, -1}, {0, 45, 24, 45}}) {
            RefMatchObstacle& outline = field.addObstacle(strip.x, strip.y, strip.z, strip.w);
            outline.map_id = 0;
            outline.can_step = false;
        }
        const LogicDominationData& grid = field.grid();
        const auto& ground = grid.static_field_obstacles();
        ASSERT_EQ(ground.size(), map_id == 1 ? 5u : 1u);
        EXPECT_EQ(grid.static_field_obstacles_for_sky().size(), map_id == 1 ? 4u : 0u);
        // Cells 3 to 4 are both included, so the far corner of the block is the near corner of
        // cell 5.
        const std::vector<Vector2> block = {grid.MakeCellPos(3, 3), grid.MakeCellPos(5, 3), grid.MakeCellPos(5, 5),
                                            grid.MakeCellPos(3, 5)};
        EXPECT_EQ(ground[0]->paths, block);
        if (map_id != 1) continue;
        // three cells thick, two cells longer at both ends
        const IntVector4 strips[] = {{-3, -2, 0, 47}, {25, -2, 28, 47}, {-2, -3, 27, 0}, {-2, 45, 27, 48}};
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(ground[i + 1]->paths[0], grid.MakeCellPos(strips[i].x, strips[i].y)) << i;
            EXPECT_EQ(ground[i + 1]->paths[2], grid.MakeCellPos(strips[i].z, strips[i].w)) << i;
        }
    }
}

}  // namespace
}  // namespace tarnhold
