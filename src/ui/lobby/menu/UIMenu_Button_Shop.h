#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UserBuffInfo;
struct RefPurchaseInfo;

// The marks of the shop's tab: something is free, on offer, or new.
class UIMenu_Button_Shop : public UISingleton<UIMenu_Button_Shop> {
public:
    Ref<Node> tr_noti, tr_event_shop, tr_new_package, tr_lucky, tr_event_ribbon, tr_free_product, tr_new_package_effect;
    Ref<Text> txt_event_ribbon;
    std::array<Ref<Node>, 3> tr_package_tag;

    bool package_noti_active = true;      // the notice of a new package is wished for,
    bool noti_active_compulsion = false;  // even if it has shown today
    bool event_shop_confirm = false;
    Shared<UserBuffInfo> user_buff_info;  // of card packs

    void InitUserData() override;
    using UISingleton::Show;
    // Starts or stops the checks of every second.
    void Show(bool checks);
    void UpdateState();
    void ConfirmEventShop();

    void RefreshUserBuff();
    void CheckActiveEventRibbon(bool active);

    void RefreshFreeProductRemain();
    static bool isRemainFreeProduct();
    static bool isRemainFreeWare();
    static bool isRemainFreeItemInLegendPackage();  // or in any other whose steps are all bought
    void CheckPackageItemTag();

    void ActivePackageNoti(bool active);
    // The player has moved on: it won't show again today.
    void putPackageNoticeAway();
    void OnBtnNewPackageProduct();
    Routine Show_PackageIcon(float delay, bool active);
    void ShowEffect(bool show) { tr_new_package_effect->setActive(show); }

    void onFrame() override;

    FIELDS(UIMenu_Button_Shop, tr_noti, tr_event_shop, tr_new_package, tr_lucky, tr_event_ribbon, tr_free_product,
           tr_new_package_effect, txt_event_ribbon, tr_package_tag)
    BUTTONS(UIMenu_Button_Shop, OnBtnNewPackageProduct)

private:
    void CheckEventBuff();
    bool isPackageNoticeDue() const;
    void showPackageNotice(bool shown);

    std::vector<Row<RefPurchaseInfo>> list_tag_purchase;
    ScreenTimer next_update_time;
};

}  // namespace tarnhold
