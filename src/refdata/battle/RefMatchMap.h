/*
 * Describes the maps of a match and what stands on them. Each placed thing is a table row of its
 * own that names its map; linking collects most of them in the lists of RefMatchMap, so users go
 * from the map to its contents. Spawn positions instead go into a static index by map and
 * location. The lists and the index hold nothing useful before the tables are linked.
 */
#pragma once

#include <string>
#include <vector>

#include "refdata/battle/VisibleLineCache.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// These declarations let the map hold rows of types that are defined below it.
struct RefMatchBush;
struct RefMatchCastlePos;
struct RefMatchMine;
struct RefMatchObstacle;

struct RefMatchMap : RefDataItem {
    int id = 0;
    std::string map_data;
    std::string minimap;
    std::string icon;
    FIELDS(RefMatchMap, id, map_data, minimap, icon)

    int GetKey() const override { return id; }
    // Maps are told apart by number alone: 499 is not large, 500 is. A new map's id therefore
    // decides how it is treated.
    bool isLargeMap() const { return id > 499; }

    // The rows that belong to this map, attached while they are linked.
    Rows<RefMatchObstacle> obstacles;
    Rows<RefMatchMine> mines;
    Rows<RefMatchBush> bushes;
    // Takes every attached castle position whose role is not a camp, whatever the map's mode.
    Rows<RefMatchCastlePos> castle_pos_3v3;
    // Positions with the camp role only.
    Rows<RefMatchCastlePos> noteam_camp;

    // The three caches are no columns, so loading the table does not set them. They belong to the
    // map row and are shared by everyone who uses it.
    VisibleLineCache fog_obstacle_visible_cache;
    VisibleLineCache fog_obstacle_visible_cache_for_pick_unit;
    VisibleLineCache fog_obstacle_visible_cache_for_pixel;
};

// Where a castle, an advance base or a neutral camp stands.
struct RefMatchCastlePos : RefDataItem {
    int map_id = 0;
    int team_type = 0;
    int castle_id = 0;
    int pos_x = 0;
    int pos_y = 0;
    int role_type = 0;  // Const::CastlePos_RoleType_*
    FIELDS(RefMatchCastlePos, map_id, team_type, castle_id, pos_x, pos_y, role_type)

    static constexpr int MakeKey(int map_id, int team_type, int castle_id) {
        // Castle 3 of team 1 on map 12 gives 12103. Castle ids need to stay below 100 and team
        // types below 10.
        return map_id * 1000 + team_type * 100 + castle_id;
    }
    int GetKey() const override { return MakeKey(map_id, team_type, castle_id); }
    void PostLink_Static() override;
};

// The key is made of the place, not of an id: x 45, y 12 on map 3 gives 31245. Two mines on one
// spot would share a key, and both coordinates must stay below 100.
struct RefMatchMine : RefDataItem {
    int map_id = 0;
    int x = 0;
    int y = 0;
    int type = 0;
    float param1 = 0;
    float param2 = 0;
    FIELDS(RefMatchMine, map_id, x, y, type, param1, param2)

    int GetKey() const override { return map_id * 10000 + y * 100 + x; }
    void PostLink_Static() override;
};

// An obstacle of map 0 stands on every map.
struct RefMatchObstacle : RefDataItem {
    int map_id = 0;
    // Counts within its map: obstacle 7 of map 12 has key 1207, so ids stay below 100. Those of
    // map 0 use their bare id as key.
    int id = 0;
    int begin_x = 0;
    int begin_y = 0;
    int end_x = 0;
    int end_y = 0;
    int layer = 0;
    int layer2 = 0;
    bool incline = false;
    bool can_step = false;
    bool can_construct = false;
    bool can_see = false;
    FIELDS(RefMatchObstacle, map_id, id, begin_x, begin_y, end_x, end_y, layer, layer2, incline, can_step,
           can_construct, can_see)

    int GetKey() const override { return id + map_id * 100; }
    void PostLink_Static() override;
};

struct RefMatchBush : RefDataItem {
    int map_id = 0;
    // Numbered within the map, as obstacles are: bush 5 of map 12 has key 1205.
    int id = 0;
    int bush_type = 0;
    int begin_x = 0;
    int begin_y = 0;
    int end_x = 0;
    int end_y = 0;
    FIELDS(RefMatchBush, map_id, id, bush_type, begin_x, begin_y, end_x, end_y)

    int GetKey() const override { return id + map_id * 100; }
    void PostLink_Static() override;
};

// A numbered spawn position of a single-player map.
struct RefMatchSpawnPos : RefDataItem {
    int map_id = 0;
    // Part of the key but not of the index, so GetSpawnPoition cannot tell types apart.
    int location_type = 0;
    int location_id = 0;
    int pos_x = 0;
    int pos_y = 0;
    int role_type = 0;
    FIELDS(RefMatchSpawnPos, map_id, location_type, location_id, pos_x, pos_y, role_type)

    int GetKey() const override { return map_id * 1000 + location_type * 100 + location_id; }
    void PostLink_Static() override;

    // Takes no location type and answers with the first row indexed for that location, or an empty
    // row if the map has none.
    static Row<RefMatchSpawnPos> GetSpawnPoition(int map_id, int location_id);

    // map, then location id
    static inline OrderedMap<int, OrderedMap<int, Row<RefMatchSpawnPos>>> dic_indexed_positions;
    LINKED(dic_indexed_positions)
};

}  // namespace tarnhold
