/*
 * Keeps the player's honor rows current and answers questions about them. Rows come in two ways:
 * in sync trees, merged by the handlers that the constructor registers for each path, and whole,
 * merged by the Update methods. Both ways write to the same maps and raise the same revisions,
 * though name tags have none. Icon missions also pass through CheckNotiState() after a merge,
 * which marks those that are due a notice.
 */
#include "userdata/honor/HonorSystemManager.h"

#include "core/constants/LobbyConst.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

// Raises the revision by one for each row: three rows add 3, an empty list adds nothing.
// holdCounted() adds 1 for each sync message instead.
template <class T>
void mergeCounted(RowMap<T>& map, const RowList<T>& rows, int& revision) {
    for (const Shared<T>& row : rows) {
        MultiRowDataBase::UpdateDictionary(map, row);
        ++revision;
    }
}

}  // namespace

Row<RefHonorPlayerIconMission> UserHonorPlayerIconMission::ref_data() const {
    // Id 0 gives null without a lookup, and IsNotAcquired() then answers false.
    return mission_id == 0 ? nullptr : RefDataManager::GetRefData<RefHonorPlayerIconMission>(mission_id);
}

bool UserHonorPlayerIconMission::IsNotAcquired() const {
    const auto mission = ref_data();
    return !complete && mission && count >= mission->target_count;
}

Row<RefHonorStoryMission> UserHonorStoryMission::ref_data() const {
    return RefDataManager::GetRefData<RefHonorStoryMission>(RefHonorStoryMission::MakeKey(mission_no, hero_ref_id));
}

template <class T, class Merged>
void HonorSystemManager::holdCounted(const std::string& path, RowMap<T>& rows, int& revision, Merged merged) {
    // The handler keeps references to the map and the revision, so both have to live as long as
    // the registration. Here they are members of the manager itself.
    holdBy(path, rows, [&rows, &revision, merged](SyncParam& param) {
        for (const auto& row : merge(rows, param.json_value_data)) merged(*row);
        ++revision;
    });
}

HonorSystemManager::HonorSystemManager() {
    hold("/user/honor/name/tag", user_honor_name_tag_map);
    holdCounted("/user/honor/hero/edge", user_honor_hero_edge_map, revision_hero_edge);
    holdCounted("/user/honor/player/icon", user_honor_player_icon_map, revision_player_icon);
    // Here complete is read after the merge, so an unclaimed mission at its target is marked
    // whatever it was before.
    holdCounted("/user/honor/player/icon/mission", user_honor_player_icon_mission_map, revision_player_icon_mission,
                [](UserHonorPlayerIconMission& mission) { mission.CheckNotiState(mission.complete); });
    holdCounted("/user/honor/story/mission", user_honor_story_mission_map, revision_story_mission);
}

void HonorSystemManager::Reset() {
    SyncHandler::Reset();
    revision_hero_edge = revision_player_icon = revision_player_icon_mission = revision_story_mission = 0;
}

void HonorSystemManager::UpdateHeroEdge(const RowList<UserHonorHeroEdge>& rows) {
    mergeCounted(user_honor_hero_edge_map, rows, revision_hero_edge);
}

void HonorSystemManager::UpdatePlayerIcon(const RowList<UserHonorPlayerIcon>& rows) {
    mergeCounted(user_honor_player_icon_map, rows, revision_player_icon);
}

void HonorSystemManager::UpdatePlayerIconMission(const RowList<UserHonorPlayerIconMission>& rows) {
    for (const auto& row : rows) {
        const auto before = user_honor_player_icon_mission_map.get(row->mission_id);
        // Taken before the merge, which may write into this very row. A mission that was complete
        // until now gets no new notice.
        const bool was_complete = before && before->complete;
        MultiRowDataBase::UpdateDictionary(user_honor_player_icon_mission_map, row)->CheckNotiState(was_complete);
        ++revision_player_icon_mission;
    }
}

void HonorSystemManager::UpdateStoryMission(const RowList<UserHonorStoryMission>& rows) {
    mergeCounted(user_honor_story_mission_map, rows, revision_story_mission);
}

Shared<UserHonorHeroEdge> HonorSystemManager::GetHeroEdge(int hero_ref_id) const {
    // Callers say 0 for the random hero, but its row is stored under another id.
    return user_honor_hero_edge_map.get(hero_ref_id == 0 ? GameConst::HonorSystem::random_hero_edge_id : hero_ref_id);
}

int HonorSystemManager::GetHeroEdgeId(int hero_ref_id) const {
    const auto edge = GetHeroEdge(hero_ref_id);
    // The result is the level of the edge, with 0 for a hero that has no row.
    return edge ? edge->level : 0;
}

bool HonorSystemManager::CheckNameTagPossession(int name_tag_id) const {
    // None counts as owned by everybody. Other tags are searched for by value, because the map is
    // keyed by slot.
    return name_tag_id == GameConst::HonorSystem::NameTagID::None ||
           rowWith(user_honor_name_tag_map, &UserHonorNameTag::name_tag_id, name_tag_id);
}

}  // namespace tarnhold
