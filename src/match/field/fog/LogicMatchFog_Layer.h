#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "match/field/fog/LogicMatchFog_Reveal.h"

namespace tarnhold {

class LogicMatchFog;

// One team's fog for one purpose: a byte for each cell, rebuilt from what lifts the fog.
class LogicMatchFog_Layer {
public:
    // LogicMatchConst::FogBoundType, FogUpdateType
    LogicMatchFog_Layer(LogicMatchFog& match_fog, int bound_type, int update_type);
    virtual ~LogicMatchFog_Layer() = default;

    const std::vector<std::uint8_t>& getFogData() const { return _fog_data; }  // 0: revealed, 1: fogged
    const std::vector<LogicMatchFog_Reveal*>& getRevealList() const { return _reveal_list; }
    bool isRevealed(int x, int y) const { return isInBound(x, y) && _fog_data[x + y * _grid_count_x] == 0; }
    bool isInBound(int x, int y) const { return x >= 0 && x < _grid_count_x && y >= 0 && y < _grid_count_y; }
    int calcReveldTotalCountForBuilding() const;

    void register_(LogicMatchFog_Reveal& reveal);
    void unregister(LogicMatchFog_Reveal& reveal);
    void setRevealAll(bool all);  // whatever is registered
    void updateRevision() { ++_reveal_list_revision; }
    void update();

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
    bool hasBush(IntVector4 bound) const;

    const LogicMatchFog& _match_fog;
    int _grid_count_x;
    int _grid_count_y;
    std::vector<std::uint8_t> _fog_data;
    int _bound_type;

private:
    void buildFogData();

    mutable std::vector<double> _parts_x;  // of the circle that is walked, for each column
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
void LogicMatchFog_Layer::iterateCircle(IntVector4 bound, Handler&& handler) const {
    if (bound.z < 0 || bound.w < 0 || bound.x >= _grid_count_x || bound.y >= _grid_count_y) return;
    const double centre_x = (bound.x + bound.z) * 0.5, centre_y = (bound.y + bound.w) * 0.5;
    const double half_x = (bound.z - bound.x) * 0.5, half_y = (bound.w - bound.y) * 0.5;
    // A half size of 0 gives no number, which lies inside.
    const auto part = [](int at, double centre, double half) {
        double distance = std::abs(at - centre);
        if (distance > 0.5) distance -= 0.5;
        return distance / half * (distance / half);
    };

    const int begin_x = std::max(bound.x, 0), end_x = std::min(bound.z, _grid_count_x - 1);
    const int begin_y = std::max(bound.y, 0), end_y = std::min(bound.w, _grid_count_y - 1);
    for (int x = begin_x; x <= end_x; ++x) _parts_x[x] = part(x, centre_x, half_x);
    for (int y = begin_y; y <= end_y; ++y) {
        const double part_y = part(y, centre_y, half_y);
        for (int x = begin_x; x <= end_x; ++x) {
            const int key = x + y * _grid_count_x;
            if (_fog_data[key] == 0 || _parts_x[x] + part_y > 1.0) continue;
            handler(static_cast<int>(centre_x), static_cast<int>(centre_y), x, y, key);
        }
    }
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
