#pragma once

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

    const LogicMatchFog& _match_fog;
    int _grid_count_x;
    int _grid_count_y;
    std::vector<std::uint8_t> _fog_data;
    int _bound_type;

private:
    void buildFogData();
    bool isLineClear(const std::vector<std::uint8_t>& obstacles, int begin_x, int begin_y, int end_x, int end_y) const;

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

}  // namespace tarnhold
