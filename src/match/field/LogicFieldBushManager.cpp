/*
 * Tracks which actors are in or near each cell of bushes. On construction the map's bush rows
 * become one LogicBush per cell, reachable from the manager's map and from the cell itself. Later,
 * updateOccupied turns an actor's position and range into a set of bushes and compares it with the
 * list the caller kept from the last call, so that list must be handed back unchanged;
 * clearOccupied empties it.
 */
#include "match/field/LogicFieldBushManager.h"

#include <algorithm>
#include <cmath>

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

LogicBush::LogicBush(LogicDominationCell& cell, Row<RefMatchBush> ref_bush)
    : _cell(cell), _ref_bush(std::move(ref_bush)) {}

void LogicBush::occupy(LogicActor& actor) {
    const int team = actor.getTeamType();
    if (team < 2 && _occupier_list.at(team).add(&actor)) ++_revision;
}

void LogicBush::unoccupy(LogicActor& actor) {
    const int team = actor.getTeamType();
    // Looks in the set of the actor's present team, so an actor has to leave its bushes under the
    // team it entered them with.
    if (team < 2 && _occupier_list.at(team).remove(&actor)) ++_revision;
}

std::unique_ptr<LogicFieldBushManager> LogicFieldBushManager::create(LogicField& field) {
    auto manager = std::make_unique<LogicFieldBushManager>(field.getMatchRoom().getDominationData());
    manager->_owner = &field;
    return manager;
}

LogicFieldBushManager::LogicFieldBushManager(LogicDominationData& domination) : _domination(domination) {
    createBushes();
}

void LogicFieldBushManager::createBushes() {
    for (const auto& row : _domination.ref_map()->bushes) {
        LogicDominationData::IterateCustom({row->begin_x, row->begin_y}, {row->end_x, row->end_y}, [&](int x, int y) {
            const Ptr<LogicDominationCell> cell = _domination.GetCell(x, y);
            // Where rows overlap, the first one has the cell.
            if (!cell || cell->bush) return;
            // The map owns the bush; the pointer in the cell is how pickOccupiedBush finds it
            // later.
            cell->bush = _bush_map.add(cell, std::make_unique<LogicBush>(*cell, row)).get();
        });
    }
}

bool LogicFieldBushManager::updateOccupied(LogicActor& actor, Vector2 position, IntFloat range,
                                           std::vector<LogicBush*>& occupied) {
    _picked.clear();
    const bool is_hidden = pickOccupiedBush(position, range, _picked);
    const auto isIn = [](const std::vector<LogicBush*>& list, LogicBush* bush) {
        return std::find(list.begin(), list.end(), bush) != list.end();
    };
    // Bushes left behind are given up first, then new ones are entered. A bush in both lists is
    // not touched, so an actor that stays raises no revision.
    std::erase_if(occupied, [&](LogicBush* bush) {
        const bool has_left = !isIn(_picked, bush);
        if (has_left) bush->unoccupy(actor);
        return has_left;
    });
    for (LogicBush* bush : _picked) {
        if (isIn(occupied, bush)) continue;
        bush->occupy(actor);
        occupied.push_back(bush);
    }
    return is_hidden;
}

void LogicFieldBushManager::clearOccupied(LogicActor& actor, std::vector<LogicBush*>& occupied) {
    for (LogicBush* bush : occupied) bush->unoccupy(actor);
    occupied.clear();
}

// Appends the bushes in the ellipse inside the square around a position. Whether all cells of the square are bushes.
bool LogicFieldBushManager::pickOccupiedBush(Vector2 position, IntFloat range, std::vector<LogicBush*>& list) const {
    const IntVector2 low = _domination.MakeCellPos(position - Vector2(range, range));
    const IntVector2 high = _domination.MakeCellPos(position + Vector2(range, range));
    // A square one cell wide gives no number, which lies inside.
    const auto part = [](int at, int begin, int end) {
        // For cells 3 to 7 the middle is 5 and the half width 2. Cell 7 is 2 away, less half a
        // cell 1.5, which gives 0.75 squared, about 0.56. A corner adds up to about 1.13 and is
        // left out, while cell 7 in the middle row stays in.
        double distance = std::abs(at - (end + begin) / 2.0);
        if (distance > 0.5) distance -= 0.5;
        const double ratio = distance / ((end - begin) / 2.0);
        return ratio * ratio;
    };

    bool is_hidden = true;
    for (int x = std::max(low.x, 0); x <= std::min(high.x, _domination.count_x() - 1); ++x) {
        const double part_x = part(x, low.x, high.x);
        for (int y = std::max(low.y, 0); y <= std::min(high.y, _domination.count_y() - 1); ++y) {
            const Ptr<LogicBush> bush = _domination.GetCell(x, y)->bush;
            // A single cell without a bush makes the answer false, even in a corner outside the
            // ellipse. Cells beyond the map are never visited and do not count.
            if (!bush)
                is_hidden = false;
            else if (!(part_x + part(y, low.y, high.y) > 1))
                list.push_back(bush.get());
        }
    }
    return is_hidden;
}

}  // namespace tarnhold
