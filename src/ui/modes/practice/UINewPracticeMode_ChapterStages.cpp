#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"

#include <cmath>

#include "core/codec/MsgPackMessage.h"
#include "core/constants/PresentationConst.h"
#include "core/math/Random.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/widgets/GaugeFocusSpliter.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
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
    SoundControl::PlayOutgameSound(nameHash(voices[rarity >= 2 && rarity <= 5 ? rarity - 1 : 0]));
    UINewCardInfo::instance()->Show(card);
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
    _rising.stop();
    txt_title->text = StringManager::GetSingleChapterName(chapter);
    txt_sub_title->text = StringManager::GetSingleChapterSubTitle(chapter);

    clear_gauge->setRange(0, static_cast<float>(practice->GetChapterTotalPoint(chapter)));
    gauge_steps->MakeEqualitySplit(total_clear_point());
    showPoints(static_cast<float>(practice->GetChapterClearedPoint(chapter)));

    ref_reward = practice->GetChapterRewardInfo(chapter);
    RefreshChapterRewardedState();
    if (ref_reward) {
        Icons::GetPaymentIcon(ref_reward->reward_type, ref_reward->reward_ref_id, into(img_reward));
        txt_reward_amount->text = numberText(ref_reward->reward_amount);
    }
    BuildStages();
}

void UINewPracticeMode_ChapterStages::BuildStages() {
    builded_stages.clear();
    if (const auto stages = SingleModeDataManager_Client::instance()->GetChapterStages(chapter_id))
        for (const auto& stage : *stages) builded_stages.add(source_stage, root_stage())->Setup(stage);
    engine::rebuild(root_stage());
    scroll_stages->setVerticalPosition(1);
}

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
    for (const double begin = engine::now(); engine::now() - begin < gauge_rise_seconds; co_await NextFrame{})
        showPoints(
            static_cast<float>(std::lerp(current_clear_point(), target, (engine::now() - begin) / gauge_rise_seconds)));
    showPoints(static_cast<float>(target));
    setShown(gauge_effect, false);
    RefreshChapterRewardedState();
}

void UINewPracticeMode_ChapterStages::showPoints(float points) {
    clear_gauge->set(points);
    txt_count->text = SingleModeDataManager_Client::MakeCountString(current_clear_point(), total_clear_point());
}

void UINewPracticeMode_ChapterStages::RefreshChapterRewardedState() {
    if (!ref_reward) return set_reward_state(RewardState::NotExist);
    if (SingleModeDataManager_Client::instance()->IsChapterRewarded(chapter_id, ref_reward->acc_point))
        return set_reward_state(RewardState::Rewarded);
    set_reward_state(current_clear_point() < total_clear_point() ? RewardState::Unreached : RewardState::Rewardable);
}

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
    const auto reward = ref_reward;
    const int type = reward->reward_type;
    const bool is_new_card = type == Reward::card && !userData().FindCard(reward->reward_ref_id);
    const auto prepare = [type] {
        if (isMoney(type)) UIAccount::instance()->LockUpdate_SaveValue();
        if (type == Reward::unpack_card_pack || type == Reward::card_by_league || type == Reward::card_by_rarity)
            UINewOpenCardPack::instance()->PrepareOpenCardPack();
    };
    const auto show = [=, this] {
        SingleModeDataManager_Client::instance()->UpdateChapterRewardHashing();
        RefreshChapterRewardedState();
        start(engine::root(), showReward(reward, is_new_card));
    };
    HttpClient::SingleModeAccReward(reward->chapter_id, reward->acc_point,
                                    underLockAndIndicator(this, {.before_merge = prepare, .then = show}));
}

Routine UINewPracticeMode_ChapterStages::showReward(Row<RefSingleModeRewardAccPoint> reward, bool is_new_card) {
    if (is_new_card) {
        announceNewCard(*reward);
        co_await Until{[] { return !UINewCardInfo::isShown(); }};
    }
    const UIScreenLock::Hold lock;
    co_await EndOfFrame{};
    const int icons = reward->reward_type == GameConst::RewardType::card
                          ? 1
                          : std::max(Const::MoveObjAmount(reward->reward_amount), 1);
    move_count = icons;
    move_obj_tick_amount = static_cast<float>(reward->reward_amount) / static_cast<float>(icons);
    UIMoveToObj::MovetoParam flight = flightOf(reward->reward_type);
    for (int icon = 0; icon < icons; ++icon) {
        flight.gravity_x = Random::Range(-0.2f, 0.2f);
        flight.gravity_y = Random::Range(0.3f, 0.5f);
        if (const auto flyer = flight.CreateMoveFader()) {
            // The reward's own group is hidden by now.
            const Float3 from = flyer->node()->worldPosition();
            flyer->node()->setParent(node());
            flyer->node()->setWorldPosition(from);
            flyer->StartMove();
        } else {
            countIcon();
        }
        if (icon % 2 == 0) co_await Seconds{0.05};
    }
}

UIMoveToObj::MovetoParam UINewPracticeMode_ChapterStages::flightOf(int reward_type) const {
    UIMoveToObj::MovetoParam flight{.obj_base = img_reward->node(), .callback_obj = node(), .destroy_delay_time = 0.1f};
    if (isGold(reward_type)) {
        flight.dest_tr = UIAccount::instance()->icon_gold->node();
        flight.callback_name = "OnReachedGold";
    } else if (isRubies(reward_type)) {
        flight.dest_tr = UIAccount::instance()->icon_ruby->node();
        flight.callback_name = "OnReachedCash";
    } else {
        flight.dest_tr = UIMenu::instance()->btns_menu_bottom.at(0)->icon->node();
        flight.callback_obj = UIMenu::instance()->node();
        flight.callback_name = "OnMoveIconComplete";
    }
    return flight;
}

void UINewPracticeMode_ChapterStages::OnReachedGold() {
    if (countIcon()) UIAccount::instance()->LockedPreGoldAdd(toInt32(move_obj_tick_amount));
}

void UINewPracticeMode_ChapterStages::OnReachedCash() {
    if (countIcon()) UIAccount::instance()->LockedPreRubbyAdd(toInt32(move_obj_tick_amount));
}

bool UINewPracticeMode_ChapterStages::countIcon() {
    if (--move_count > 0) return true;
    UIAccount::instance()->LockUpdate(false);
    return false;
}

int UINewPracticeMode_ChapterStages::total_clear_point() const {
    return toInt32(clear_gauge->maximum());
}

int UINewPracticeMode_ChapterStages::current_clear_point() const {
    return toInt32(clear_gauge->get());
}

Ref<Node> UINewPracticeMode_ChapterStages::root_stage() const {
    return scroll_stages->content;
}

}  // namespace tarnhold
