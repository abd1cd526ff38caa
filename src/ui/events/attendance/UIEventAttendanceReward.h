/*
 * Declares the board of login gifts with its week tabs. A click on a tab goes to the tab strip,
 * which switches the buttons between normal and selected and asks the board to redraw the days.
 * The board draws the days of one week at a time, while the weekly offers and the last gift do not
 * depend on the chosen tab.
 */
#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIEventAttendanceReward_Item_Day;
class UIEventAttendanceReward_Item_Week;
class UIEventAttendanceReward_Item_Week_Last;
struct RefEventPanelAttendance;
struct UserAttendance;

// One tab button. Normal and Select leave the badge alone, while Reset clears both the selection
// and the badge.
class UIEventAttendanceReward_Week_Btn : public Component {
public:
    Ref<Node> tr_selected, tr_badge;
    Ref<Text> txt_title_selected, txt_title_normal;

    void Reset();
    void Normal() { showSelected(false); }
    void Select() { showSelected(true); }
    void SetBadge(bool shown) { tr_badge->setActive(shown); }
    void SetTitle(const std::string& text);

    FIELDS(UIEventAttendanceReward_Week_Btn, tr_selected, tr_badge, txt_title_selected, txt_title_normal)

private:
    void showSelected(bool selected);
};

// The tabs of the four weeks, which count from 0.
class UIEventAttendanceReward_Week_Tab : public Component {
public:
    std::array<Ref<UIEventAttendanceReward_Week_Btn>, 4> list_tr_btn_week;

    // Is -1 after Reset until OnClick_Week picks a tab. RefreshRewards needs a picked one, as it
    // passes this on to SetReward_Days.
    int cur_week() const { return _cur_week; }
    void Reset();
    void SetTitle(int week, const std::string& text) { list_tr_btn_week.at(week)->SetTitle(text); }
    void SetBadge(int week, bool shown) { list_tr_btn_week.at(week)->SetBadge(shown); }
    void OnClick_Week(int week);

    FIELDS(UIEventAttendanceReward_Week_Tab, list_tr_btn_week)
    BUTTONS(UIEventAttendanceReward_Week_Tab, OnClick_Week)

private:
    int _cur_week = -1;
};

// The board of four weeks: a gift a day, an offer after each of three weeks, and a last gift after taking all.
class UIEventAttendanceReward : public UIWindow<UIEventAttendanceReward> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_title, txt_end_time;
    Ref<Image> icon_title;
    Ref<UIEventAttendanceReward_Week_Tab> week_Tab;
    std::array<Ref<Node>, 2> tr_day_rows;
    // Hidden patterns for the pooled tiles; the second serves the last day of a week.
    Ref<UIEventAttendanceReward_Item_Day> day_source, seventh_day_source;
    // The index is the slot_id of the goods; a higher slot_id belongs to the last gift.
    std::array<Ref<UIEventAttendanceReward_Item_Week>, 3> list_btn_reward_item_week;
    Ref<UIEventAttendanceReward_Item_Week_Last> btn_reward_item_week_last;
    Ref<Animator> animator;

    void InitUserData() override;
    void Show() override;  // an error: it needs its event
    void Show(const Row<RefEventPanelAttendance>& event);
    void SetReward_Days(int week);
    void RefreshRewards();
    int getAttendanceCount() const;  // of the days that have been claimed
    void Hide() override;
    void OnBtnClose();
    void OnOpenProfile();

    void onFrame() override;

    FIELDS(UIEventAttendanceReward, background, txt_title, txt_end_time, icon_title, week_Tab, tr_day_rows, day_source,
           seventh_day_source, list_btn_reward_item_week, btn_reward_item_week_last, animator)
    BUTTONS(UIEventAttendanceReward, OnBtnClose)
    CALLS(UIEventAttendanceReward, OnOpenProfile)

private:
    void RefreshAttendance();
    void RefreshRemainTime();
    void RefreshWeeklySales();
    void SetReward_Week();
    int weekOfLatestGift() const;

    int _attend_id = 0;
    // May be null: the remaining time is then blank, and Hide skips this event's notice.
    Shared<UserAttendance> current_attendance;
    PooledRows<UIEventAttendanceReward_Item_Day> list_btn_reward_item_day;
    ScreenTimer next_update_time;
    // The attendance revision that the day tiles were last drawn from.
    int _shown_revision = 0;
};

}  // namespace tarnhold
