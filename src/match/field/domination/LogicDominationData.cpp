/*
 * Builds the grid of a match from its map and keeps count of what buildings take of each cell. The
 * constructor lays out the cells, then writes obstacles and mine fields into them. Dominate
 * doesn't check anything itself, so CanDominateBuilding has to be asked first, and freeing needs
 * the same cell and type as taking, or the weights no longer add up. Queries by position first
 * turn it into a cell.
 */
#include "match/field/domination/LogicDominationData.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {
namespace {

// A cell takes weights below this: two buildings never share one, two ends of walls do.
constexpr int max_weight = 3;
// Two wall ends make 1 + 1 = 2, which is below 3. An end on a building or on a wall's middle makes
// 1 + 2 = 3 and is refused.
constexpr int weight_building = 2, weight_wall_end = 1;

int weightOf(Const::DominationType type, int offset_x) {
    return type == Const::DominationType_Wall && (offset_x == -2 || offset_x == 2) ? weight_wall_end : weight_building;
}

int indexOf(IntFloat distance, IntFloat size) {
    if (size == IntFloat::zero) return 0;
    const std::int64_t index = IntFloat::quotient(distance.value, size.value);
    // Without the clamp, a far position could wrap around to a cell inside the grid.
    return static_cast<int>(std::clamp<std::int64_t>(index, INT32_MIN, INT32_MAX));
}

// The outline of the standard maps is drawn with strips one cell thick, just outside of the grid. They grow
// outward and beyond both ends.
void InflateForOutline(IntVector2& begin, IntVector2& end, int offset) {
    // At most one case applies, since a strip that has grown is no longer one cell thick. With an
    // offset of 2, a strip at x = -1 from y = 0 to 9 becomes x = -3 to -1 and y = -2 to 11.
    constexpr int last_x = Const::GridCountX - 1, last_y = Const::GridCountY - 1;
    if (begin.x == end.x && begin.x < 0) {
        begin.x -= offset;
        begin.y -= offset;
        end.y += offset;
    }
    if (begin.x == end.x && begin.x > last_x) {
        end.x = begin.x + offset;
        begin.y -= offset;
        end.y += offset;
    }
    if (begin.y > last_y && begin.y == end.y) {
        begin.x -= offset;
        end.x += offset;
        end.y = begin.y + offset;
    } else if (begin.y < 0 && begin.y == end.y) {
        begin.x -= offset;
        end.x += offset;
        begin.y -= offset;
    }
}

}  // namespace

void LogicDominationCell::Set(Const::TeamType team_type_, Const::DominationType dominate_type_, int weight_) {
    dominate_type = dominate_type_;
    team_type = team_type_;
    // Weights add up, while type and team are overwritten. Two walls that share an end leave 2
    // here.
    weight += weight_;
}

void LogicDominationCell::Clear(int weight_) {
    weight -= weight_;
    // The team stays while another wall's end still holds the cell.
    if (weight < 1) team_type = GameConst::TeamType::none;
    // The type goes even then. The end that is left has weight 1 and doesn't count as shared, and
    // the next Set writes the type again.
    dominate_type = {};
}

bool LogicDominationCell::CanSpawnCharacter(bool is_air_unit) const {
    return is_air_unit || (can_step && weight == 0);
}

bool LogicDominationCell::CanBuild(Const::TeamType team_type_, Const::DominationType type, int weight_, int mi) const {
    // Walls of different teams therefore can't share an end, although their weights would fit.
    if (team_type != GameConst::TeamType::none && team_type != team_type_) return false;
    if (type == Const::DominationType_Mine) {
        if (mine_field_index == 0 || (mi != -1 && mine_field_index != mi)) return false;
    } else if (mine_field_index != 0) {
        return false;
    }
    return can_construct && weight_ + weight < max_weight;
}

// Both offsets are included, so a TownHall covers 5 by 5 cells and a Wall 5 by 1. The rows are
// indexed by the enum's value and must keep its order.
const std::array<IntVector4, 9> LogicDominationData::Occupy{{
    {0, 0, 0, 0},    // units and other actors
    {-2, -2, 2, 2},  // TownHall
    {-1, -1, 1, 1},  // Barracks
    {-1, -1, 1, 1},  // Mine
    {-2, 0, 2, 0},   // Wall
    {-1, -1, 1, 1},  // DefenseTower
    {-1, -1, 1, 1},  // Camp
    {0, 0, 0, 0},    // Spell
    {0, 0, 0, 0},    // SmallTower
}};

// From the map

std::unique_ptr<LogicDominationData> LogicDominationData::create(const LogicMatchRoomCreateInfo& info) {
    return std::make_unique<LogicDominationData>(info.getFieldGridCount(), info.getFieldSize(), info.getRefMatchMap());
}

LogicDominationData::LogicDominationData(IntVector2 count, Vector2 field_size, Row<RefMatchMap> ref_map)
    : _count_x(count.x),
      _count_y(count.y),
      _size(field_size.x / IntFloat::fromInt(count.x), field_size.y / IntFloat::fromInt(count.y)),
      _field_begin(-field_size / IntFloat::two),
      _ref_map(std::move(ref_map)) {
    // The cells are never resized after this, which the pointers handed out by GetCell and
    // PickStepableCells rely on.
    _datas.resize(static_cast<std::size_t>(_count_x) * _count_y);
    IterateCustom({0, 0}, {_count_x - 1, _count_y - 1}, [&](int x, int y) {
        LogicDominationCell& cell = *GetCell(x, y);
        cell.pos = {x, y};
        cell.field_pos = MakeCellPos(x, y) + half_size();
    });
    // Where obstacles overlap, the later one overwrites what it sets, so their order matters.
    for (const auto& obstacle : _ref_map->obstacles) applyObstacle(*obstacle);
    for (const auto& mine : _ref_map->mines) applyMine(*mine);
}

void LogicDominationData::applyObstacle(const RefMatchObstacle& obstacle) {
    IntVector2 begin{obstacle.begin_x, obstacle.begin_y}, end{obstacle.end_x, obstacle.end_y};
    const bool is_outline = obstacle.map_id == 0;
    if (is_outline) {
        // Large maps do without the outline.
        if (_ref_map->isLargeMap()) return;
        InflateForOutline(begin, end, 2);
    }

    if (!obstacle.can_construct || !obstacle.can_step) {
        forCellsInside(begin, end, [&](LogicDominationCell& cell) {
            cell.team_type = GameConst::TeamType::none;
            cell.dominate_type = {};
            cell.can_construct = obstacle.can_construct;
            cell.can_step = obstacle.can_step;
        });
    }
    if (!obstacle.can_step) {
        // The obstacle takes the full rectangle, not the part inside the grid. The outline needs
        // this, as its strips lie outside and have no cells to mark.
        _static_field_obstacles.push_back(MakeNavMeshObstacle(begin, end));
        // Other obstacles are missing from the sky list, so only the outline bounds it.
        if (is_outline) _static_field_obstacles_for_sky.push_back(MakeNavMeshObstacle(begin, end));
    }
    if (obstacle.layer != 0 || obstacle.incline) {
        forCellsInside(begin, end, [&](LogicDominationCell& cell) {
            cell.layer = obstacle.layer;
            cell.layer2 = obstacle.layer2;
            cell.incline = obstacle.incline;
        });
    }
}

void LogicDominationData::applyMine(const RefMatchMine& mine) {
    const IntVector4 offsets = Occupy[Const::DominationType_Mine];
    forCellsInside({mine.x + offsets.x, mine.y + offsets.y}, {mine.x + offsets.z, mine.y + offsets.w},
                   [&](LogicDominationCell& cell) {
                       // A key of 0 would read as no mine field at all.
                       cell.mine_field_index = mine.GetKey();
                       cell.is_enchaned_mine_field = mine.type == 2;
                   });
}

Shared<NavMesh2D_Obstacle> LogicDominationData::MakeNavMeshObstacle(IntVector2 begin, IntVector2 end) const {
    // The end cell is included, so the far corner is that of the next cell. For a strip from cell
    // 4 to cell 4 the sides lie at the corners of 4 and 5; without the 1 it would have no area.
    const Vector2 low = MakeCellPos(begin), high = MakeCellPos(end + IntVector2(1, 1));
    auto obstacle = makeShared<NavMesh2D_Obstacle>();
    obstacle->paths = {low, {high.x, low.y}, high, {low.x, high.y}};
    return obstacle;
}

template <class Handler>
void LogicDominationData::forCellsInside(IntVector2 begin, IntVector2 end, Handler&& handler) {
    // Cutting to the grid keeps GetCell from answering null here. A range wholly outside becomes
    // empty: -3 to -1 turns into 0 to -1, and the handler isn't called.
    IterateCustom({std::max(begin.x, 0), std::max(begin.y, 0)},
                  {std::min(end.x, _count_x - 1), std::min(end.y, _count_y - 1)},
                  [&](int x, int y) { handler(*GetCell(x, y)); });
}

// Placing buildings

bool LogicDominationData::CanDominateBuilding(Const::TeamType team_type, IntVector2 cell,
                                              Const::DominationType dominate_type) const {
    // Every building covers its own cell. Received cells may be so far out that their neighbours have no number.
    if (dominate_type == 0 || !IsInside(cell.x, cell.y)) return false;
    bool can_dominate = true;
    int mi = -1;  // all cells of a mine lie in one field
    IterateOccupy(dominate_type, cell.x, cell.y, [&](int x, int y) {
        // The iteration can't be left early, so after a refusal the remaining cells are passed
        // over.
        if (!can_dominate) return;
        const Ptr<const LogicDominationCell> below = GetCell(x, y);
        // A cell outside the grid is null and refuses the whole building.
        can_dominate = below && below->CanBuild(team_type, dominate_type, weightOf(dominate_type, x - cell.x), mi);
        // The first cell may belong to any field; from then on the others must match it.
        if (can_dominate && dominate_type == Const::DominationType_Mine) mi = below->mine_field_index;
    });
    return can_dominate;
}

void LogicDominationData::Dominate(IntVector2 cell, Const::DominationType type, Const::TeamType team_type, bool clear) {
    // This comes first: a team outside the revision array throws before any cell has changed.
    updateRevision(team_type);
    IterateOccupy(type, cell.x, cell.y, [&](int x, int y) {
        const Ptr<LogicDominationCell> below = GetCell(x, y);
        if (!below) return;
        const int weight = weightOf(type, x - cell.x);
        if (clear)
            below->Clear(weight);
        else
            below->Set(team_type, type, weight);
    });
}

bool LogicDominationData::Snap(Const::DominationType domination_type, Vector2& pos) const {
    const Vector2 distance = pos - _field_begin;
    const IntVector2 cell{(distance.x / _size.x).toInt(), (distance.y / _size.y).toInt()};
    // The position moves even when the cell is outside and the answer is false.
    pos = MakeCellPosSnap(domination_type, cell);
    return IsInside(cell.x, cell.y);
}

Vector2 LogicDominationData::MakeCellPosSnap(Const::DominationType domination_type, IntVector2 cell) const {
    const IntVector4 offsets = Occupy.at(domination_type);
    Vector2 pos = MakeCellPos(cell);
    // An even difference means an odd number of cells, whose middle is the centre of a cell: -2 to
    // 2 is five. An even number of cells would be centred on a corner.
    if ((offsets.z - offsets.x) % 2 == 0) pos.x += half_size().x;
    if ((offsets.w - offsets.y) % 2 == 0) pos.y += half_size().y;
    return pos;
}

void LogicDominationData::PickStepableCells(IntVector2 cell, Const::DominationType type,
                                            std::vector<Ptr<LogicDominationCell>>& cell_list) {
    cell_list.clear();
    const IntVector4 offsets = Occupy.at(type);
    const IntVector2 low{cell.x + offsets.x, cell.y + offsets.y}, high{cell.x + offsets.z, cell.y + offsets.w};
    // The area grows by one cell on each side, and the building's own cells are left out. Around a
    // Barracks that is 25 - 9 = 16 cells, fewer at the edge. Only the map's can_step counts, so
    // cells taken by other buildings are listed too.
    forCellsInside(low - IntVector2(1, 1), high + IntVector2(1, 1), [&](LogicDominationCell& around) {
        const auto [x, y] = around.pos;
        const bool is_below = x >= low.x && x <= high.x && y >= low.y && y <= high.y;
        if (!is_below && around.can_step) cell_list.push_back(&around);
    });
}

bool LogicDominationData::IsEnhancedMineField(IntVector2 cell) const {
    const Ptr<const LogicDominationCell> found = GetCell(cell.x, cell.y);
    return found && found->mine_field_index != 0 && found->is_enchaned_mine_field;
}

void LogicDominationData::IsWallConnected(Const::TeamType team_type, IntFloat x, IntFloat y, bool& left,
                                          bool& right) const {
    const IntVector2 cell = MakeCellPos(x, y);
    const bool is_inside = IsInside(cell.x, cell.y);
    // A wall's ends lie two cells from its middle. The wall must already be placed: its own end
    // gives weight 1, and a second one makes it 2, which is what counts as shared.
    left = is_inside && isSharedWallEnd(team_type, cell.x - 2, cell.y);
    right = is_inside && isSharedWallEnd(team_type, cell.x + 2, cell.y);
}

bool LogicDominationData::isSharedWallEnd(Const::TeamType team_type, int x, int y) const {
    const Ptr<const LogicDominationCell> cell = GetCell(x, y);
    // Ends in the first and last columns never count as shared.
    return cell && x != 0 && x + 1 != _count_x && cell->dominate_type == Const::DominationType_Wall &&
           cell->weight > weight_wall_end && cell->team_type == team_type;
}

// Cells and positions

bool LogicDominationData::IsInside(IntFloat x, IntFloat y) const {
    const IntVector2 cell = MakeCellPos(x, y);
    return IsInside(cell.x, cell.y);
}

IntVector2 LogicDominationData::MakeCellPos(IntFloat x, IntFloat y) const {
    return {indexOf(x - _field_begin.x, _size.x), indexOf(y - _field_begin.y, _size.y)};
}

bool LogicDominationData::MakeCellPos(IntFloat x, IntFloat y, int& cell_x, int& cell_y) const {
    const IntVector2 cell = MakeCellPos(x, y);
    cell_x = cell.x;
    cell_y = cell.y;
    return IsInside(cell.x, cell.y);
}

Vector2 LogicDominationData::MakeCellPos(int x, int y) const {
    return _field_begin + Vector2(IntFloat::fromInt(x) * _size.x, IntFloat::fromInt(y) * _size.y);
}

int LogicDominationData::getFieldLayer(IntFloat x, IntFloat y) const {
    const IntVector2 cell = MakeCellPos(x, y);
    // Outside the grid the layer is 0.
    return IsInside(cell.x, cell.y) ? GetCell(cell.x, cell.y)->layer : 0;
}

bool LogicDominationData::getFieldSteppable(IntFloat x, IntFloat y) const {
    const IntVector2 cell = MakeCellPos(x, y);
    // This is false under buildings too, not only where the map forbids stepping.
    return IsInside(cell.x, cell.y) && GetCell(cell.x, cell.y)->CanSpawnCharacter(false);
}

// Revisions

void LogicDominationData::updateRevision(int team_type) {
    ++_team_revision.at(team_type);
    ++_revision;
}

void LogicDominationData::UpdateRevisionAll() {
    for (int& revision : _team_revision) ++revision;
    // The common revision rises by one here, not once for each team, so it isn't the sum of
    // theirs.
    ++_revision;
}

void LogicDominationData::hashState(StateHash& hash) const {
    hash.add(_revision);
    // Of each cell, just what Set and Clear change goes in. The order of the cells is fixed, so
    // equal states give equal input.
    for (const LogicDominationCell& cell : _datas) hash.add(cell.team_type, cell.weight, cell.dominate_type);
}

}  // namespace tarnhold
