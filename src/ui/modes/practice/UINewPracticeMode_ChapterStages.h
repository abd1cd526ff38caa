/*
 * Declares the panel for one chapter. Setup has to come before the other calls that read points,
 * stages or the reward, since it sets the chapter id they work with and fills the gauge.
 * ClearCheckAndUpdate is the later, lighter path: it updates marks and points without rebuilding
 * the rows.
 */
#pragma once

#include "ui/framework/Forward.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

struct RefSingleModeRewardAccPoint;
class UINewPracticeMode_AIHelper;
class UINewPracticeMode_Stage;

// One chapter: how far the player has come, the reward at its end, and its stages.
class UINewPracticeMode_ChapterStages : public Component {
public:
    // NotExist means the chapter has no reward at all, unlike Unreached, where points are still
    // lacking.
    enum class RewardState : int { Unreached, Rewardable, Rewarded, NotExist };

    Ref<Text> txt_title, txt_sub_title, txt_count, txt_reward_amount;
    Ref<Slider> clear_gauge;
    Ref<GaugeFocusSpliter> gauge_steps;
    Ref<Node> gauge_effect, reward_group, taken_mark, no_reward_mark, reward_effect;
    Ref<Image> img_reward;
    Ref<Button> btn_reward;
    Ref<ScrollView> scroll_stages;
    // Hidden pattern for the stage rows.
    Ref<UINewPracticeMode_Stage> source_stage;
    Ref<UINewPracticeMode_AIHelper> stage_tips;
    int chapter_id = 0;

    void InitSingle();
    void Setup(int chapter);
    void BuildStages();
    void FocusStage(int stage_id);
    void ClearCheckAndUpdate();
    // Lets the gauge rise when the points differ and the panel is active; otherwise only the
    // reward state is refreshed.
    void RefreshClearCountWithEffect();
    void RefreshChapterRewardedState();
    void OnBtnShowStageHelp(const UINewPracticeMode_Stage& stage);

    void OnBtnReward();

    RewardState reward_state() const { return _reward_state; }
    void set_reward_state(RewardState state);
    int total_clear_point() const;
    int current_clear_point() const;
    // Read from the effect's node, which is shown just as long as the gauge rises.
    bool in_progress_effect() const { return gauge_effect->active(); }
    Ref<Node> root_stage() const;

    FIELDS(UINewPracticeMode_ChapterStages, txt_title, txt_sub_title, txt_count, txt_reward_amount, clear_gauge,
           gauge_steps, gauge_effect, reward_group, taken_mark, no_reward_mark, reward_effect, img_reward, btn_reward,
           scroll_stages, source_stage, stage_tips)
    BUTTONS(UINewPracticeMode_ChapterStages, OnBtnReward)

private:
    void showPoints(float points);
    Routine raiseGauge(int target);

    // Null for a chapter without a reward, so test it before use.
    Row<RefSingleModeRewardAccPoint> ref_reward;
    RewardState _reward_state = RewardState::NotExist;
    PooledRows<UINewPracticeMode_Stage> builded_stages;
    // Kept so that a new chapter or a new clear can stop the rise under way.
    engine::RoutineHandle _rising;
};

}  // namespace tarnhold
