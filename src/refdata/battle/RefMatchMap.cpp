/*
 * Hands the rows of the map tables to their maps while the tables are linked, and indexes spawn
 * positions by map and location. Rows naming an unknown map are dropped, except spawn positions,
 * which are indexed without looking for the map. The spawn lookup reads that index and works only
 * after linking.
 */
#include "refdata/battle/RefMatchMap.h"

#include "core/constants/Const.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

// its spawn positions are scripted
constexpr int map_without_indexed_positions = 203;

// Gives every row of a table to its map, where there is one.
template <class T>
void attach(Rows<T> RefMatchMap::* list) {
    // The member pointer picks the list, so one loop serves several tables.
    for (const auto& [key, row] : allRows<T>())
        if (RefMatchMap* map = linking<RefMatchMap>(row->map_id)) (map->*list).push_back(row);
}

}  // namespace

void RefMatchMine::PostLink_Static() {
    attach(&RefMatchMap::mines);
}

void RefMatchBush::PostLink_Static() {
    attach(&RefMatchMap::bushes);
}

void RefMatchObstacle::PostLink_Static() {
    for (const auto& [key, row] : allRows<RefMatchObstacle>()) {
        if (row->map_id != 0) {
            if (RefMatchMap* map = linking<RefMatchMap>(row->map_id)) map->obstacles.push_back(row);
            continue;
        }
        // Map 0 stands for all maps, so the row is shared by each of them instead of being looked
        // up.
        for (const auto& [id, map] : allRows<RefMatchMap>()) linking(map).obstacles.push_back(row);
    }
}

void RefMatchCastlePos::PostLink_Static() {
    for (const auto& [key, row] : allRows<RefMatchCastlePos>()) {
        // Map 0 has no such meaning here: its castle positions are skipped like those of an
        // unknown map.
        RefMatchMap* map = row->map_id != 0 ? linking<RefMatchMap>(row->map_id) : nullptr;
        if (!map) continue;
        const bool camp = row->role_type == Const::CastlePos_RoleType_Camp;
        (camp ? map->noteam_camp : map->castle_pos_3v3).push_back(row);
    }
}

void RefMatchSpawnPos::PostLink_Static() {
    dic_indexed_positions.clear();
    for (const auto& [key, row] : allRows<RefMatchSpawnPos>()) {
        if (row->map_id == map_without_indexed_positions) continue;
        // The first row of a location wins. Rows that differ only in location_type share one
        // entry, so later ones are left out of the index.
        if (auto& first = dic_indexed_positions[row->map_id][row->location_id]; !first) first = row;
    }
}

Row<RefMatchSpawnPos> RefMatchSpawnPos::GetSpawnPoition(int map_id, int location_id) {
    const auto* positions = dic_indexed_positions.find(map_id);
    // A map without indexed positions, 203 among them, gives an empty row.
    return positions ? positions->get(location_id) : Row<RefMatchSpawnPos>();
}

}  // namespace tarnhold
