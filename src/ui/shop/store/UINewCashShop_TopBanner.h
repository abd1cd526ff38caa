#pragma once

#include "ui/shop/Forward.h"
#include "ui/shop/store/SeasonalOffer.h"

namespace tarnhold {

// A banner above the shop. It shows itself while its kind has something to offer.
class UINewCashShop_TopBanner : public Component {
public:
    enum BannerType : int {
        Beginner_Pacakge = 1,
        BattlePass,
        MemberShip_Ruby,
        StepUp_Package,
        ACC_Package,
        Economies_Event_Ruby,
        Legend_StepUp
    };

    int banner_type = Beginner_Pacakge;
    Ref<Text> txt_title, txt_desc;
    std::vector<Ref<Text>> txt_extra_desc;
    Ref<UIItem> item_bonus_source;

    void Setup();
    // Chooses the step on offer; false without one.
    bool UpdateLegendStepUpPackage();
    void SetBonusItems(int package_id);
    void OnBtnClick();

    FIELDS(UINewCashShop_TopBanner, banner_type, txt_title, txt_desc, txt_extra_desc, item_bonus_source)
    BUTTONS(UINewCashShop_TopBanner, OnBtnClick)

private:
    // Each tells whether the banner is to be seen.
    bool showOffer();
    bool showBeginnerPackage();
    bool showMembership();
    bool showStepUp();
    bool showPaymentEvent();
    bool showRubyEvent();
    bool showLegendStepUp();
    bool showTexts(std::string title, std::string description);
    void openLegendStepUp();

    Shared<UserShopCommonPackage> _user_common_package;
    Row<RefCommonPackage> _ref_common_package;
    Shared<UserEventSequalPackage> _user_event_sequal_package;
    Row<RefEventSequalPackageProduct> _ref_sequal_product;
    int _acc_payment_reward_event_id = -1;
    SeasonalOffer _legend_step;
    PooledRows<UIItem> item_bonus_item;
};

}  // namespace tarnhold
