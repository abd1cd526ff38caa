/*
 * Stores the running seasons by type and the profiles of past seasons by user and slot id. A
 * synced profile row is merged first, and then the record that SeasonProfileManager has read from
 * it is dropped, so the next request reads the new snapshot.
 */
#include "userdata/progress/SeasonInfoManager.h"

#include "userdata/UserDataManager.h"
#include "userdata/progress/SeasonProfileManager.h"

namespace tarnhold {

SeasonInfoManager::SeasonInfoManager() {
    AddHandler("/user/season/profile", [this](SyncParam& param) { UpdateUserSeasonProfile(param.json_value_data); });
}

void SeasonInfoManager::Reset() {
    SyncHandler::Reset();
    season_info_map.clear();
    dic_user_season_profile.clear();
}

void SeasonInfoManager::Update(const RowList<SeasonInfoForClient>& infos) {
    for (const auto& info : infos) Update(info);
}

void SeasonInfoManager::Update(const Shared<SeasonInfoForClient>& info) {
    if (const auto stored = get(info->season_seq.type))
        stored->Update(*info);
    else
        season_info_map.add(info->season_seq.type, info);
}

void SeasonInfoManager::UpdateUserSeasonProfile(const JsonTable& table) {
    for (const auto& row : ClientSyncData::GetUpdateData<UserSeasonProfile>(table)) {
        mergeRow(dic_user_season_profile[row->user_id][row->slot_id], row);
        userData().season_profile_manager()->dropSeasonData(row->user_id, row->slot_id);
    }
}

}  // namespace tarnhold
