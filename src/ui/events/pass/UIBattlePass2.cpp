/*
 * Runs the battle pass window: it shows the season and the gauge of points, sends the purchase and
 * reward requests, and animates points that were gained. _last_set_point holds the total that the
 * gauge last settled on; check_N_ProductGetPoint compares it with the player's total and starts
 * fillGauge when they differ. The filling moves the gauge and the matching row of page_reward step
 * by step, then refreshGauge sets the exact end state and the new baseline. setup stops a running
 * filling and redraws everything at once.
 */
#include "ui/events/pass/UIBattlePass2.h"

#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/events/pass/UIBattlePassItemOwner.h"
#include "ui/events/pass/UIBattlePassPageReward.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/AccountLayer.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"

namespace tarnhold {

void UIBattlePass2::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(tr_premium_activate_effect, false);
    page_reward->ininSingleTon();
}

void UIBattlePass2::InitUserData() {
    _call_get_reward = _product_gauge = _first_show_product = false;
    page_reward->initUserData();
    hideIncome();
    setShown(ps_effect_complete, false);
}

void UIBattlePass2::Show() {
    background->SnapScreen();
    UIWindow::Show();
    node()->setOffsetMax({node()->offsetMax().x, -UIAccount::instance()->layout_height()});
    refreshUI();
    // Set last, so whatever refreshUI calls still reads first_show_product() as false during an
    // opening; onClosed clears it again.
    _first_show_product = true;
}

void UIBattlePass2::refreshUI() {
    setup();
    page_reward->showPage();
    // Here the button can become usable again. onFrame only switches it off, so after a new season
    // begins it stays off until refreshUI runs.
    btnt_buy_premium->interactable =
        !events::hasPremium() && userData().RemainNextSeasonTime_BattlePass() > events::last_call_for_premium;
}

void UIBattlePass2::OnBtnClose() {
    if (!UIScreenLock::isShown()) Hide();
}

void UIBattlePass2::Hide() {
    if (!isOpen()) return;
    UIWindow::Hide();
    onClosed();
}

void UIBattlePass2::HideNLockAni() {
    if (!isOpen()) return;
    UIWindow::HideNLockAni();
    onClosed();
}

void UIBattlePass2::onClosed() {
    _first_show_product = false;
    TurnOnManager::Show_UI();
    // The pass can be null when the window closes, and events::pass() dereferences it without a
    // check, so the shortcut is refreshed only if there is one.
    if (userData().battle_pass_data_manager()->battle_pass) UIMainBattle3::instance()->shortcut_battlepass->Refresh();
    events::hidePackContents();
    setShown(tr_premium_activate_effect, false);
}

void UIBattlePass2::OnBtnShowPremiumBuy() {
    UIBattlePassBuy::instance()->Show();
}

// ---- what it shows

void UIBattlePass2::setup() {
    // A filling left running would keep writing its own values over the redrawn gauge. Stopping it
    // leaves _product_gauge set, and refreshGauge then clears that flag.
    _filling.stop();
    animatpr_gauge_income->resetTrigger("income");
    refreshGauge();
    refreshState();
    setShown(ps_effect_step, false);
}

void UIBattlePass2::refreshGauge() {
    _product_gauge = false;
    _product_sub_point = 0;
    setShown(tr_reward, events::isPassComplete());
    setShown(tr_step, !events::isPassComplete());
    if (events::isPassComplete())
        sl_point->setRange(0, userData().getBattlePassExtraRewardPaymentAmount());
    else
        showStep(events::PassSteps::getCurrentRefProgressStep(events::pass())->step);
    showPoints(events::gaugePoints());
    // From here on the gauge counts as up to date: check_N_ProductGetPoint does nothing until the
    // player's total differs from this value.
    _last_set_point = events::pass().point;
}

// The label names the step before it: the last one that is complete.
void UIBattlePass2::showStep(int step) {
    // For step 8 the slider spans the points of step 8, while the label and _prev_step_id say 7.
    // The range has to be set before showPoints, which reads the maximum for its text.
    sl_point->setRange(0, RefBattlePassStep::get(step)->getSectionPoint());
    _prev_step_id = step - 1;
    txt_current_step->text = std::to_string(_prev_step_id);
}

void UIBattlePass2::showPoints(float points) {
    sl_point->set(points);
    // The text is capped at the maximum: 130 points on a slider of 100 read "100/100".
    txt_progress_point->text =
        formatText("{0}/{1}", toInt32(std::min(points, sl_point->maximum())), toInt32(sl_point->maximum()));
}

void UIBattlePass2::refreshState() {
    txt_season->text = formatText("{0} {1}", uiText("BATTLEPASS_MISSION_SORT_3"), events::pass().season_seq);
    setSprite(img_title_back, "Deco_BattlePass_05");
    txt_title->text = events::passTitle();
    setShown(tr_remain_time, true);
    // Due at once, so the next onFrame writes the remaining time instead of waiting out the
    // current second.
    _next_update_time.setIn(0);
    setShown(rt_premium_used, events::hasPremium());
    setShown(btnt_buy_premium, !events::hasPremium());
}

void UIBattlePass2::onFrame() {
    if (!_next_update_time.isDue()) return;
    _next_update_time.setIn(1);
    const TimeSpan left = userData().RemainNextSeasonTime_BattlePass();
    if (events::hasPremium() || left < events::last_call_for_premium) btnt_buy_premium->interactable = false;
    txt_remain_time->text = StringManager::MakeTimeSpanString(left);
}

// ---- requests

void UIBattlePass2::OnBtnBuyPoint(std::function<void(bool)> callback) {
    if (_product_gauge) return;
    const int price = events::pass().cost_for_skip_step;
    const auto notBought = [callback] { callback(false); };
    if (!PartialBuyItemManager_Client::CheckPurchasePossible(events::Reward::cash, price, {}, notBought)) return;

    // Undoes the raised sorting order that the account bar gets below for the time of the popup.
    // Both answers, buy and cancel, have to call it, or the bar would stay on top.
    const auto putBarBack = [this] {
        const Ref<AccountCanvasLayer> layer = node()->get<AccountCanvasLayer>();
        layer ? layer->ForceEnableProcess() : UIAccount::instance()->RestoreLayer();
    };
    const auto bought = [this, callback] {
        // The caller hears of the success before the gauge starts to fill.
        callback(true);
        check_N_ProductGetPoint();
    };
    const auto buy = [=, this] {
        putBarBack();
        HttpClient::BattlePass_GetPointInstantly(
            underLock(this, {.refused = tellFailureAnd(notBought), .then = bought}));
    };
    const auto cancel = [=] {
        putBarBack();
        notBought();
    };
    UIAccount::instance()->SetSortingOrder(engine::Layer::TopLayer, 2);
    UIPopupRoot::SpawnPopup(UIPopupRoot::ConfirmPayment, uiText("BATTLEPASS_PURCHASE_LEVEL_TITLE"),
                            uiText("BATTLEPASS_PURCHASE_LEVEL_DESC", price), buy, cancel,
                            {.ruby_count = price, .payment_icon = Icons::GetPaymentIcon(events::Reward::cash)});
}

void UIBattlePass2::callGetStepReward(int start, int end, int bit_mask, Granted result_callback) {
    // call_get_reward() stays true until the answer arrives; the reset sits in .always so that a
    // refused request clears it too.
    _call_get_reward = true;
    HttpClient::BattlePass_GetStepReward(
        start, end, bit_mask,
        underLock(this, {.always = [this] { _call_get_reward = false; }, .then = std::move(result_callback)}));
}

void UIBattlePass2::callGetExtraPointReward(Granted result_callback) {
    const auto granted = [this, result_callback](const MsgPackMessage& answer) {
        // The gauge jumps to its new state without a filling, and before the callback, so the
        // callback already finds last_set_point() up to date.
        refreshGauge();
        result_callback(answer);
    };
    HttpClient::BattlePass_GetExtraPointReward(underLock(this, {.then = granted}));
}

// ---- filling the gauge

void UIBattlePass2::check_N_ProductGetPoint() {
    _product_sub_point = 0;
    if (events::pass().point == _last_set_point) return;
    // With the window out of sight there is nothing to animate, so the gauge takes its final state
    // directly.
    if (!node()->activeInScene()) return refreshGauge();
    _filling.stop();
    // The routine is started on UIMain, not on this window, so stopping it goes through the
    // _filling handle.
    _filling = start(UIMain::instance(), fillGauge());
}

Routine UIBattlePass2::fillGauge() {
    _product_gauge = true;
    page_reward->moveMyStep();
    while (isOpen() && page_reward->lsr_reward->scrolling()) co_await NextFrame{};

    const int gained = events::pass().point - _last_set_point;
    const bool is_extra = events::isPassComplete() && _last_set_point >= userData().getBattlePassLastAccPoint();
    // Beyond the last step the start is worked back from the end: 70 extra points now and 30
    // gained start at 40. Otherwise the filling starts from what the slider shows, so 40 with 100
    // gained runs to 140, across a step border if the step has fewer points. _last_set_point keeps
    // the old total until refreshGauge.
    const float from = is_extra ? events::gaugePoints() - gained : sl_point->get();
    const float to = toInt32(from) + gained;
    _last_product_item = page_reward->getCurrentStepItem(RefBattlePassStep::getStepID(_last_set_point));
    if (_last_product_item) _last_product_item->refreshStateBuyRoot(false);

    for (double seconds = 0; seconds < 1;) {
        co_await NextFrame{};
        // Capped at 1 so that the last frame lands exactly on the target, whatever the frame time.
        seconds = std::min(1.0, seconds + engine::delta());
        showFilling(from + (to - from) * static_cast<float>(seconds), from);
    }

    // Compared before refreshGauge, whose showStep overwrites _prev_step_id.
    if (_prev_step_id != events::PassSteps::getCurrentProgressStepID(events::pass()))
        events::restartEffect(ps_effect_step);
    refreshGauge();
    finishFilledRow();
}

void UIBattlePass2::showFilling(float value, float from) {
    constexpr float scroll_speed = 1500;
    if (!events::isPassComplete() && value - _product_sub_point > sl_point->maximum()) {
        // The finished step's points are added before showStep changes the maximum. With a maximum
        // of 100, a value of 101 makes this 100, and the next step shows 1 point. Likewise
        // finishFilledRow must run before _last_product_item moves on to the new row.
        _product_sub_point += toInt32(sl_point->maximum());
        const int step = RefBattlePassStep::getStepID(_last_set_point + toInt32(value - from));
        showStep(step);
        finishFilledRow();
        page_reward->MoveScroll(step, scroll_speed);
        _last_product_item = page_reward->getCurrentStepItem(step);
        events::restartEffect(ps_effect_step);
    }
    showPoints(value - _product_sub_point);
    if (_last_product_item) _last_product_item->refreshGauge(value - _product_sub_point);
}

void UIBattlePass2::finishFilledRow() {
    if (!_last_product_item || !_last_product_item->node()->activeInScene()) return;
    _last_product_item->refreshStepInfo();
    _last_product_item->ActiveGaugeEffect();
    _last_product_item->delayRefreshAll(0.5f);
}

void UIBattlePass2::OnCompleteMoveHonoeIcon() {
    --_move_count;
    SoundControl::PlayGroupSound("snd_ui_outgame.battlepass_complete", node());
    setShown(tr_effect_gauge_income, true);
    fire(animatpr_gauge_income, "income");
    // Several icons may land one after another. The first starts the filling and those that land
    // during it leave it alone; the income effect goes one second after the last counted icon.
    if (!_product_gauge) check_N_ProductGetPoint();
    if (_move_count == 0) engine::after(this, 1, "hideIncome");
}

void UIBattlePass2::productChangeLevel() {
    fire(animator_battlepass, "levelup");
}

// The "levelup" animation that productChangeLevel fires calls this with 0, 1 and 2. Title, badge
// and rows change at 1, between the start and end phases of the page.
void UIBattlePass2::OnAnimationProcess(int index) {
    if (index == 0) page_reward->productLevelChange_Start();
    if (index == 1) {
        refreshState();
        page_reward->productLevelChange_RefreshItem();
    }
    if (index == 2) page_reward->productLevelChange_End();
}

}  // namespace tarnhold
