/*
 * Splits the field into a left and a right lane and tells which opponents each has to answer.
 * doStep starts from default lanes, widens them around the highest buildings, and then sets their
 * tops. The target tests read the rects it leaves behind, so their answers depend on the last
 * doStep. scoreLanes sets the cost of each lane's targets against that of its defenders, kind by
 * kind. _dic_top_height_building links the steps of one doStep and is emptied at the start of the
 * next.
 */
#include "match/ai/coop/LogicCoopAIFieldStatus.h"

#include "core/constants/Const.h"
#include "match/ai/coop/LogicCoopAIModule.h"

namespace tarnhold {
namespace {

// Also the lower limit in fitHeight for a lane that has an entry in _dic_top_height_building.
constexpr int default_top = 12;
constexpr int much_shorter = 6;  // rows

}  // namespace

// ---- a lane

bool LogicCoopAIFieldStatus_Cell::isTarget(const LogicActor& opponent) const {
    const IntVector2 cell = ai::cellOf(opponent);
    const bool attacks_here = attacksOwnBuilding(opponent);
    // Height doesn't matter for an opponent that attacks an own building within this lane's
    // columns.
    if (isInside(cell) || (isInsideWidth(cell) && attacks_here)) return true;
    const int his_lane = _owner->getCellIndexWidth(cell);
    // What is left stands outside both lanes, above their tops or beside them. One inside the
    // other lane is that lane's business.
    if (his_lane == -1 || _owner->getCellIndex(cell) != -1) return false;
    const int his_top = _owner->cells()[his_lane].rect().top;
    // He attacks in the other lane's columns. This lane helps only if that one is at least six
    // rows shorter: with his top at 12, a top of 18 here helps and 17 doesn't.
    if (attacks_here) return his_top <= _cell_rect.top - much_shorter;
    // Above this lane's own top an opponent counts once he goes for buildings. If his lane is this
    // one the tops are equal and the comparison holds.
    return isInsideWidth(cell) && his_top - much_shorter < _cell_rect.top && ai::attacksBuilding(opponent);
}

LogicActorList LogicCoopAIFieldStatus_Cell::targets(int state, const LogicActorList& opponents) const {
    return threats(opponents, [&](const LogicActor& opponent) {
        // Any state but Coop_NormalDefense takes the offense test.
        return state == AIConst::ProcessType::Coop_NormalDefense ? isTarget(opponent) : isOffenseTarget(opponent);
    });
}

Ptr<LogicActor> LogicCoopAIFieldStatus_Cell::getTargetActor(int state, const LogicActorList& opponents) const {
    // The lowest target on the field. Castles may be among them here, while getTargetActors leaves
    // them out.
    return ai::least(targets(state, opponents), ai::heightOf);
}

LogicActorList LogicCoopAIFieldStatus_Cell::getTargetActors(int state, const LogicActorList& opponents) const {
    return withoutCastles(targets(state, opponents));
}

ai::ByKind<int> LogicCoopAIFieldStatus_Cell::opponentCosts(const LogicActorList& targets) {
    ai::ByKind<int> costs{};
    for (const LogicActor* actor : targets)
        if (const auto& pick = actor->getRefData().ref_ai_card_pick)
            costs[ai::kindOf(actor->isAirUnit(), *pick)] += actor->getRefData().training_cost;
    return costs;
}

ai::ByKind<int> LogicCoopAIFieldStatus_Cell::defenderCosts(const LogicActorList& defenders) {
    ai::ByKind<int> costs{};
    for (const LogicActor* actor : defenders) {
        const auto& pick = actor->getRefData().ref_ai_card_pick;
        // A defender is entered under the first kind it counters, not under its own, so that both
        // tables can be compared kind by kind. One that counters nothing is left out.
        if (const int kind = pick ? ai::firstCounteredKind(*pick) : -1; kind != -1)
            costs[kind] = actor->getRefData().training_cost;
    }
    return costs;
}

// ---- both

LogicCoopAIFieldStatus::LogicCoopAIFieldStatus(const LogicCoopAIModule& owner) : _owner(owner) {
    for (const int index : {0, 1}) _cells.emplace_back(*this, index);
    resetCells();
}

void LogicCoopAIFieldStatus::resetCells() {
    // An odd width gives the extra column to the left lane: 19 columns would make the border 10,
    // with 0 to 9 on the left and 10 to 18 on the right.
    constexpr int border = Const::GridCountX - Const::GridCountX / 2;
    _cells[0].SetRect({0, border - 1, default_top, 0});
    _cells[1].SetRect({border, Const::GridCountX - 1, default_top, 0});
}

void LogicCoopAIFieldStatus::doStep() {
    constexpr IntFloat least_sight_range = IntFloat::fromInt(6);
    resetCells();
    _dic_top_height_building.clear();
    const LogicActorList buildings = ai::allThat(ownActors(), [&](const LogicActor* actor) {
        // Castles and buildings that see less than 6 don't shape the lanes.
        return actor->isBuilding() && !ai::isCastle(*actor) && actor->getRefData().sight_range >= least_sight_range;
    });
    // The lanes then keep their default rects.
    if (buildings.empty()) return;
    // The first building found gets the higher layer, which wins in fitWidths. The widths are
    // fitted after each round because the second search and fitAround look up lanes by the rects.
    for (const int layer : {2, 1}) {
        fitAround(getTopHeightBuilding(buildings), layer);
        fitWidths();
    }
    for (auto& lane : _cells) fitHeight(lane, buildings);
}

// The key is the lane of the building that was overtaken last; a second search overtakes none from there.
const LogicActor& LogicCoopAIFieldStatus::getTopHeightBuilding(const LogicActorList& buildings) {
    const LogicActor* best = buildings.front();
    // With heights 5, 9 and 7, and no entry yet for the lane of the 5, the 9 overtakes it: key
    // becomes the lane of the 5 and the entry holds the cell of the 9.
    int key = -1;
    for (const LogicActor* building : buildings) {
        const int lane = getCellIndex(ai::cellOf(*best));
        if (_dic_top_height_building.contains(lane) || ai::heightOf(building) <= ai::heightOf(best)) continue;
        key = lane;
        best = building;
    }
    _dic_top_height_building[key] = ai::cellOf(*best);
    return *best;
}

void LogicCoopAIFieldStatus::fitAround(const LogicActor& building, int layer) {
    const IntVector2 cell = ai::cellOf(building);
    // A building outside the columns of both lanes widens neither.
    if (const int lane = getCellIndexWidth(cell); lane != -1)
        _cells[lane].widenAround(cell.x, toInt32(_owner.getCoopAIManager().ai_cell_divider), layer);
}

void LogicCoopAIFieldStatus::fitWidths() {
    CellRect &left = _cells[0].rect(), &right = _cells[1].rect();
    // The lane with the lower layer gives way, and on a tie the left one. If the left ends at 11
    // and the right begins at 8, layers 1 and 2 cut the left back to 7, while 2 and 1 move the
    // right to 12.
    if (_cells[0].layer() <= _cells[1].layer())
        left.right = std::min(left.right, right.left - 1);
    else if (right.left < left.right)
        right.left = left.right + 1;
}

void LogicCoopAIFieldStatus::fitHeight(LogicCoopAIFieldStatus_Cell& lane, const LogicActorList& buildings) const {
    int& top = lane.rect().top;
    if (const auto tall = _dic_top_height_building.find(lane.index()); tall != _dic_top_height_building.end()) {
        // Ten rows above the building, within limits: y = 5 gives 15, and y = 1 gives 12 instead
        // of 11. Spawn ranges are then not looked at.
        top = std::clamp(tall->second.y + 10, default_top, Const::GridCountY - 1);
        return;
    }
    for (const LogicActor* building : buildings) {
        const IntVector2 cell = ai::cellOf(*building);
        const IntFloat range = building->getRefData().unit_spawn_range;
        const int distance = lane.distanceFrom(cell.x, getCellIndexWidth(cell));
        // Only a building that stands above the present top, can spawn units and reaches the lane
        // sideways changes it.
        if (range > IntFloat::zero && lane.isServedFrom(distance, range) && top < cell.y)
            top = cell.y + ((range * range - IntFloat::fromInt(distance * distance)) * IntFloat::half).toInt();
    }
}

void LogicCoopAIFieldStatus::registerBuildings() {
    // Takes all own buildings, even the castles and the short-sighted ones that doStep passes
    // over.
    registerInLanes(ai::allThat(ownActors(), &LogicActor::isBuilding));
}

std::vector<ai::ByKind<int>> LogicCoopAIFieldStatus::scoreLanes(int state) {
    // Done first, so the lanes know the present buildings when they are asked for their defenders.
    registerBuildings();
    const LogicActorList& opponents = _owner.getField().getOpponentActorList(_owner.getTeamType());
    std::vector<ai::ByKind<int>> scores;
    // One entry per lane in the order of _cells, so index 0 is the left lane.
    for (const auto& lane : _cells)
        scores.push_back(ai::uncovered(lane.opponentCosts(lane.getTargetActors(state, opponents)),
                                       lane.defenderCosts(lane.getDefenseActors(ownActors()))));
    return scores;
}

const LogicActorList& LogicCoopAIFieldStatus::ownActors() const {
    return _owner.getField().getActorList(_owner.getTeamType());
}

}  // namespace tarnhold
