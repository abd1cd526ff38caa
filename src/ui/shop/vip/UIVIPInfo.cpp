/*
 * Shows the player's VIP level, points and daily point reward above the benefit view.
 * OnChangeRevision redraws it from the VIP manager, on opening and whenever onFrame sees a new
 * revision. Collecting the daily points sends icons flying to the gauge, and lock_refresh keeps
 * onFrame from redrawing until they have been launched. The benefit view keeps a revision of its
 * own.
 */
#include "ui/shop/vip/UIVIPInfo.h"

#include "refdata/shop/RefVIP.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/vip/UIVIPPointShop.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {

float UIVIPInfo::progress() {
    const auto& vip = userData().vip_manager()->vip();
    // 150 of 600 points give 0.25. Points beyond the goal are capped at 1, and without a next goal
    // the gauge is full, which also avoids a division by zero.
    return vip->next_vip_point > 0
               ? std::min(1.f, static_cast<float>(vip->vip_point) / static_cast<float>(vip->next_vip_point))
               : 1;
}

std::string UIVIPInfo::pointsText(const UserVIP& vip, std::string_view between) {
    std::string points = grouped(vip.vip_point);
    // 120 of 300 reads as both numbers with the given text between them; from 300 on, only the
    // player's points are shown.
    return vip.vip_point >= vip.next_vip_point ? points : points.append(between) + grouped(vip.next_vip_point);
}

void UIVIPInfo::InitSingleton() {
    UIWindow::InitSingleton();
    hideEach(root_info, move_template);
}

void UIVIPInfo::Show() {
    // The screen is captured before the window opens, so the window is not in its own background.
    background->SnapScreen();
    setShown(root_info, false);
    UIWindow::Show();
    OnChangeRevision();
    benefit_view->Setup(userData().vip_manager()->vip_level());
}

void UIVIPInfo::UpdatedDailyRewardable() {
    // The benefit view is refreshed even while the window is closed, but not before the window is
    // initialized.
    if (!is_initilized()) return;
    if (isOpen()) OnChangeRevision();
    benefit_view->RefreshDailyRewardable();
}

void UIVIPInfo::onFrame() {
    if (!lock_refresh && apply_revision != userData().vip_manager()->revision()) OnChangeRevision();
    // Replaces the dash that showDailyPoint writes for a reward already taken with a running
    // countdown.
    if (_daily_point_reward_state == RewardState::Rewarded)
        value_daily_point_get->text = StringManager::MakeTimeSpanString_SimpleHHMMSS(
            userData().vip_manager()->vip_daily_point()->remain_next_rewardable());
}

void UIVIPInfo::OnChangeRevision() {
    const auto manager = userData().vip_manager();
    apply_revision = manager->revision();
    txt_vip_level->text = numberText(manager->vip_level());
    vip_exp_value->text = pointsText(*manager->vip());
    vip_exp_gauge->fill_amount = progress();

    const int step = manager->vip_daily_point()->attend_step;
    // Past the last row tomorrow repeats today's points: with 7 rows, step 7 shows its own number
    // twice. A missing row for today counts as 0 points.
    const auto today = shop::row<RefVIPAttendance>(step), tomorrow = shop::row<RefVIPAttendance>(step + 1);
    _points_today = today ? today->vip_point : 0;
    txt_current_step->text = grouped(step);
    txt_current_step_point->text = grouped(_points_today);
    txt_next_step_point->text = grouped(tomorrow ? tomorrow->vip_point : _points_today);
    showDailyPoint();
}

void UIVIPInfo::showDailyPoint() {
    const auto manager = userData().vip_manager();
    txt_daily_point->text = uiText("VIP_POPUP_POINT", grouped(_points_today));
    txt_continuous_login_count->text = uiText("VIP_POPUP_LOGIN", grouped(manager->vip_daily_point()->attend_step));
    // Level 0 has no daily points, so the opened flag matters only from level 1 on.
    _daily_point_reward_state = manager->vip_level() == 0            ? RewardState::Closed
                                : manager->vip_daily_point()->opened ? RewardState::Rewarded
                                                                     : RewardState::Activate;
    const bool waits = _daily_point_reward_state == RewardState::Activate;
    value_daily_point_get->text = waits && _points_today >= 1 ? grouped(_points_today) : "-";
    setUsable(btn_daily_point_reward, waits);
}

void UIVIPInfo::OnBtnDailyPointGet() {
    HttpClient::VIP_Daily_Point(underLockAndIndicator(this, {.then = [this] {
                                                          showDailyPoint();
                                                          // _points_today still holds the amount from the last
                                                          // OnChangeRevision, and the number of icons follows
                                                          // from it.
                                                          start(UIMain::instance(),
                                                                flyPoints(Const::MoveObjAmount(_points_today)));
                                                      }}));
}

Routine UIVIPInfo::flyPoints(int count) {
    // Lives in the routine's frame, so the screen stays locked until the routine ends.
    const UIScreenLock::Hold lock;
    lock_refresh = true;
    move_template->sprite = icon_daily_point_get->sprite;
    move_template->node()->setWorldPosition(icon_daily_point_get->node()->worldPosition());
    // Filled anew on each flight, since move_param is a member that UIVIPBenefits also reads for
    // its own icons.
    move_param.obj_base = move_template->node();
    move_param.dest_tr = gauge_icon->node();
    move_param.block_scaleing = true;
    co_await launchIcons(count, [this] {
        const auto icon = shop::makeIcon(move_param, 0.8f);
        if (!icon) return;
        SoundControl::PlayGroupSound("snd_ui_outgame.reward_gold_01", icon->node());
        icon->StartMove();
    });
    // From the next frame on, onFrame catches up with a revision that changed during the launch.
    lock_refresh = false;
}

void UIVIPInfo::OnBtnOpenVipPointShop() {
    UIVIPPointShop::instance()->Show();
}

}  // namespace tarnhold
