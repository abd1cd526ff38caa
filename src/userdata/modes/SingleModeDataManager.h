/*
 * Holds two sets of player rows for the practice chapters, stage clears and taken point rewards,
 * each filled under the sync path that the constructor ties to it. Stage rows are looked up here
 * by slot; their chapter and stage numbers combine into a key through RefSingleMode::MakeKey,
 * which lets other code match a row with the design table.
 */
#pragma once

#include "refdata/modes/RefSingleMode.h"
#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserSingleModeRewardStage : SlotRow {
    int chapter_id = 0;
    int stage_id = 0;
    int clear = 0;
    COLUMNS(UserSingleModeRewardStage, slot_id, chapter_id, stage_id, clear)

    int stage_key() const { return RefSingleMode::MakeKey(chapter_id, stage_id); }
    // Tests for above zero, so a row that exists with clear at 0 still counts as not cleared.
    bool IsClear() const { return clear > 0; }
    bool IsEmty() const { return false; }
};

// A chapter's reward for so many points was taken.
struct UserSingleModeRewardAccPoint : SlotRow {
    int acc_point = 0;
    int chapter_id = 0;
    COLUMNS(UserSingleModeRewardAccPoint, slot_id, acc_point, chapter_id)
};

// The practice chapters: which stages are cleared, and which rewards taken.
class SingleModeDataManager : public SyncHandler {
public:
    SingleModeDataManager() {
        hold("/user/singlemode/reward/stage", single_mode_reward_stage_map);
        hold("/user/singlemode/reward/point", single_mode_reward_acc_point_map);
    }

    // A slot without a row gives false, the same answer as an uncleared stage.
    bool IsClearStage(int slot_id) const {
        const auto stage = single_mode_reward_stage_map.get(slot_id);
        return stage && stage->IsClear();
    }

    RowMap<UserSingleModeRewardStage> single_mode_reward_stage_map;
    RowMap<UserSingleModeRewardAccPoint> single_mode_reward_acc_point_map;

    const auto& SingeModeRewardStageMap() const { return single_mode_reward_stage_map; }
    const auto& SingeModeRewardAccPointMap() const { return single_mode_reward_acc_point_map; }
};

}  // namespace tarnhold
