/*
 * Splits the bot's end of the field into three lanes side by side that say where an opponent is to
 * be met. Each update starts again from the default lanes, widens the lane of the front spawn
 * building, trims its neighbours, and only then stretches the lanes forward. Rows count up towards
 * the bot's castle, so a lane's bottom is its smallest row, and a lower one reaches further out.
 */
#include "match/ai/status/LogicAIFieldStatus_Defense.h"

#include "core/constants/Const.h"
#include "match/ai/module/LogicAIModule.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {
namespace {

constexpr int lane_count = 3, lane_reach = 8;
constexpr int default_bottom = Const::GridCountY - 13;
constexpr IntFloat default_sight_range = IntFloat::fromInt(8);  // buildings that see less shape no lane

}  // namespace

bool LogicAIFieldStatus_DefenseCell::isTarget(const LogicActor& opponent) const {
    if (_cell_rect.width() < 1 || !opponent.isFogRevealed(_owner->getOwner().getTeamType())) return false;
    const IntVector2 cell = ai::cellOf(opponent);
    if (isInside(cell)) return true;
    // Outside the lane only an opponent that attacks an own building still counts, and in these
    // columns it does so however far ahead it stands.
    if (!attacksOwnBuilding(opponent)) return false;
    if (isInsideWidth(cell)) return true;
    // The opponent shoots from in front of a much shorter lane.
    const int his_lane = _owner->getCellIndexWidth(cell);
    // If the other lane's bottom is 20, this one qualifies with 13 but not with 14.
    return his_lane != -1 && _cell_rect.bottom < _owner->cells()[his_lane].rect().bottom - 6 &&
           _owner->getCellIndex(cell) == -1;
}

LogicAIFieldStatus_Defense::LogicAIFieldStatus_Defense(const LogicAIModule& owner) : _owner(owner) {
    // Each lane keeps a pointer to this object, which must stay at its address while they are in
    // use.
    for (int index = 0; index < lane_count; ++index) _cells.emplace_back(*this, index);
    resetCells();
}

// The first lane takes the columns that are left over.
void LogicAIFieldStatus_Defense::resetCells() {
    // With 20 columns the width is 6, and the lanes take 0 to 7, 8 to 13 and 14 to 19.
    constexpr int width = Const::GridCountX / lane_count;
    for (auto& lane : _cells) {
        const int right = Const::GridCountX - 1 - (lane_count - 1 - lane.index()) * width;
        lane.SetRect({lane.index() == 0 ? 0 : right - width + 1, right, Const::GridCountY - 1, default_bottom});
    }
}

void LogicAIFieldStatus_Defense::updateFieldStatus() {
    if (std::exchange(_updated_frame, _owner.getFrame()) == _owner.getFrame()) return;
    resetCells();
    const LogicActorList sighted =
        ai::allThat(_owner.getField().getActorList(_owner.getTeamType()), [](const LogicActor* actor) {
            return actor->isBuilding() && !ai::isCastle(*actor) &&
                   actor->getRefData().sight_range >= default_sight_range;
        });
    registerInLanes(sighted);
    // A building that is still activating, or has no spawn range, is registered but moves no
    // border.
    updateField(ai::allThat(sighted, [](const LogicActor* building) {
        return building->getRefData().unit_spawn_range > IntFloat::zero && !ai::isActivating(*building);
    }));
}

void LogicAIFieldStatus_Defense::updateField(const LogicActorList& spawn_buildings) {
    for (const int layer : {2, 1}) {
        setupBuildingInfo(spawn_buildings, layer);
        updateCellWidth();
    }
    for (auto& lane : _cells) updateCellHeight(lane, spawn_buildings);
}

void LogicAIFieldStatus_Defense::setupBuildingInfo(const LogicActorList& spawn_buildings, int layer) {
    const LogicActor* front =
        ai::least(ai::allThat(spawn_buildings, [&](const LogicActor* b) { return laneOf(b) != -1; }), ai::heightOf);
    if (front) _cells[laneOf(front)].widenAround(ai::cellOf(*front).x, lane_reach, layer);
}

void LogicAIFieldStatus_Defense::updateCellWidth() {
    for (int i = 0; i < lane_count; ++i) {
        CellRect& rect = _cells[i].rect();
        // Only a strictly higher layer pushes a border. If such a lane 1 begins at column 5, lane
        // 0 ends at 4.
        if (i > 0 && _cells[i - 1].layer() > _cells[i].layer())
            rect.left = std::max(rect.left, _cells[i - 1].rect().right + 1);
        if (i + 1 < lane_count && _cells[i + 1].layer() > _cells[i].layer())
            rect.right = std::min(rect.right, _cells[i + 1].rect().left - 1);
    }
}

// A lane reaches beyond its own front building, or else as far as those beside it can put units into it.
void LogicAIFieldStatus_Defense::updateCellHeight(LogicAIFieldStatus_DefenseCell& lane,
                                                  const LogicActorList& spawn_buildings) const {
    // The smaller bottom stays, so no building shortens a lane. A front building in row 20 asks
    // for row 8, one in row 5 for row 0.
    const auto reachDownTo = [&](int row) { lane.rect().bottom = std::min(lane.rect().bottom, std::max(row, 0)); };
    const auto own = ai::allThat(spawn_buildings, [&](const LogicActor* b) { return laneOf(b) == lane.index(); });
    if (const LogicActor* front = ai::least(own, ai::heightOf)) return reachDownTo(ai::cellOf(*front).y - 12);
    for (const LogicActor* building : spawn_buildings) {
        const IntVector2 cell = ai::cellOf(*building);
        const IntFloat range = building->getRefData().unit_spawn_range;
        const int distance = lane.distanceFrom(cell.x, laneOf(building));
        if (!lane.isServedFrom(distance, range)) continue;
        // Pythagoras gives the rows left at that sideways distance: range 10 and distance 6 leave
        // 8, so a building in row 20 reaches row 8 with the 4 extra. A negative square counts as
        // 0, since it has no root.
        const int square = (range * range - IntFloat::fromInt(distance * distance)).toInt();
        reachDownTo(cell.y - toInt32(std::sqrt(std::max(square, 0))) - 4);
    }
}

}  // namespace tarnhold
