/*
 * Declares a popup window that shares one set of scene parts among several kinds of offer. The
 * public Show methods each choose a panel, and the private helpers clear the former offer, make
 * the slot and fill in the common parts. Panels and decorations are picked by enum values that
 * serve directly as array indexes. The state below describes the current offer, so it is valid
 * only between opening a panel and the next reset.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

class UILoginNotice_Point;

// The popup that offers one package, or the reward for the first purchase.
class UIEventPackage : public UIWindow<UIEventPackage> {
public:
    // Each value is an index into tr_pivot_package and tr_content_root, and panel_count gives
    // their size. It must stay last, and a value put in the middle shifts the entries after it.
    enum Panel : int { beginner, league, first_payment, confirmation, membership, legend_starter, panel_count };
    // Indexes tr_package_deco, whose size is written out as 4, so a fifth value needs a larger
    // array.
    enum Decoration : int { for_common, for_sequel, for_seasonal, for_legend_steps };

    Ref<Node> tr_scbase;
    std::array<Ref<Node>, panel_count> tr_pivot_package, tr_content_root;
    std::array<Ref<Node>, 4> tr_package_deco;
    // Templates that stay hidden; openPanel makes the visible slot from one of them.
    Ref<UICashShop_SpecialPackageSlot> beginner_package_slot_source, legue_package_slot_source,
        event_package_confirm_buy_source, membership_confirm_buy_source, legend_starter_pakage_source;
    std::array<Ref<Button>, 2> btn_league;  // back, on
    Ref<Text> txt_package_title, txt_membership_title, txt_membership_daily_amount, txt_membership_total_amount;

    Ref<UIItem> payment_reward_item_source;
    Ref<Text> txt_paymentEvent_remainTime, txt_paymentEventState;
    Ref<Button> btn_paymentEvent;

    // May be unset; a seasonal package then goes without the extra item list.
    Ref<UINewCashShop_SeasonalItemGroup> _seasonal_package_saint_items;
    // One group for each step, with step 1 at index 0.
    std::vector<Ref<UINewCashShop_SeasonalItemGroup>> _list_seasonal_legend_stepup_item_group;
    Ref<Text> _package_desc;
    Ref<UIItem> _package_legend_stepup_bonus_source;
    Ref<Button> btn_Info;

    // Of the offer at login.
    Ref<ScrollSnap> scrollsnap_item;
    Ref<Node> tr_point_icon_root, tr_btns_root, tr_check_root, tr_check, tr_new_card_root;
    Ref<UILoginNotice_Point> point_item_source;

    void InitUserData() override;
    // The Show methods for the single kinds end here once their panel is filled. Called alone, it
    // shows whatever was prepared last.
    void Show() override;
    void Refresh() {}
    void onFrame() override;
    void onHidden() override;

    void ShowLegendStarterPackage(const Shared<UserShopLegendStarterPackage>& row);
    void ShowBeginnerPackage(const Shared<UserShopBeginnerPackage>& row);
    void ShowLeaguePackage(Rows<RefLeaguePackage> packages);
    void ShowPaymentReward(const Row<RefEventIAPFirstSchedule>& schedule);
    void ShowPackageConfirmBuy(const Shared<UserEventSequalPackage>& row,
                               const Row<RefEventSequalPackageProduct>& step);
    void ShowPackageConfirmBuy(const Shared<UserShopCommonPackage>& row, const Row<RefCommonPackage>& package);
    // For a price in rubies it only asks, and the callback buys. Without one the steps' own screen opens.
    void ShowPackageConfirmBuy(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                               const Row<RefSeasonalPackage>& step, std::function<void()> callback_result);
    void ShowMembershipConfirmBuy();
    // Needs the bonus pool to be empty, which opening a panel takes care of.
    void SetBonusItems(int package_id);
    // Returns none while it offers no package.
    Ref<UICashShop_SpecialPackageSlot> slot() const;

    // Prepares the offer of a league's package for the login; it stays hidden.
    void Check_N_Show(bool login, bool force);
    // Tells whether the stored moment until which the login offer is silenced has passed.
    static bool CheckShow();
    void OnBtnArrow(int page);
    void OnBtnSelectPoint(Ref<UILoginNotice_Point> point);
    void RefreshPoint();
    // Only flips the tick mark; nothing is stored at this point.
    void OnBtnNoLook() { tr_check->setActive(!tr_check->active()); }

    void OnBtnBuy();
    void OnBtnInfo();
    void OnBtnRefreshLeguePackageItem(int index);  // 0 back, 1 on
    void OnBtnGetPaymentReward();
    void OnBtnNewCard();
    void OnOpenProfile();
    void OnBtnClose();
    // Also empties the league list, so leafing does nothing until ShowLeaguePackage fills it
    // again.
    void RemoveItemList();

    FIELDS(UIEventPackage, tr_scbase, tr_pivot_package, tr_content_root, tr_package_deco, beginner_package_slot_source,
           legue_package_slot_source, event_package_confirm_buy_source, membership_confirm_buy_source,
           legend_starter_pakage_source, btn_league, txt_package_title, txt_membership_title,
           txt_membership_daily_amount, txt_membership_total_amount, payment_reward_item_source,
           txt_paymentEvent_remainTime, txt_paymentEventState, btn_paymentEvent, _seasonal_package_saint_items,
           _list_seasonal_legend_stepup_item_group, _package_desc, _package_legend_stepup_bonus_source, btn_Info,
           scrollsnap_item, tr_point_icon_root, tr_btns_root, tr_check_root, tr_check, tr_new_card_root,
           point_item_source)
    BUTTONS(UIEventPackage, OnBtnBuy, OnBtnInfo, OnBtnRefreshLeguePackageItem, OnBtnGetPaymentReward, OnBtnNoLook,
            OnBtnNewCard, OnOpenProfile, OnBtnClose)

private:
    void Init_Pivot();
    void showPanel(Panel panel);
    Ref<UICashShop_SpecialPackageSlot> openPanel(Panel panel, Ref<UICashShop_SpecialPackageSlot> source);
    // Opens the confirmation panel, then adds the decoration and the title that belong to the shop
    // id.
    Ref<UICashShop_SpecialPackageSlot> openConfirmation(Decoration decoration, int shop_id);
    void offer(Panel panel);
    void showPaymentBadge(Panel panel, const Row<RefPurchaseInfo>& product);
    void showLeagueEntry();
    void decorateLegendStep(const Row<RefShop>& item, int step, int package_id);
    Routine ShowPackageItemObtainEffect(RewardSet reward_set);

    // openPanel clears it before adding, so it holds no more than the slot of the current offer.
    PooledRows<UICashShop_SpecialPackageSlot> _list_special_package;
    PooledRows<UIItem> _list_reward_items, _package_legend_stepup_bonus_item;
    PooledRows<UILoginNotice_Point> _list_point;
    Rows<RefLeaguePackage> _list_ref_league_package;
    // Both rows are set only for seasonal packages paid in cash, and OnBtnInfo reads them.
    Shared<UserShopSeasonalPackage> _user_seasonal_package;
    Row<RefSeasonalPackage> _ref_seasonal_package;
    // The first is the place in _list_ref_league_package, the second the page of the scroll view.
    int _league_package_index = 0, _current_index = 0;
    int _package_product_type = 0;
    // Set when the reward is shown and put back to 0 once its request has been answered, even if
    // refused.
    int _payment_reward_event_id = 0;
    // In UTC, and empty when the offer has no end.
    std::optional<DateTime> _sale_end;
    bool _send_msg = false;  // the first purchase's reward was asked for
};

}  // namespace tarnhold
