/*
 * Keeps the player's trophy ranks by trophy type and reference id. Rows reach the same map through
 * the sync path or through the Update overloads for one row and for a list.
 */
#pragma once

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserTrophyRank : MultiRowDataBase {
    int trophy_type = 0;
    int ref_id = 0;
    int rank = 0;
    COLUMNS(UserTrophyRank, trophy_type, ref_id, rank)

    int getKey() const { return ref_id + trophy_type * 10000; }
    // Type 2 with ref_id 35 gives 20035. A ref_id of 10000 or more would run into the next type's
    // keys.
    int GetSlotId() const override { return getKey(); }
};

class TrophyDataManager : public SyncHandler {
public:
    TrophyDataManager() { hold("/user/trophy/rank", trophy_rank_map); }

    using SyncHandler::Update;
    // Declaring Update here would hide the base's overloads, hence the using line above.
    void Update(const Shared<UserTrophyRank>& row) { MultiRowDataBase::UpdateDictionary(trophy_rank_map, row); }
    void Update(const RowList<UserTrophyRank>& rows) {
        for (const auto& row : rows) Update(row);
    }

    const RowMap<UserTrophyRank>& TrophyRankMap() const { return trophy_rank_map; }

    RowMap<UserTrophyRank> trophy_rank_map;
};

}  // namespace tarnhold
