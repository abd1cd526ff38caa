/*
 * Checks which bush cells exist, when a unit counts as hidden in them, and when a cell's revision
 * changes. The visits go through one manager and one list of occupied bushes, which is kept
 * between calls so that a later visit can tell who entered and who left. A fresh set of bushes
 * keeps the cases apart.
 */
#include <gtest/gtest.h>

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicFieldBushManager.h"
#include "support/FogField.h"

namespace tarnhold {
namespace {

struct Visitor : LogicActor {
    explicit Visitor(int team) { _team_type = Const::TeamType{team}; }
};

// A patch of 4 x 3 cells, and a row that shares one of them and leaves the grid.
struct BushField : support::FogField {
    BushField() {
        addBush(5, 10, 8, 12);
        addBush(8, 12, 30, 12);
    }
};

struct Bushes {
    // Whether the actor sees nothing but bushes from the middle of a cell.
    bool visit(LogicActor& actor, IntVector2 cell, float range) {
        return manager.updateOccupied(actor, field.grid().GetCell(cell.x, cell.y)->field_pos, IntFloat(range * 40),
                                      occupied);
    }
    LogicBush& at(int x, int y) { return *field.grid().GetCell(x, y)->bush; }

    BushField field;
    // Must stay below field, because members are built in this order and the manager takes its
    // grid from the field.
    LogicFieldBushManager manager{field.grid()};
    std::vector<LogicBush*> occupied;
};

TEST(Bushes, EachCellBelongsToTheFirstRowThatHasIt) {
    Bushes bushes;
    // The patch has 4 x 3 = 12 cells. The row adds columns 9 to 24, which are 16: column 8 is
    // taken and the grid ends at 24.
    EXPECT_EQ(bushes.manager.getBushMap().size(), 12u + 16u);
    EXPECT_EQ(bushes.at(8, 12).getRefBush(), bushes.field.map->bushes[0]);
    EXPECT_EQ(bushes.at(9, 12).getRefBush(), bushes.field.map->bushes[1]);
}

TEST(Bushes, AUnitHidesWhenThereIsNothingButBushesAroundIt) {
    // The range counts cells to each side. Around (6, 11) a range of 1 covers 3 x 3 cells, all
    // bushes. Around (7, 11) a range of 2 meets the 12 cells of the patch and (9, 12) of the row,
    // 13 in all, but open ground too.
    struct {
        IntVector2 cell;
        float range;
        bool is_hidden;
        std::size_t occupied;
    } const cases[] = {
        {{5, 10}, 0, true, 1},   {{4, 10}, 0, false, 0},
        {{6, 11}, 1, true, 9},   {{5, 10}, 1, false, 4},  // the patch ends, yet it is in those near by
        {{7, 11}, 2, false, 13},
    };
    for (const auto& c : cases) {
        Bushes bushes;
        Visitor visitor(0);
        EXPECT_EQ(bushes.visit(visitor, c.cell, c.range), c.is_hidden) << c.cell.ToString() << " " << c.range;
        EXPECT_EQ(bushes.occupied.size(), c.occupied) << c.cell.ToString() << " " << c.range;
    }
}

TEST(Bushes, ObserversHearOnlyOfThoseWhoEnterOrLeave) {
    Bushes bushes;
    Visitor visitor(1), neutral(2);
    bushes.visit(visitor, {6, 11}, 0);
    bushes.visit(visitor, {6, 11}, 0);
    EXPECT_TRUE(bushes.at(6, 11).hasOccupier(1));
    EXPECT_FALSE(bushes.at(6, 11).hasOccupier(0));
    // The second visit to the same cell changed nothing, so the revision counts one entry. Leaving
    // makes it 2. The neutral visitor further down does not move it.
    EXPECT_EQ(bushes.at(6, 11).getRevision(), 1);
    bushes.visit(visitor, {7, 11}, 0);
    EXPECT_FALSE(bushes.at(6, 11).hasOccupier(1));
    EXPECT_EQ(bushes.at(6, 11).getRevision(), 2);
    bushes.manager.clearOccupied(visitor, bushes.occupied);
    EXPECT_FALSE(bushes.at(7, 11).hasOccupier(1));
    bushes.visit(neutral, {7, 11}, 0);
    EXPECT_EQ(bushes.at(7, 11).getRevision(), 2);
}

}  // namespace
}  // namespace tarnhold
