/*
 * Shows picture notices as pages, with one dot for each page. Check_N_Show fetches the notices
 * under a screen lock, UpdateNoticeList builds the pages and opens the window, and OnBtnClose
 * takes them away one by one until the last closes it. The same position in _list_notice and
 * _list_point means the same page, so both have to be added to and removed from together.
 */
#include "ui/lobby/mail/UILoginNotice.h"

#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UIMail_Notice_Item.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold {

void UILoginNotice_Point::UpdateState(int selected_index) {
    icon_outline->color = UIData::getNoticePoint(2);
    icon_point->color = UIData::getNoticePoint(index == selected_index ? 0 : 1);
}

void UILoginNotice::InitUserData() {
    HideNLockAni();
    setShown(notice_item_source, false);
    setShown(point_item_source, false);
    setShown(tr_check, false);
    scrollsnap_item->onPageChange.add(Ref(this), 0, [this](int page) { OnBtnArrow(page); });
    _is_confirm = false;
}

DateTime UILoginNotice::next_view_date() {
    return LocalPref::getDateTime(Const::PrefID_LoginNotiLook, DateTime::localNow());
}

void UILoginNotice::set_next_view_date(DateTime local_time) {
    LocalPref::setDateTime(Const::PrefID_LoginNotiLook, local_time);
}

bool UILoginNotice::CheckShow() {
    // Read before the clock on the next line: with no saved date this is the time of the call
    // itself, and if the clock were read first, it could come out a moment later and fail the
    // test.
    const DateTime next = next_view_date();
    return next <= DateTime::localNow();
}

void UILoginNotice::Check_N_Show() {
    UIScreenLock::Show();
    NoticeManager::instance()->getNotices(whileAlive(this, [this](bool success) {
        // Unlocks before the success check, as a failed fetch would otherwise leave the screen
        // locked.
        UIScreenLock::Hide();
        if (!success) return;
        UpdateNoticeList();
        if (_list_notice.empty()) UINotice::instance()->Show();  // who asks for news isn't left without an answer
    }));
}

void UILoginNotice::UpdateNoticeList() {
    // Put off until midnight even when no picture follows: a look at 23:50 allows the next one
    // from 00:00.
    set_next_view_date(nextLocalMidnight());
    ClearPopup();
    for (const Shared<Notice>& notice : NoticeManager::instance()->notice_list()) {
        if (notice->type != GameConst::NoticeType::popup_image || !notice->payload_data()) continue;
        _list_notice.add(notice_item_source, tr_content_root)->Setup(notice);
        const Ref<UILoginNotice_Point> dot = _list_point.add(point_item_source, tr_point_icon_root);
        // The click keeps the dot and not a page number, as showFirstPage numbers the dots anew
        // when a page is closed.
        dot->node()->get<Button>()->clicks.add(Ref(this), 0, [this, dot] { OnBtnSelectPoint(dot); });
    }
    if (_list_notice.empty()) return;
    Show();
    showFirstPage();
}

void UILoginNotice::Show() {
    UIMenu_Button_Shop::instance()->ShowEffect(false);
    UIWindow::Show();
}

// Needs at least one page. UpdateNoticeList returns early on an empty list, and OnBtnClose calls
// ClearFrontItem only with two or more.
void UILoginNotice::showFirstPage() {
    for (int page = 0; page < _list_point.size(); ++page) _list_point.at(page)->Setup(page);
    engine::rebuild(tr_content_root);
    scrollsnap_item->ReconnectScroll();
    OnBtnSelectPoint(_list_point.at(0));
}

void UILoginNotice::OnBtnArrow(int page) {
    _current_index = page;
    RefreshPoint();
    setShown(btn_detail, page >= 0 && page < _list_notice.size() && _list_notice.at(page)->hasDetail());
}

void UILoginNotice::OnBtnSelectPoint(Ref<UILoginNotice_Point> dot) {
    if (!dot || dot->index < 0 || dot->index >= _list_notice.size()) return;
    scrollsnap_item->ChangePage(dot->index);
    // Called directly, so that the dots and the detail button don't depend on onPageChange; a
    // second call for the same page sets the same state.
    OnBtnArrow(dot->index);
}

void UILoginNotice::RefreshPoint() {
    for (const Ref<UILoginNotice_Point>& dot : _list_point) dot->UpdateState(_current_index);
}

void UILoginNotice::OnBtnDetail() {
    if (scrollsnap_item->page() < _list_notice.size()) _list_notice.at(scrollsnap_item->page())->OnClickDetail();
}

void UILoginNotice::OnBtnClose() {
    // With three pages, the first two presses each drop the front page and start again at the new
    // first one; the third sets _is_confirm and hides the window.
    if (_list_notice.size() > 1) return ClearFrontItem();
    UIMenu_Button_Shop::instance()->ShowEffect(true);
    _is_confirm = true;
    ClearPopup();
    Hide();
}

// Each round of the loop drops a page or hides the window, and the test of isClosing ends it once
// Hide has begun.
void UILoginNotice::leaveForEvents() {
    while (isShown() && !isClosing()) OnBtnClose();
    UIMenu::instance()->OnBtnMenu(LobbyTab::battle);
    UIEventPanel::instance()->Show();
    UIMainBattle3::instance()->PushTurnOn();  // last, as it is seen behind
}

void UILoginNotice::ClearFrontItem() {
    _list_notice.remove(_list_notice.at(0));
    _list_point.remove(_list_point.at(0));
    showFirstPage();
}

void UILoginNotice::ClearPopup() {
    _list_notice.clear();
    _list_point.clear();
}

}  // namespace tarnhold
