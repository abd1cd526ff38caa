#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/constants/MatchConst.h"
#include "match/field/fog/LogicMatchFog_Team.h"

namespace tarnhold {

class LogicDominationData;
class LogicMatchRoom;
class StateHash;
struct LogicDominationCell;
struct RefMatchMap;

// The fog of war of a match: for each team and layer, which cells of the grid are revealed.
class LogicMatchFog {
public:
    static std::unique_ptr<LogicMatchFog> create(LogicMatchRoom& match_room);
    LogicMatchFog(const LogicDominationData& domination, int team_count);
    LogicMatchFog(const LogicMatchFog&) = delete;
    LogicMatchFog& operator=(const LogicMatchFog&) = delete;

    // Every third frame the room rebuilds all layers.
    void buildFogData();
    void buildFogData(int frame);
    bool isRevealed(Const::TeamType team_type, int layer, int x, int y) const;

    // Neutral actors see nothing: they have no team data, and registering for them does nothing.
    Ptr<LogicMatchFog_Team> getTeamData(int team_type) const;
    void register_(Const::TeamType team_type, LogicMatchFog_Reveal& reveal);  // -1: for every team
    void unregister(Const::TeamType team_type, LogicMatchFog_Reveal& reveal);

    // The caller sets its bounds and its end frame. The same creator and index give the same reveal, for as
    // long as it lasts; the team filter, -1 for every team, stays as first given.
    LogicMatchFog_InstanceReveal& createInstanceReveal(const LogicActor& creator, int index,
                                                       Const::TeamType team_type_filter);
    LogicMatchFog_InstanceReveal& createInstanceReveal(int id, Const::TeamType team_type_filter);
    const OrderedMap<int, LogicMatchFog_InstanceReveal*>& getInstanceRevealMap() const { return _instance_reveal_map; }

    void hashState(StateHash& hash) const;

    // Cells

    bool IsInBound(int x, int y) const { return x >= 0 && x < _grid_count_x && y >= 0 && y < _grid_count_y; }
    IntVector2 makeGridPos(Vector2 position) const;  // may lie outside
    int makeKey(Vector2 position) const;             // the place of the cell in the maps; -1 outside
    int makeKey(int x, int y) const { return IsInBound(x, y) ? x + y * _grid_count_x : -1; }
    IntVector4 makeBound(Vector2 position, IntFloat radius) const;  // the radius counts cells
    bool hasBush(IntVector4 bound) const;

    Ptr<LogicMatchRoom> getMatchRoom() const { return _match_room; }
    const Row<RefMatchMap>& getRefMap() const { return _ref_map; }
    int getGridCountX() const { return _grid_count_x; }
    int getGridCountY() const { return _grid_count_y; }
    Vector2 getGridSize() const;  // of a cell
    Vector2 getGridPos() const;   // the corner of the grid
    int getRevision() const { return _revision; }
    int getFrame() const { return _frame; }  // of the last rebuild

    // The map, cell by cell. Nothing writes it after the set-up, so other threads may read it.
    const std::vector<std::uint8_t>& getObstacles() const { return _obstacles; }
    const std::vector<std::uint8_t>& getObstaclesForPickUnit() const { return _obstacles_for_pick_unit; }
    const std::vector<std::uint8_t>& getBushes() const { return _bushes; }
    const std::vector<std::int32_t>& getLayerMap() const { return _layer_map; }
    const std::vector<Ptr<const LogicDominationCell>>& getInclineMap() const { return _incline_map; }

private:
    void setupMaps();
    void expireInstanceReveals(int frame);

    Ptr<LogicMatchRoom> _match_room;
    const LogicDominationData& _domination_data;
    Row<RefMatchMap> _ref_map;
    int _grid_count_x;
    int _grid_count_y;
    std::vector<std::uint8_t> _obstacles;
    std::vector<std::uint8_t> _obstacles_for_pick_unit;
    std::vector<std::uint8_t> _bushes;
    std::vector<std::int32_t> _layer_map;
    std::vector<Ptr<const LogicDominationCell>> _incline_map;
    std::vector<std::unique_ptr<LogicMatchFog_Team>> _team_data_list;
    OrderedMap<int, LogicMatchFog_InstanceReveal*> _instance_reveal_map;
    std::vector<std::unique_ptr<LogicMatchFog_InstanceReveal>> _instance_reveals;
    std::vector<LogicMatchFog_InstanceReveal*> _cache;  // those that are free
    int _revision = 1;
    int _frame = 0;
};

}  // namespace tarnhold
