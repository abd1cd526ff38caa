#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIEventPanel_Item;

// The list of the running events. It also remembers which packages the player has been shown.
class UIEventPanel : public UIWindow<UIEventPanel> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UIEventPanel_Item> item_source, item_source_login, item_source_token, item_login_monthly_reward;
    Ref<UIEventPanel_Item> item_beginner_package, item_league_package, item_first_payment_reward,
        item_acc_payment_reward;
    Ref<Node> contents_root, empty_event;

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void onFrame() override;
    void OnBtnClose() { Hide(); }
    void Setup();
    void RemoveAllItems();
    void RefreshEventsNotice();
    void RefreshEventNotice(int event_id);

    static bool IsActiveAttendance(int attendence_id);

    // Each sets up its own entry, and answers whether that is shown.
    bool CheckFirstPaymentReward();
    static bool hasFirstPaymentGift();
    bool CheckAccPaymentReward();
    bool CheckBeginnerPackage();
    bool CheckLeaguePackage();

    // ---- the notices of new packages; a league's package goes by the id of its league
    void RefreshPackageNotice();
    // Also stores what was seen.
    void RefreshPackageNotice(int product_type);
    void setPrefPackage() const;
    bool isShowPackageNoti(int package_id) const;
    void addShowPackageID(int package_id);
    bool getPackageNoticeState() const;

    FIELDS(UIEventPanel, background, item_source, item_source_login, item_source_token, item_login_monthly_reward,
           item_beginner_package, item_league_package, item_first_payment_reward, item_acc_payment_reward,
           contents_root, empty_event)
    BUTTONS(UIEventPanel, OnBtnClose)

private:
    int endedItems() const;

    PooledRows<UIEventPanel_Item> list_items;
    int _ended = 0;  // those that were over when they were listed
    std::vector<int> list_show_package_noti_id;
};

}  // namespace tarnhold
