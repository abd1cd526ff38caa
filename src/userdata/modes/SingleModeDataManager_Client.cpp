/*
 * Groups the stage table by chapter and joins it with the player's rows, so that points, clears,
 * rewards and locks can be asked for by chapter. The first instance() call that finds the table
 * loaded builds the groups; CheckAndUpdate later recounts them without rebuilding. A clear check
 * goes from stage key to slot through a redirect map, then to the row in SingleModeDataManager, so
 * that map has to be refreshed before points are counted. The last opened chapter and stage live
 * apart from this, in the device's store.
 */
#include "userdata/modes/SingleModeDataManager_Client.h"

#include <algorithm>

#include "engine/storage/Store.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {
namespace {

constexpr int coop_content = 1;  // among the contents that the tutorial unlocks

}  // namespace

// Adds to running totals, so a stage registered twice would count twice; Initialize empties the
// groups first for this reason. The league condition is overwritten by each stage, which leaves
// the chapter with that of the stage registered last.
void ChapterStageGroupData::RegistChapterStage(const Row<RefSingleMode>& stage, bool cleared) {
    chapter_stages.push_back(stage);
    condition_league_id = stage->league_id;
    total_acc_point += stage->clear_point;
    if (cleared) cleared_acc_point += stage->clear_point;
}

void ChapterStageGroupData::PostGroupBuild() {
    std::ranges::stable_sort(chapter_stages, {}, &RefSingleMode::stage_id);
}

void ChapterStageGroupData::RefreshClearCount() {
    // Starts again from zero because the sum is rebuilt from all stages. With stages worth 10, 10
    // and 20 and the first two cleared, it ends at 20 while total_acc_point stays 40.
    cleared_acc_point = 0;
    for (const auto& stage : chapter_stages)
        if (SingleModeDataManager_Client::instance()->IsClear(stage->GetKey())) cleared_acc_point += stage->clear_point;
}

Ptr<SingleModeDataManager_Client> SingleModeDataManager_Client::instance() {
    const auto client = userData().keeper<SingleModeDataManager_Client>();
    // Building is retried on each call until it succeeds, since Initialize leaves the flag false
    // while the stage table is not there.
    if (!client->initilized) client->Initialize();
    return client;
}

Ptr<SingleModeDataManager> SingleModeDataManager_Client::user_single_data_manager() {
    return userData().single_mode_data_manager();
}

void SingleModeDataManager_Client::Initialize() {
    // Has to come before the groups are built: IsClear below reads the redirect map, and with an
    // old or empty one the cleared points would be wrong.
    RefreshRedirectSlotIds();
    if (!allRows<RefSingleMode>()) return;

    chapter_group.clear();
    for (const auto& [key, stage] : allRows<RefSingleMode>()) {
        ChapterStageGroupData& group = chapter_group[stage->chapter_id];
        group.chapter_id = stage->chapter_id;
        group.RegistChapterStage(stage, IsClear(key));
    }
    for (auto& [chapter, group] : chapter_group) group.PostGroupBuild();
    // Keeps the reward with the fewest points for each chapter. Rewards for 30, 10 and 20 points
    // leave the one for 10; of two with equal points the first stays. A reward whose chapter has
    // no stages is passed over.
    for (const auto& [key, reward] : allRows<RefSingleModeRewardAccPoint>()) {
        auto* group = chapter_group.find(reward->chapter_id);
        if (group &&
            (!group->ref_chapter_clear_reward || reward->acc_point < group->ref_chapter_clear_reward->acc_point))
            group->ref_chapter_clear_reward = reward;
    }
    initilized = true;
}

void SingleModeDataManager_Client::Reset() {
    // Takes the flag and lowers it in one step, so a second Reset does nothing. Before a completed
    // Initialize, the stored last chapter and stage are left alone too.
    if (!std::exchange(initilized, false)) return;
    chapter_group.clear();
    redirect_stage_id_to_user_data_slot_ids.clear();
    chpater_rewards_hashed_map.clear();
    engine::store().remove(key_single_last_chapter);
    engine::store().remove(key_single_last_stage);
}

// The slots come first, because each group's recount asks IsClear, which depends on them. Totals
// and chapter rewards stay as Initialize set them.
void SingleModeDataManager_Client::CheckAndUpdate() {
    RefreshRedirectSlotIds();
    for (auto& [chapter, group] : chapter_group) group.RefreshClearCount();
}

void SingleModeDataManager_Client::RefreshRedirectSlotIds() {
    auto& slots = redirect_stage_id_to_user_data_slot_ids = {};
    // If two rows share a stage key, the first one met supplies the slot and later ones are
    // ignored.
    for (const auto& [slot_id, stage] : user_single_data_manager()->single_mode_reward_stage_map)
        if (!slots.contains(stage->stage_key())) slots.add(stage->stage_key(), slot_id);
    UpdateChapterRewardHashing();
}

void SingleModeDataManager_Client::UpdateChapterRewardHashing() {
    // Emptied first, so that pairs from rows that are gone do not linger. A reward counts as taken
    // only for the exact pair of chapter and points.
    chpater_rewards_hashed_map.clear();
    for (const auto& [slot_id, taken] : user_single_data_manager()->single_mode_reward_acc_point_map)
        chpater_rewards_hashed_map.emplace(taken->chapter_id, taken->acc_point);
}

// A stage the player has no row for is missing from the map and counts as not cleared.
bool SingleModeDataManager_Client::IsClear(int stage_key) const {
    const int* slot_id = redirect_stage_id_to_user_data_slot_ids.find(stage_key);
    return slot_id && user_single_data_manager()->IsClearStage(*slot_id);
}

std::vector<int> SingleModeDataManager_Client::GetChapterIds() const {
    std::vector<int> ids;
    for (const auto& [chapter, group] : chapter_group) ids.push_back(chapter);
    return ids;
}

// The result points into chapter_group, which Reset and Initialize empty, so don't keep it across
// either of them.
Ptr<const Rows<RefSingleMode>> SingleModeDataManager_Client::GetChapterStages(int chapter) const {
    return GetChapter(chapter) ? &GetChapter(chapter)->chapter_stages : nullptr;
}

Row<RefSingleModeRewardAccPoint> SingleModeDataManager_Client::GetChapterRewardInfo(int chapter) const {
    return GetChapter(chapter) ? GetChapter(chapter)->ref_chapter_clear_reward : nullptr;
}

int SingleModeDataManager_Client::GetChapterTotalPoint(int chapter) const {
    return GetChapter(chapter) ? GetChapter(chapter)->total_acc_point : 0;
}

int SingleModeDataManager_Client::GetChapterClearedPoint(int chapter) const {
    return GetChapter(chapter) ? GetChapter(chapter)->cleared_acc_point : 0;
}

int SingleModeDataManager_Client::total_acc_point() const {
    int sum = 0;
    for (const auto& [chapter, group] : chapter_group) sum += group.total_acc_point;
    return sum;
}

int SingleModeDataManager_Client::total_cleard_acc_point() const {
    int sum = 0;
    for (const auto& [chapter, group] : chapter_group) sum += group.cleared_acc_point;
    return sum;
}

// The best league that the player has ever reached counts.
bool SingleModeDataManager_Client::IsLocked(int chapter) const {
    if (chapter == singlemode_chapter_lock_by_content_coop) return !userDataHost().IsUnlockContent(coop_content);
    return GetChapter(chapter) && RefLeague::GetLeague(userData().league()->total_season_max_point)->id <
                                      GetChapter(chapter)->condition_league_id;
}

// Doesn't check whether the chapter is locked; an open one gets its condition text as well. An
// unknown chapter gives an empty string.
std::string SingleModeDataManager_Client::GetLockConditionDesc(int chapter) const {
    if (chapter == singlemode_chapter_lock_by_content_coop) return userDataHost().UnlockConditionString(coop_content);
    if (!GetChapter(chapter)) return {};
    return StringManager::FormatUIString("UNLOCK_CONTENTS_NEED_LEAGUE",
                                         StringManager::GetLeagueName(GetChapter(chapter)->condition_league_id));
}

// The result carries size and colour tags, so it needs a text view that reads them; 3 and 10 then
// show as 3/10.
std::string SingleModeDataManager_Client::MakeCountString(int cleared, int total) {
    return formatText(clear_count_format, cleared, total);
}

int SingleModeDataManager_Client::last_open_chapter() {
    return engine::store().getInt(key_single_last_chapter, 1);
}

void SingleModeDataManager_Client::set_last_open_chapter(int chapter) {
    engine::store().setInt(key_single_last_chapter, chapter);
}

int SingleModeDataManager_Client::last_open_stage() {
    return engine::store().getInt(key_single_last_stage, 1);
}

void SingleModeDataManager_Client::set_last_open_stage(int stage) {
    engine::store().setInt(key_single_last_stage, stage);
}

}  // namespace tarnhold
