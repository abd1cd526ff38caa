#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <vector>

#include "match/field/fog/EllipseRows.h"
#include "match/field/fog/LogicMatchFog_Reveal.h"

namespace tarnhold {

class LogicMatchFog;
class StateHash;

// One team's fog for one purpose: a byte for each cell, rebuilt from what lifts the fog.
class LogicMatchFog_Layer {
public:
    // LogicMatchConst::FogBoundType, FogUpdateType
    LogicMatchFog_Layer(LogicMatchFog& match_fog, int bound_type, int update_type);
    virtual ~LogicMatchFog_Layer() = default;

    const std::vector<std::uint8_t>& getFogData() const { return _fog_data; }  // 0: revealed, 1: fogged
    const std::vector<LogicMatchFog_Reveal*>& getRevealList() const { return _reveal_list; }
    bool isRevealed(int x, int y) const { return isInBound(x, y) && _fog_data[x + y * _grid_count_x] == 0; }
    // Whether it is revealed now or was so within that many frames; only for layers that follow revisions.
    bool wasRevealed(int x, int y, int frames) const;
    bool isInBound(int x, int y) const { return x >= 0 && x < _grid_count_x && y >= 0 && y < _grid_count_y; }
    int calcReveldTotalCountForBuilding() const;
    void hashState(StateHash& hash) const;

    void register_(LogicMatchFog_Reveal& reveal);
    void unregister(LogicMatchFog_Reveal& reveal);
    void setRevealAll(bool all);  // whatever is registered
    void updateRevision() { ++_reveal_list_revision; }
    void update();
    // The same for a layer with the rules of one that was just updated: the same reveals lift the same fog.
    void updateLike(const LogicMatchFog_Layer& twin);

    // Lines of sight from cell to cell: what stands on an obstacle can be seen, what lies behind or higher can't.
    bool checkObstacleVisibleLine(int begin_x, int begin_y, int end_x, int end_y) const;
    // the same for picking targets, past what can't be walked through
    bool checkObstacleVisibleLineForPickUnit(int begin_x, int begin_y, int end_x, int end_y) const;
    // whether the line meets no bush outside of the bound
    bool checkBushVisible(int begin_x, int begin_y, int end_x, int end_y, IntVector4 bush_bound) const;

    // Calls handler(centre x, centre y, x, y, key) for the fogged cells of the ellipse inside the bound.
    template <class Handler>
    void iterateCircle(IntVector4 bound, Handler&& handler) const;
    // Calls handler(x, y, key) for each cell on the way, both ends included, until it answers false.
    template <class Handler>
    void iterateLine(int begin_x, int begin_y, int end_x, int end_y, Handler&& handler) const;

protected:
    virtual void reveal(LogicMatchFog_Reveal& reveal);
    bool isLineClear(const std::vector<std::uint8_t>& obstacles, int begin_x, int begin_y, int end_x, int end_y) const;

    const LogicMatchFog& _match_fog;
    int _grid_count_x;
    int _grid_count_y;
    std::vector<std::uint8_t> _fog_data;
    std::vector<int> _revealed_until;  // frames, for cells that are fogged again
    int _bound_type;

private:
    void buildFogData();
    // Calls handler(y, first x, last x) for the rows of the ellipse inside the bound, as far as they lie on the grid.
    template <class Handler>
    void iterateRows(IntVector4 bound, Handler&& handler) const;
    const EllipseRows& ellipseOf(int width, int height) const;

    mutable std::vector<EllipseRows> _ellipses;  // the few sizes that were asked for
    std::vector<LogicMatchFog_Reveal*> _reveal_list;
    int _reveal_list_revision = 0;
    int _update_revision = 0;
    int _update_type;
    bool _reveal_all = false;
};

// What units on the ground can be seen: only cells in a line of sight count.
class LogicMatchFog_Layer_Ground : public LogicMatchFog_Layer {
public:
    using LogicMatchFog_Layer::LogicMatchFog_Layer;

protected:
    void reveal(LogicMatchFog_Reveal& reveal) override;
};

// Flying units hide in the same places.
class LogicMatchFog_Layer_Air : public LogicMatchFog_Layer_Ground {
public:
    using LogicMatchFog_Layer_Ground::LogicMatchFog_Layer_Ground;
};

template <class Handler>
void LogicMatchFog_Layer::iterateRows(IntVector4 bound, Handler&& handler) const {
    const int last_x = _grid_count_x - 1, last_y = std::min(bound.w, _grid_count_y - 1);
    if (std::max(bound.x, 0) > std::min(bound.z, last_x) || std::max(bound.y, 0) > last_y) return;
    const EllipseRows& ellipse = ellipseOf(bound.z - bound.x, bound.w - bound.y);
    for (int y = std::max(bound.y, 0); y <= last_y; ++y) {
        const int inset = ellipse.insetOf(y - bound.y);
        const int first = std::max(bound.x + inset, 0), last = std::min(bound.z - inset, last_x);
        if (first <= last) handler(y, first, last);
    }
}

template <class Handler>
void LogicMatchFog_Layer::iterateCircle(IntVector4 bound, Handler&& handler) const {
    const int centre_x = (bound.x + bound.z) / 2, centre_y = (bound.y + bound.w) / 2;
    iterateRows(bound, [&](int y, int first, int last) {
        // Among friends most rows are revealed already.
        const std::uint8_t* const row = &_fog_data[y * _grid_count_x];
        const auto* fogged = static_cast<const std::uint8_t*>(std::memchr(row + first, 1, last - first + 1));
        if (!fogged) return;
        for (int x = static_cast<int>(fogged - row); x <= last; ++x)
            if (row[x] != 0) handler(centre_x, centre_y, x, y, x + y * _grid_count_x);
    });
}

template <class Handler>
void LogicMatchFog_Layer::iterateLine(int begin_x, int begin_y, int end_x, int end_y, Handler&& handler) const {
    const int size_x = std::abs(end_x - begin_x), size_y = std::abs(end_y - begin_y);
    const int step_x = end_x < begin_x ? -1 : 1, step_y = end_y < begin_y ? -1 : 1;
    const bool is_flat = size_x > size_y;
    const int major = is_flat ? size_x : size_y, minor = is_flat ? size_y : size_x;
    int x = begin_x, y = begin_y, error = major / 2;
    for (int i = 0; i <= major; ++i) {
        if (!handler(x, y, x + y * _grid_count_x)) return;
        error += minor;
        const bool is_sidestep = error >= major;
        if (is_sidestep) error -= major;
        if (is_flat || is_sidestep) x += step_x;
        if (!is_flat || is_sidestep) y += step_y;
    }
}

}  // namespace tarnhold
