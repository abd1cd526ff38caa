/*
 * Fills and runs the board of four weeks of login gifts. Show stores the event's id and the
 * player's attendance, then a refresh writes the title and the offers and picks the tab of the
 * latest waiting gift, which in turn builds that week's tiles. The tiles are drawn from the user
 * data through _attend_id, so that id must be set before a refresh. A claim leads back to
 * RefreshRewards, and onFrame calls it too when the attendance revision has moved on.
 */
#include "ui/events/attendance/UIEventAttendanceReward.h"

#include "ui/events/attendance/AttendanceKit.h"
#include "ui/events/attendance/UIEventAttendanceReward_Item.h"
#include "ui/events/panel/UIEventPanel.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

void UIEventAttendanceReward::InitUserData() {
    node()->setActive(false);
    setShown(day_source, false);
    setShown(seventh_day_source, false);
}

void UIEventAttendanceReward::Show() {
    throw Error(events::board_without_event);
}

void UIEventAttendanceReward::Show(const Row<RefEventPanelAttendance>& event) {
    _attend_id = event->id;
    current_attendance = UIEventReward2::getUserAttendance(_attend_id);
    UIWindow::Show();
    background->SnapScreen();
    RefreshAttendance();
    events::letTouchesClosePackContents(true);
}

void UIEventAttendanceReward::RefreshAttendance() {
    // Sets the current week to -1, so that OnClick_Week at the end passes its check for an
    // unchanged week and builds the tiles even when the same week opens again.
    week_Tab->Reset();
    RefreshWeeklySales();
    txt_title->text = uiText("ATTENDANCE_RELAY_TITLE");
    Icons::GetIconSideMenu(3, into(icon_title));
    RefreshRemainTime();
    SetReward_Week();
    week_Tab->OnClick_Week(weekOfLatestGift());
}

int UIEventAttendanceReward::weekOfLatestGift() const {
    const auto days = UIEventReward2::getAttendanceReward(_attend_id);
    // Searches from the end, so the latest waiting day wins: index 16 gives 16 / 7 = week 2. Index
    // 28 would give 4 and is held at the last tab, 3.
    for (int index = static_cast<int>(days.size()) - 1; index >= 0; --index)
        if (days[index]->reward_status == events::DayStatus::reserve)
            return std::min(index / events::days_of_a_week, 3);
    return 0;
}

void UIEventAttendanceReward::RefreshRewards() {
    // Calls SetReward_Days directly, since OnClick_Week returns early for the week already chosen.
    SetReward_Days(week_Tab->cur_week());
    RefreshWeeklySales();
    SetReward_Week();
}

void UIEventAttendanceReward::SetReward_Days(int week) {
    constexpr int days_in_first_row = 4;
    list_btn_reward_item_day.clear();
    _shown_revision = userData().attendance_manager()->revision();
    const auto days = UIEventReward2::getAttendanceReward(_attend_id);
    for (int each = 0; each < std::ssize(week_Tab->list_tr_btn_week); ++each)
        week_Tab->SetBadge(each, std::ranges::any_of(days, [&](const auto& day) {
                               // Steps count from 1: step 7 gives 6 / 7 = 0, step 8 gives 7 / 7 =
                               // 1.
                               return day->reward_status == events::DayStatus::reserve &&
                                      (day->attend_step - 1) / events::days_of_a_week == each;
                           }));
    const int first = week * events::days_of_a_week;
    for (int place = 0; place < events::days_of_a_week && first + place < std::ssize(days); ++place) {
        const auto source = place == events::days_of_a_week - 1 ? seventh_day_source : day_source;
        // Places 0 to 3 go into the first row, 4 to 6 into the second. In week 1, place 0 is index
        // 7 and is labelled day 8.
        list_btn_reward_item_day.add(source, tr_day_rows[place / days_in_first_row])
            ->Setup(days.at(first + place), first + place + 1);
    }
}

void UIEventAttendanceReward::RefreshWeeklySales() {
    int day = 0;
    // Without a row the tiles take just the board's id and their days 7, 14 and 21; SetReward_Week
    // runs afterwards and fills in the goods.
    for (const auto& goods : list_btn_reward_item_week)
        goods->Setup(nullptr, 0, _attend_id, day += events::days_of_a_week);
}

void UIEventAttendanceReward::SetReward_Week() {
    for (const auto& [slot, goods] : userData().premidum_shop_manager()->dic_user_shop_attendance_reward) {
        if (goods->reward_type >= 1) fire(animator, "activate");
        const int week = static_cast<int>(goods->slot_id), day = (week + 1) * events::days_of_a_week;
        // Slots 0 to 2 have a tile in the list. Slot 3 goes to the last gift, with day (3 + 1) * 7
        // = 28.
        if (week >= std::ssize(list_btn_reward_item_week)) {
            btn_reward_item_week_last->Setup(goods, _attend_id, day);
            continue;
        }
        const auto design =
            firstRow<RefAttendanceFinishedReward>([&](const auto& row) { return row.type == goods->type; });
        list_btn_reward_item_week.at(week)->Setup(goods, design ? design->discount : 0, _attend_id, day);
    }
}

int UIEventAttendanceReward::getAttendanceCount() const {
    return events::countDays(_attend_id, events::DayStatus::complete);
}

void UIEventAttendanceReward::RefreshRemainTime() {
    next_update_time.setIn(1);
    txt_end_time->text = current_attendance ? UIEventReward2::nextDayText(*current_attendance) : "";
}

// A new day opens its gift on the board that is shown.
void UIEventAttendanceReward::onFrame() {
    if (!next_update_time.isDue()) return;
    RefreshRemainTime();
    if (_shown_revision != userData().attendance_manager()->revision()) RefreshRewards();
}

void UIEventAttendanceReward::OnBtnClose() {
    list_btn_reward_item_day.clear();
    events::letTouchesClosePackContents(false);
    Hide();
    events::refreshMenuNotice();
}

void UIEventAttendanceReward::OnOpenProfile() {
    OnBtnClose();
    UIEventPanel::instance()->Hide();
}

void UIEventAttendanceReward::Hide() {
    UIWindow::Hide();
    if (current_attendance) UIEventPanel::instance()->RefreshEventNotice(current_attendance->attend_id);
    UIEventPanel::instance()->RefreshEventNotice(1);
    events::hidePackContents();
}

// ---- the tabs

void UIEventAttendanceReward_Week_Tab::Reset() {
    _cur_week = -1;
    for (int week = 0; week < std::ssize(list_tr_btn_week); ++week) {
        SetTitle(week, uiText("ATTENDANCE_RELAY_TAP", week + 1));
        list_tr_btn_week[week]->Reset();
    }
}

void UIEventAttendanceReward_Week_Tab::OnClick_Week(int week) {
    // exchange hands back the old week, so a second click on the same tab ends here.
    if (std::exchange(_cur_week, week) == week) return;
    for (const auto& tab : list_tr_btn_week) tab == list_tr_btn_week.at(week) ? tab->Select() : tab->Normal();
    UIEventAttendanceReward::instance()->SetReward_Days(week);
}

void UIEventAttendanceReward_Week_Btn::Reset() {
    Normal();
    SetBadge(false);
}

void UIEventAttendanceReward_Week_Btn::SetTitle(const std::string& text) {
    txt_title_selected->text = txt_title_normal->text = text;
}

void UIEventAttendanceReward_Week_Btn::showSelected(bool selected) {
    // The chosen tab takes no clicks until another one is chosen.
    node()->get<Button>()->setEnabled(!selected);
    setShown(tr_selected, selected);
}

}  // namespace tarnhold
