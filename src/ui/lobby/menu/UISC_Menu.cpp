/*
 * Runs the battle tab's fold-out menu and its entries. Each entry works out its own notice, and
 * the menu then lights its own mark if one of them is lit, so entries have to be refreshed before
 * the menu. OnBtnSelect is a toggle for both the button and a touch beside the menu, while
 * CloseMenuItems folds it at once, without animation. Each frame two revision counters are
 * compared with the last ones seen, and a change refreshes the entry it concerns.
 */
#include "ui/lobby/menu/UISC_Menu.h"

#include "engine/input/Input.h"
#include "engine/picture/Screen.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/panel/UIAccPaymentReward.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/league/ranking/UICardStatistics.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/rewards/AttendanceManager.h"

namespace tarnhold {

// ---- an entry

void UISC_MenuItem::set_has_notice(bool notice) {
    setShown(rt_noti, notice);
}

void UISC_MenuItem::set_enable_select(bool enabled) {
    node()->get<Button>()->setEnabled(enabled);
}

// Types other than Mail and Event keep the mark they have, which InitUI starts as off.
void UISC_MenuItem::RefreshNotice() {
    if (menuType == SCMenuType::Mail) set_has_notice(!UserMailManager::instance()->mail_list().empty());
    if (menuType == SCMenuType::Event)
        set_has_notice(UIEventReward2::instance()->getAttendanceNoticeState() || UIEventPanel::hasFirstPaymentGift() ||
                       UIAccPaymentReward::hasGift());
    MainBattleShorCut::RefreshNotice();
}

void UISC_MenuItem::OnBtnSelect() {
    using enum SCMenuType;
    // The page makes way last, as it is seen behind them.
    switch (menuType) {
        case Event:
            UIEventPanel::instance()->Show();
            return ower_page()->PushTurnOn();
        case Mail:
            UINewMail::instance()->Show();
            return ower_page()->PushTurnOn();
        case Rank:
            UIRanking2::instance()->Show(0, 0);
            return ower_page()->PushTurnOn();
        case Option:
            UIOption2::instance()->Show();
            return ower_page()->PushTurnOn();
        case Notice:
            ower_page()->shortcut_menu->CloseMenuItems();  // it would lie on them
            UILoginNotice::SetPrefNow();
            return UILoginNotice::instance()->Check_N_Show();
        case Statistics:
            return UICardStatistics::instance()->ShowCardStatistics();
        // Unknown and Community end here: a tap on them does nothing.
        default:
            return;
    }
}

// ---- the menu

void UISC_Menu::refreshOnBattleTab(SCMenuType type) {
    if (const auto menu = ower_page()->shortcut_menu) menu->RefreshNotice(type);
}

// Folding it here makes root_menus agree with _is_open from the start, whatever state the template
// was in.
void UISC_Menu::InitUI() {
    for (const Ref<UISC_MenuItem>& entry : menus) entry->InitUI();
    CloseMenuItems();
}

// Also for the next player, whose notices are others.
void UISC_Menu::Refresh() {
    for (const Ref<UISC_MenuItem>& entry : menus) entry->RefreshNotice();
    RefreshNotice();
}

// Reads the marks as they stand and asks no entry to work its own out again.
void UISC_Menu::RefreshNotice() {
    set_has_notice(std::ranges::any_of(menus, [](Ref<UISC_MenuItem> entry) { return entry->has_notice(); }));
    MainBattleShorCut::RefreshNotice();
}

// A new day brings new gifts, and mail.
void UISC_Menu::onFrame() {
    const auto follow = [this](int& seen, int revision, SCMenuType type) {
        // The exchange stores the new revision as it compares, so one change refreshes once: with
        // 3 seen and 4 now, this frame refreshes and the next does not.
        if (std::exchange(seen, revision) != revision) RefreshNotice(type);
    };
    follow(_attendance_revision, userData().attendance_manager()->revision(), SCMenuType::Event);
    follow(_mail_revision, UserMailManager::instance()->revision(), SCMenuType::Mail);
}

// If no entry has that type, the menu's own mark is still worked out again.
void UISC_Menu::RefreshNotice(SCMenuType type) {
    const auto entry = std::ranges::find(menus, type, [](Ref<UISC_MenuItem> each) { return each->menuType; });
    if (entry != menus.end()) (*entry)->RefreshNotice();
    RefreshNotice();
}

void UISC_Menu::OnBtnSelect() {
    if (engine::pointer().second) return;
    _is_open = !_is_open;
    if (_is_open) UITouchManager::AddObject(UITouchManager::down, node());
    if (!anim_controller) return setShown(root_menus, _is_open);
    // A wait left from an earlier opening must end here, or it would enable the entries while the
    // menu closes.
    stopAll(this);
    enableEntries(false);
    // The nodes stay shown so that the closing can be seen. CloseMenuItems is what hides them.
    if (!_is_open) return fire(anim_controller, "close");
    setShown(root_menus, true);
    anim_controller->rebind();
    start(this, WaitAndEanble(anim_controller->nextLength()));
}

// Entries take no taps until the opening animation has run its length.
Routine UISC_Menu::WaitAndEanble(float delay) {
    co_await Seconds{delay};
    enableEntries(true);
}

void UISC_Menu::enableEntries(bool enabled) {
    for (const Ref<UISC_MenuItem>& entry : menus) entry->set_enable_select(enabled);
}

void UISC_Menu::OnTouchEvent(int type) {
    const Float2 touched = UITouchManager::cur_sc_pos();
    // The menu's own button counts as inside. Otherwise the touch would close the menu and the tap
    // that follows would open it again.
    if (!_is_open || engine::contains(node(), touched) || engine::contains(root_menus, touched)) return;
    UITouchManager::RemoveObject(UITouchManager::down, node());
    OnBtnSelect();
}

void UISC_Menu::CloseMenuItems() {
    setShown(root_menus, false);
    _is_open = false;
}

}  // namespace tarnhold
