#pragma once

#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "userdata/modes/SingleModeDataManager.h"

namespace tarnhold {

// A chapter with its stages, and how far the player is in it.
struct ChapterStageGroupData {
    int chapter_id = 0;
    int total_acc_point = 0;
    int cleared_acc_point = 0;
    int condition_league_id = 0;
    Rows<RefSingleMode> chapter_stages = {};
    Row<RefSingleModeRewardAccPoint> ref_chapter_clear_reward = {};  // the one for the fewest points

    void RegistChapterStage(const Row<RefSingleMode>& stage, bool cleared);
    void PostGroupBuild();
    void RefreshClearCount();
    bool is_clear_chapter() const { return total_acc_point == cleared_acc_point; }
};

// Joins the player's rows with the design tables, for the practice screens.
class SingleModeDataManager_Client : public UserDataKeeper {
public:
    static constexpr int singlemode_chapter_lock_by_content_coop = 2;  // opens with co-op, not with a league
    static constexpr std::string_view key_single_last_chapter = "single_last_chapter";
    static constexpr std::string_view key_single_last_stage = "single_last_stage";
    static constexpr std::string_view clear_count_format = "<size=18>{0}</size><color=#ffffff>/{1}</color>";

    // With its chapters, as soon as their table is loaded.
    static Ptr<SingleModeDataManager_Client> instance();
    static Ptr<SingleModeDataManager> user_single_data_manager();
    void Initialize();
    void Reset() override;

    // Before progress is shown: the answers below follow the rows only then.
    void CheckAndUpdate();
    void RefreshRedirectSlotIds();
    void UpdateChapterRewardHashing();

    bool IsClear(int stage_key) const;
    bool IsClear(int chapter, int stage) const { return IsClear(RefSingleMode::MakeKey(chapter, stage)); }
    bool IsChapterRewarded(int chapter, int acc_point) const {
        return chpater_rewards_hashed_map.contains({chapter, acc_point});
    }

    // Of an unknown chapter: none, 0, not locked.
    std::vector<int> GetChapterIds() const;
    Ptr<const ChapterStageGroupData> GetChapter(int chapter) const { return chapter_group.find(chapter); }
    Ptr<const Rows<RefSingleMode>> GetChapterStages(int chapter) const;
    Row<RefSingleModeRewardAccPoint> GetChapterRewardInfo(int chapter) const;
    int GetChapterTotalPoint(int chapter) const;
    int GetChapterClearedPoint(int chapter) const;
    int total_acc_point() const;
    int total_cleard_acc_point() const;
    bool IsLocked(int chapter) const;
    std::string GetLockConditionDesc(int chapter) const;
    static std::string MakeCountString(int cleared, int total);

    // Kept on the device; 1 at first.
    static int last_open_chapter();
    static void set_last_open_chapter(int chapter);
    static int last_open_stage();
    static void set_last_open_stage(int stage);

private:
    bool initilized = false;
    OrderedMap<int, int> redirect_stage_id_to_user_data_slot_ids;  // by stage key
    std::set<std::pair<int, int>> chpater_rewards_hashed_map;      // chapter and points
    OrderedMap<int, ChapterStageGroupData> chapter_group;
};

}  // namespace tarnhold
