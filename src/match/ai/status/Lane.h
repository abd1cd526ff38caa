#pragma once

#include <vector>

#include "match/actors/core/LogicActor.h"
#include "match/ai/module/Choices.h"
#include "match/field/LogicField.h"

namespace tarnhold {

// Cells of the domination grid, all four edges included.
struct CellRect {
    int left = 0, right = 0, top = 0, bottom = 0;

    int width() const { return right - left + 1; }
    friend bool operator==(const CellRect&, const CellRect&) = default;
};

namespace ai {

bool isCastle(const LogicActor& actor);
bool isActivating(const LogicActor& actor);
bool attacksBuilding(const LogicActor& actor);
// where it stands now
IntVector2 cellOf(const LogicActor& actor);
inline IntFloat heightOf(const LogicActor* actor) {
    return actor->getPosition().y;
}

// Some columns of the field in which armies are weighed against each other.
class Lane {
public:
    // Own units so far beyond its open end still defend it.
    static constexpr int defense_margin = 3;

    explicit Lane(int index) : _index(index) {}
    virtual ~Lane() = default;

    int index() const { return _index; }
    // Where two lanes overlap, the higher layer keeps the columns.
    int layer() const { return _layer; }
    const CellRect& rect() const { return _cell_rect; }
    CellRect& rect() { return _cell_rect; }
    void SetRect(const CellRect& cell_rect, int layer = 0);
    // To so many columns on both sides of one.
    void widenAround(int column, int reach, int layer);
    // How many columns a building in a lane of that index, or in none, stands beside this one.
    int distanceFrom(int column, int its_lane) const;
    // Whether units can be put into at least half of its columns from there.
    bool isServedFrom(int distance, IntFloat unit_spawn_range) const;

    void clearBuildingInfo() { _my_team_buildings.clear(); }
    void registerBuilding(int actor_id) { _my_team_buildings.push_back(actor_id); }

    bool isInsideWidth(IntVector2 cell) const { return cell.x >= _cell_rect.left && cell.x <= _cell_rect.right; }
    // A bot's lanes are open towards its castle, at the top.
    virtual bool isInside(IntVector2 cell) const { return isInsideWidth(cell) && cell.y >= _cell_rect.bottom; }
    virtual bool isInsideDefense(IntVector2 cell) const { return isInside(cell + IntVector2(0, defense_margin)); }
    LogicActorList getDefenseActors(const LogicActorList& own_actors) const;

protected:
    bool attacksOwnBuilding(const LogicActor& opponent) const;
    // Those of them that can be fought.
    template <class Test>
    static LogicActorList threats(const LogicActorList& opponents, Test is_target) {
        return allThat(opponents,
                       [&](const LogicActor* a) { return !a->isReturning() && a->canPick() && is_target(*a); });
    }
    static LogicActorList withoutCastles(LogicActorList actors);

    CellRect _cell_rect;

private:
    int _index;
    int _layer = 0;
    std::vector<int> _my_team_buildings;  // actor ids
};

// A lane of the bot that plays against a person.
class BotLane : public Lane {
public:
    using Lane::Lane;

    virtual bool isTarget(const LogicActor& opponent) const = 0;
    // the one that has come farthest
    Ptr<LogicActor> getTargetActor(const LogicActorList& opponents) const;
    LogicActorList getTargetActors(const LogicActorList& opponents) const;
};

// Lanes side by side, from the left.
template <class Cell>
class Lanes {
public:
    Lanes() = default;
    Lanes(const Lanes&) = delete;

    const std::vector<Cell>& cells() const { return _cells; }
    // The first lane that holds the cell, or its column; -1 when none does.
    int getCellIndex(IntVector2 cell) const {
        return firstThat([&](const Cell& lane) { return lane.isInside(cell); });
    }
    int getCellIndexWidth(IntVector2 cell) const {
        return firstThat([&](const Cell& lane) { return lane.isInsideWidth(cell); });
    }

protected:
    void registerInLanes(const LogicActorList& buildings) {
        for (Cell& lane : _cells) lane.clearBuildingInfo();
        for (const LogicActor* building : buildings)
            if (const int lane = getCellIndex(cellOf(*building)); lane != -1)
                _cells[lane].registerBuilding(building->getID());
    }

    std::vector<Cell> _cells;

private:
    template <class Test>
    int firstThat(Test fits) const {
        const auto found = std::ranges::find_if(_cells, fits);
        return found == _cells.end() ? -1 : found->index();
    }
};

}  // namespace ai
}  // namespace tarnhold
