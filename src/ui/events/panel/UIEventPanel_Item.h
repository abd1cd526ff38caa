#pragma once

#include <functional>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UISaleItem;
struct RefEventIAPACCSchedule;
struct RefEventIAPFirstSchedule;
struct RefEventPanel;
struct RefEventPanelAttendance;
struct RefEventPanelBurning;
struct RefEventPanelCoin;
struct RefEventPanelOnly;
struct RefEventPanelToken;
struct RefLeaguePackage;
struct UserShopBeginnerPackage;

// One banner of the list of events. Each setup says what it shows, what a tap opens, and when it has a notice.
class UIEventPanel_Item : public Component {
public:
    Ref<Image> img_event, img_overlay;
    Ref<DWebImage> img_web;
    Ref<Text> txt_title, txt_body, txt_end_time;
    Ref<Node> base_time, tr_noti;
    Ref<UISaleItem> ui_sale_item;

    void Setup(const Row<RefEventPanelAttendance>& row);
    void Setup(const Row<RefEventPanelCoin>& row);
    void Setup(const Row<RefEventPanelToken>& row);
    void Setup(const Row<RefEventPanelOnly>& row);
    void Setup(const Row<RefEventPanelBurning>& row);
    void Setup(const Row<RefEventIAPFirstSchedule>& schedule);
    void Setup(const Row<RefEventIAPACCSchedule>& schedule);
    void SetupPackageItem(const Shared<UserShopBeginnerPackage>& package);
    // Hides it when there is none on sale.
    void SetupLeaguePackageItem();
    // Grey, and without taps.
    void setFinished(bool finished);

    int event_id() const { return _event.id; }
    bool is_attendance_item() const { return _event.is_daily_board; }
    void RefreshNoti();
    bool CheckEndTime() const { return _event.end && *_event.end < DateTime::utcNow(); }
    void OnBtnClick();

    static bool isOnSale(const RefLeaguePackage& package);

    FIELDS(UIEventPanel_Item, img_event, img_overlay, img_web, txt_title, txt_body, txt_end_time, base_time, tr_noti,
           ui_sale_item)
    BUTTONS(UIEventPanel_Item, OnBtnClick)

private:
    struct Event {
        int id = 0;
        bool is_daily_board = false;
        std::optional<DateTime> end;
        std::function<void()> open;
        std::function<std::optional<bool>()> has_notice;  // none leaves the dot as it is
    };

    void Init();
    void showPanel(const RefEventPanel& row, std::string title, std::string body, std::function<void()> open_screen);
    void showTime(std::optional<std::string> line);
    void showPeriod(DateTime begin, DateTime end);

    Event _event;
};

}  // namespace tarnhold
