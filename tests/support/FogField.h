/*
 * Lays a domination grid and a fog over a small map and puts viewers of two teams into that fog.
 * The map is filled first; grid() and fog() then build their objects from it on first use, and
 * fog() pulls in grid(). A viewer here is just two cell bounds, one for plain sight and one for
 * bushes, set around a cell. The random variant draws map and viewers from a seed, and each step
 * shifts the viewers before it rebuilds the fog.
 */
#pragma once

#include <deque>
#include <memory>

#include "core/math/PrivateRandom.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold::support {

inline constexpr Const::TeamType own{0}, foe{1};

// A field of 25 x 45 cells of 40 with its grid and fog, and what its map says of it.
class FogField {
public:
    // Rectangles of cells, both ends included; add them before the first use of grid and fog.
    RefMatchObstacle& addObstacle(int begin_x, int begin_y, int end_x, int end_y) {
        auto row = makeShared<RefMatchObstacle>();
        row->map_id = map->id;
        // A new obstacle hinders nothing. The caller takes rights away through the returned
        // reference, which stays good because the map shares ownership of the row.
        row->can_see = row->can_step = row->can_construct = true;
        place(*row, begin_x, begin_y, end_x, end_y);
        map->obstacles.push_back(row);
        return *row;
    }
    void addBush(int begin_x, int begin_y, int end_x, int end_y) {
        auto row = makeShared<RefMatchBush>();
        place(*row, begin_x, begin_y, end_x, end_y);
        map->bushes.push_back(row);
    }

    LogicDominationData& grid() {
        if (!_grid)
            _grid = std::make_unique<LogicDominationData>(IntVector2(25, 45), Vector2::fromInts(1000, 1800), map);
        return *_grid;
    }
    LogicMatchFog& fog() {
        if (!_fog) _fog = std::make_unique<LogicMatchFog>(grid(), 2);
        return *_fog;
    }
    // Somebody who looks around from a cell.
    LogicMatchFog_Reveal& addViewer(int team, IntVector2 cell, int sight, int bush_sight) {
        // A deque keeps its elements in place when it grows at the end, so the registered viewers
        // and the references handed out stay valid.
        LogicMatchFog_InstanceReveal& viewer = _viewers.emplace_back();
        viewer.setCheckVisible(true);
        move(viewer, cell, sight, bush_sight);
        fog().register_(Const::TeamType{team}, viewer);
        return viewer;
    }
    void move(LogicMatchFog_Reveal& viewer, IntVector2 cell, int sight, int bush_sight) {
        const Vector2 position = grid().GetCell(cell.x, cell.y)->field_pos;
        using namespace LogicMatchConst;
        viewer.setBound(FogBoundType::normal, fog().makeBound(position, IntFloat::fromInt(sight)));
        viewer.setBound(FogBoundType::bush, fog().makeBound(position, IntFloat::fromInt(bush_sight)));
    }

    Shared<RefMatchMap> map = makeShared<RefMatchMap>();

private:
    template <class T>
    static void place(T& row, int begin_x, int begin_y, int end_x, int end_y) {
        row.begin_x = begin_x;
        row.begin_y = begin_y;
        row.end_x = end_x;
        row.end_y = end_y;
    }

    // Destroyed from the bottom up: the viewers, then the fog, then the grid it was built on.
    std::unique_ptr<LogicDominationData> _grid;
    std::unique_ptr<LogicMatchFog> _fog;
    std::deque<LogicMatchFog_InstanceReveal> _viewers;
};

// A random map on which two teams wander about.
class FogCrowd : public FogField {
public:
    FogCrowd(std::int32_t seed, int viewers) : _random(seed) {
        for (int i = 0; i < 12; ++i) {
            const IntVector2 at = cell(), end = at + size();
            RefMatchObstacle& obstacle = addObstacle(at.x, at.y, end.x, end.y);
            // The remainders mix the traits: obstacle 4 can be seen through but not stepped on,
            // has layers 1 and 2 and is an incline.
            obstacle.can_see = i % 3 != 0;
            obstacle.can_step = i % 2 != 0;
            obstacle.layer = i % 3;
            obstacle.layer2 = obstacle.layer + 1;
            obstacle.incline = i % 4 == 0;
        }
        for (int i = 0; i < 8; ++i) {
            const IntVector2 at = cell(), end = at + size();
            addBush(at.x, at.y, end.x, end.y);
        }
        for (int i = 0; i < viewers; ++i) {
            const IntVector2 at = cell();
            // Viewer 7, for example, is of team 1 with sight 6 and bush sight 2, and its
            // visibility check is off.
            addViewer(i % 2, at, 4 + i % 5, 1 + i % 2).setCheckVisible(i % 7 != 0);
        }
    }
    // Everybody moves by a cell at most.
    void step() {
        ++frame;
        for (LogicMatchFog_Reveal* viewer : fog().getTeamData(0)->getLayer(0).getRevealList()) wander(*viewer);
        for (LogicMatchFog_Reveal* viewer : fog().getTeamData(1)->getLayer(0).getRevealList()) wander(*viewer);
        fog().buildFogData(frame);
    }

    int frame = 0;

private:
    IntVector2 cell() {
        const int x = _random.Next(25);
        return {x, _random.Next(45)};
    }
    IntVector2 size() {
        // Draws 0 to 3 for each side. As both ends count, the rectangles are 1 to 4 cells wide and
        // high.
        const int x = _random.Next(4);
        return {x, _random.Next(4)};
    }
    void wander(LogicMatchFog_Reveal& viewer) {
        using namespace LogicMatchConst;
        const IntVector4 seen = viewer.getBound(FogBoundType::normal);
        // The middle of the plain bound serves as the position. A bound from 20 to 28 has its
        // middle at 24, beyond 23, so the viewer turns back by one cell; within the margins it
        // draws -1, 0 or 1.
        const int at_x = (seen.x + seen.z) / 2, at_y = (seen.y + seen.w) / 2;
        const int x = at_x < 1 ? 1 : at_x > 23 ? -1 : _random.Next(-1, 2);
        const int y = at_y < 1 ? 1 : at_y > 43 ? -1 : _random.Next(-1, 2);
        for (const int type : {FogBoundType::normal, FogBoundType::bush}) {
            const IntVector4 bound = viewer.getBound(type);
            viewer.setBound(type, {bound.x + x, bound.y + y, bound.z + x, bound.w + y});
        }
    }

    PrivateRandom _random;
};

}  // namespace tarnhold::support
