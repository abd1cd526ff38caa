/*
 * Fills and refreshes the panel of one chapter: its point gauge, its end reward and its stage
 * rows. The gauge is also the store for the points: total and current are read back from it, so
 * the range and value must be set before the reward state is worked out. After new clears the
 * gauge rises over time, and the reward is judged only once it has arrived. Taking the reward
 * sends a request, and its answer updates the state and then presents what was won.
 */
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"

#include <cmath>

#include "core/codec/MsgPackMessage.h"
#include "core/constants/PresentationConst.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/framework/widgets/GaugeFocusSpliter.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/practice/UINewPracticeMode_Stage.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/modes/SingleModeDataManager_Client.h"

namespace tarnhold {

namespace {

constexpr double gauge_rise_seconds = 1.5;

void announceNewCard(const RefSingleModeRewardAccPoint& reward) {
    constexpr std::array voices{"system_host_common", "system_host_uncommon", "system_host_rare",
                                "system_host_legendary", "system_host_hero"};
    const auto card = makeShared<CardItem>(reward.reward_ref_id, 1, reward.reward_amount);
    card->card_state = GameConst::RefActor::State::newalival;
    const int rarity = card->ref_data()->rarity;
    // Rarity 2 to 5 picks voices 1 to 4 and all else the first: rarity 3 gives index 2, the rare
    // voice, while 1 or 9 gives index 0, the common one.
    SoundControl::PlayOutgameSound(nameHash(voices[rarity >= 2 && rarity <= 5 ? rarity - 1 : 0]));
    UINewCardInfo::instance()->Show(card);
}

// Waits for the new card window to close, so the two displays do not overlap. The arguments are
// taken by value because the routine outlives the call that starts it.
Routine presentReward(UIRewardRoot::MoveInfo reward, UIRewardRoot::RewardSet reward_set) {
    if (UINewCardInfo::isShown()) co_await Until{[] { return !UINewCardInfo::isShown(); }};
    co_await UIRewardRoot::present({reward}, reward_set);
}

}  // namespace

void UINewPracticeMode_ChapterStages::InitSingle() {
    setShown(source_stage, false);
    stage_tips->Hide();
}

void UINewPracticeMode_ChapterStages::Setup(int chapter) {
    const auto practice = SingleModeDataManager_Client::instance();
    chapter_id = chapter;
    setShown(gauge_effect, false);
    // A rise still running for the former chapter would go on writing its points into this one's
    // gauge.
    _rising.stop();
    txt_title->text = StringManager::GetSingleChapterName(chapter);
    txt_sub_title->text = StringManager::GetSingleChapterSubTitle(chapter);

    // The range comes first: the split below and the count text both read the total from the
    // gauge's maximum.
    clear_gauge->setRange(0, static_cast<float>(practice->GetChapterTotalPoint(chapter)));
    gauge_steps->MakeEqualitySplit(total_clear_point());
    showPoints(static_cast<float>(practice->GetChapterClearedPoint(chapter)));

    // Null when the chapter has no reward, which the refresh turns into NotExist. The refresh also
    // needs the points set above.
    ref_reward = practice->GetChapterRewardInfo(chapter);
    RefreshChapterRewardedState();
    if (ref_reward) {
        Icons::GetPaymentIcon(ref_reward->reward_type, ref_reward->reward_ref_id, into(img_reward));
        txt_reward_amount->text = grouped(ref_reward->reward_amount);
    }
    BuildStages();
}

void UINewPracticeMode_ChapterStages::BuildStages() {
    builded_stages.clear();
    // A chapter without stages leaves the list empty.
    if (const auto stages = SingleModeDataManager_Client::instance()->GetChapterStages(chapter_id))
        for (const auto& stage : *stages) builded_stages.add(source_stage, root_stage())->Setup(stage);
    // The layout is settled now, not a frame later, since FocusStage may measure the rows straight
    // after this.
    engine::rebuild(root_stage());
    scroll_stages->setVerticalPosition(1);
}

// Scrolls so that the stage's upper edge meets the top of the view. Position 1 is the top and 0
// the bottom: with 1000 of content in a view of 400, 600 lie beyond it, and a stage 150 from the
// top gives 1 - 150 / 600 = 0.75. Stages 600 or more down give 0. An unknown id counts as 0 from
// the top, and a list that fits its view gives 0.
void UINewPracticeMode_ChapterStages::FocusStage(int stage_id) {
    const float beyond = root_stage()->size().y - scroll_stages->viewport->size().y;
    float from_top = 0;
    for (const auto& stage : builded_stages)
        if (stage->stage_id() == stage_id)
            from_top = root_stage()->rect().high.y - stage->node()->position().y - stage->node()->rect().high.y;
    scroll_stages->setVerticalPosition(beyond <= from_top || beyond <= 0 ? 0 : 1 - from_top / beyond);
}

void UINewPracticeMode_ChapterStages::ClearCheckAndUpdate() {
    for (const auto& stage : builded_stages) stage->ClearCheckAndUpdate();
    RefreshClearCountWithEffect();
}

// Any running rise is stopped first, and a new one starts from the value then shown. While the
// panel is inactive the gauge keeps its old points, so a later call can still show the rise.
void UINewPracticeMode_ChapterStages::RefreshClearCountWithEffect() {
    const int cleared = SingleModeDataManager_Client::instance()->GetChapterClearedPoint(chapter_id);
    _rising.stop();
    setShown(gauge_effect, false);
    if (clear_gauge->get() != static_cast<float>(cleared) && active())
        _rising = start(this, raiseGauge(cleared));
    else
        RefreshChapterRewardedState();
}

Routine UINewPracticeMode_ChapterStages::raiseGauge(int target) {
    setShown(gauge_effect, true);
    // Elapsed time drives the rise, not the number of frames. The loop ends before the full share
    // is reached, so the exact target is set after it.
    for (const double begin = engine::now(); engine::now() - begin < gauge_rise_seconds; co_await NextFrame{})
        showPoints(
            static_cast<float>(std::lerp(current_clear_point(), target, (engine::now() - begin) / gauge_rise_seconds)));
    showPoints(static_cast<float>(target));
    setShown(gauge_effect, false);
    // Left to the end, so the reward is not offered while the gauge is still climbing.
    RefreshChapterRewardedState();
}

// The count is taken from the gauge after it is set, so text and bar agree during a rise as well.
void UINewPracticeMode_ChapterStages::showPoints(float points) {
    clear_gauge->set(points);
    txt_count->text = SingleModeDataManager_Client::MakeCountString(current_clear_point(), total_clear_point());
}

// A taken reward is tested before the points, or a full gauge would offer it again. With a total
// of 30, 29 points give Unreached and 30 give Rewardable.
void UINewPracticeMode_ChapterStages::RefreshChapterRewardedState() {
    if (!ref_reward) return set_reward_state(RewardState::NotExist);
    if (SingleModeDataManager_Client::instance()->IsChapterRewarded(chapter_id, ref_reward->acc_point))
        return set_reward_state(RewardState::Rewarded);
    set_reward_state(current_clear_point() < total_clear_point() ? RewardState::Unreached : RewardState::Rewardable);
}

// Sets each dependent part for every state, so no trace of the former state remains. An unreached
// reward stays visible but grey, and the button works only for Rewardable.
void UINewPracticeMode_ChapterStages::set_reward_state(RewardState state) {
    using enum RewardState;
    _reward_state = state;
    setShown(no_reward_mark, state == NotExist);
    setShown(reward_group, state == Unreached || state == Rewardable);
    setShown(taken_mark, state == Rewarded);
    setShown(reward_effect, state == Rewardable);
    btn_reward->setEnabled(state == Rewardable);
    setGrayEach({btn_reward->node()->get<Image>()}, state != Rewardable);
    setGray(reward_group, state == Unreached);
}

void UINewPracticeMode_ChapterStages::OnBtnShowStageHelp(const UINewPracticeMode_Stage& stage) {
    stage_tips->ShowUp(stage.chapter_id(), stage.stage_id());
}

void UINewPracticeMode_ChapterStages::OnBtnReward() {
    if (_reward_state != RewardState::Rewardable) return;
    namespace Reward = GameConst::RewardType;
    // Held in a local because the answer comes later, when Setup may have put another chapter's
    // reward into the member.
    const auto reward = ref_reward;
    // Asked before the request, as the card may already be among the player's cards once the
    // answer is in.
    const bool is_new_card = reward->reward_type == Reward::card && !userData().FindCard(reward->reward_ref_id);
    const UIRewardRoot::MoveInfo flight(reward->reward_type, reward->reward_ref_id, reward->reward_amount,
                                        img_reward->node());
    const auto show = [=, this](const MsgPackMessage& answer) {
        // The manager is updated first because the refresh asks it whether the reward was taken.
        SingleModeDataManager_Client::instance()->UpdateChapterRewardHashing();
        RefreshChapterRewardedState();
        // The card window opens before the routine starts, so that the routine finds it shown and
        // waits. The routine runs under the engine's root and not under this panel.
        if (is_new_card) announceNewCard(*reward);
        start(engine::root(), presentReward(flight, rewardsOf(answer)));
    };
    HttpClient::SingleModeAccReward(reward->chapter_id, reward->acc_point, underLockAndIndicator(this, {.then = show}));
}

// Meaningful only after Setup has given the gauge its range.
int UINewPracticeMode_ChapterStages::total_clear_point() const {
    return toInt32(clear_gauge->maximum());
}

// The points on display, which trail the manager's number while the gauge rises or waits for a
// refresh.
int UINewPracticeMode_ChapterStages::current_clear_point() const {
    return toInt32(clear_gauge->get());
}

Ref<Node> UINewPracticeMode_ChapterStages::root_stage() const {
    return scroll_stages->content;
}

}  // namespace tarnhold
