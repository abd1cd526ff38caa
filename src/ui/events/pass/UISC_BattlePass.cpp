/*
 * Draws the battle pass shortcut: a title, a badge for waiting rewards, and a gauge of points
 * within the present step. Refresh puts the present state on it at once, while UpdateWithEffect
 * runs the gauge there from the value shown last. That run has two independent coroutines, one
 * that moves the gauge and one that times the caller's callback, so the caller may go on before
 * the gauge has stopped. The range of the slider must be set before a value is shown, because the
 * text takes its maximum from the slider.
 */
#include "ui/events/pass/UISC_BattlePass.h"

#include "engine/picture/Canvas.h"
#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/modes/tab/UIMainBattle3.h"

namespace tarnhold {

// The active state of rt_rewardable is the stored flag itself: has_notice() reads it back, so it
// must be set here before anything asks.
void UISC_BattlePass::set_has_notice(bool notice) {
    setShown(rt_rewardable, notice);
    setShown(active_deco, notice);
    if (notice) fire(animator, "enable");
}

void UISC_BattlePass::InitUI() {
    setShown(active_deco, has_notice());
    setShown(complete_once_effect_deco, false);
    setShown(effect_guage, false);
    sld_guage->setRange(0, 1);
    showValue(0);
    txt_title->on_change_language.set({this, 0, [this] { OnChangeLanguage(); }});
}

void UISC_BattlePass::Refresh() {
    OnChangeLanguage();
    Icons::GetBattlePassTitleBack(events::hasPremium() ? 1 : 0, into(img_title_bg));
    setShown(rt_upgradable, !events::hasPremium());
    showPresentStep();
    showValue(events::gaugePoints());
    MainBattleShorCut::Refresh();
}

void UISC_BattlePass::RefreshNotice() {
    set_has_notice(userData().getBattlePassWaitingRewardCount() > 0 || events::waitingExtraRewards() > 0);
    bg_alpha_controller->alpha = has_notice() ? 1 : not_notice_alpha;
    img_bg_deck->color = has_notice() ? rewardable_deco_tint : normal_deco_tint;
    Icons::GetBattlePassLobyBase(has_notice() ? 1 : 0, into(img_bg));
    MainBattleShorCut::RefreshNotice();
}

void UISC_BattlePass::OnChangeLanguage() {
    if (userData().battle_pass_data_manager()->battle_pass) txt_title->text = events::passTitle();
}

void UISC_BattlePass::OnBtnSelect() {
    UIBattlePass2::instance()->Show();
    UIMainBattle3::instance()->PushTurnOn();  // last, as it is seen behind
}

// ---- the gauge

void UISC_BattlePass::showPresentStep() {
    // The label counts finished steps, so it is one behind until the pass is complete: step 4
    // shows 3, and step 0 is held at 0 rather than -1.
    const auto step = events::PassSteps::getCurrentRefProgressStep(events::pass());
    current_step = step->step;
    txt_pass_count->text = std::to_string(events::isPassComplete() ? current_step : std::max(0, current_step - 1));
    sld_guage->setRange(0, step->getSectionPoint());
}

void UISC_BattlePass::showValue(float value) {
    current_value = value;
    sld_guage->set(value);
    writeValue(value);
}

void UISC_BattlePass::writeValue(float value) {
    // The value is capped for the text alone: 130 points in a section of 100 read as 100/100.
    txt_guage_value->text =
        formatText("{0}/{1}", toInt32(std::min(value, sld_guage->maximum())), toInt32(sld_guage->maximum()));
}

// Moves the slider and its text but leaves current_value, so a later UpdateWithEffect still
// compares with, and starts from, the value before these points.
void UISC_BattlePass::ForcePointAdd(int points) {
    sld_guage->set(sld_guage->get() + points);
    writeValue(sld_guage->get());
}

void UISC_BattlePass::UpdateWithEffect(std::function<void()> move_next_trigger) {
    // While hidden there is nothing to animate. Refresh brings the value and step up to date, so
    // the comparison below finds no change and the callback runs at once.
    if (!node()->activeInScene()) Refresh();
    const int from = toInt32(current_value), to = events::gaugePoints();
    const int to_step = events::PassSteps::getCurrentRefProgressStep(events::pass())->step;
    if (to == from && to_step == current_step) {
        if (move_next_trigger) move_next_trigger();
        return;
    }
    stopAll(this);
    // Must come before the new callback is stored, or the waiting caller of the replaced run would
    // never be told to go on.
    EndBattleEffectMoveNextStep();  // of a run that this one replaces
    is_update_effect = true;
    endbattleeffect_move_next_callback = std::move(move_next_trigger);
    start(this, StartGaugeUp_(from, to_step, to));
}

Routine UISC_BattlePass::StartGaugeUp_(int from, int to_step, int to) {
    constexpr double usual_wait = 1.5;
    fire(animator, "progress");
    // The animator takes up the trigger within the frame, so the length of the next clip is asked
    // for after it.
    co_await EndOfFrame{};
    const double clip = animator->nextLength(0);
    start(this, CheckTimeoutAndCallback(clip > 0 ? clip : usual_wait));
    SoundControl::PlayGroupSound("snd_ui_outgame.battlepass_complete", node());
    setShown(effect_guage, true);

    float seconds = 1;
    // One second is shared between filling the old step and running into the new one, by distance.
    // At 60 of 100 with 20 as the new value, rest is 40, so the first part takes 40/60, about 0.67
    // s, and the second 0.33 s. Several steps gained at once still make one fill, as
    // showPresentStep goes straight to the present step.
    if (to_step != current_step) {
        const float rest = sld_guage->maximum() - sld_guage->get();
        const float first = rest > 0 ? seconds * rest / (rest + to) : 0;
        co_await StartGauge_(first, from, sld_guage->maximum());
        showPresentStep();
        showValue(from = 0);
        seconds -= first;
    }
    co_await StartGauge_(seconds, from, to);
    showValue(events::gaugePoints());

    setShown(effect_guage, false);
    setShown(complete_once_effect_deco, true);
    co_await Seconds{usual_wait};
    setShown(complete_once_effect_deco, false);
    is_update_effect = false;
    RefreshNotice();
}

Routine UISC_BattlePass::StartGauge_(float duration, float from, float to) {
    const double begin = engine::now();
    for (double share = 0; share < 1 && sld_guage->get() < to;) {
        co_await engine::FixedStep{};
        // A duration of 0 gives a share of 1, so the target is reached after one fixed step
        // without a division by zero.
        share = duration > 0 ? std::min(1.0, (engine::now() - begin) / duration) : 1;
        showValue(from + (to - from) * static_cast<float>(share));
    }
}

Routine UISC_BattlePass::CheckTimeoutAndCallback(double delay) {
    co_await Seconds{delay};
    EndBattleEffectMoveNextStep();
}

void UISC_BattlePass::EndBattleEffectMoveNextStep() {
    // The member is emptied before the call, so a callback that starts another run can store its
    // own, and none runs twice.
    if (const auto move_on = std::exchange(endbattleeffect_move_next_callback, {})) move_on();
}

void UISC_BattlePass::onDisabled() {
    if (std::exchange(is_update_effect, false)) {
        // Stopping the coroutines also stops the timer of the callback, which is why it is handed
        // out at the end of this method instead.
        stopAll(this);
        setShown(complete_once_effect_deco, false);
        setShown(effect_guage, false);
        const Ref<UserDataManager> data = UserDataManager::instance();  // none when the game closes
        if (data && data->battle_pass_data_manager()->battle_pass) Refresh();
    }
    EndBattleEffectMoveNextStep();
}

}  // namespace tarnhold
