/*
 * Declares the shop window with its tabs, templates, banners and the record of purchases being
 * received. Three pieces of state steer the display: the selected page, the banner index and the
 * rolling timer, shared by the methods that open pages, draw dots and follow a drag. Boxes and
 * dots are kept in pooled lists that are cleared and filled anew on a rebuild. The purchase map
 * stands apart from these and is keyed by the store's product id.
 */
#pragma once

#include "engine/widgets/Image.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/shop/Forward.h"
#include "userdata/Forward.h"

namespace tarnhold {

class UINewCashShop_LegendStarterPacakgeBox;
class UINewCashShop_MembershipBox;
class UINewCashShop_PacakgeBox;
class UINewCashShop_SeasonGiftBox;
class UINewCashShop_TopBanner;
struct ExchangeResult;

// The shop's tab: rolling banners above five pages.
class UINewCashShop : public UIWindow<UINewCashShop> {
public:
    // Counted from 1, one more than the place in tab_menus; OnBtnSubMenu takes these numbers.
    static constexpr int page_package = 1, page_membership = 2, page_card_pack = 3, page_economies = 4,
                         page_special = 5;
    static constexpr double top_banner_rolling_time = 3;

    struct TabButton {
        int index_zero = 0;  // of its pair of sprites
        Ref<Node> tr_sub_page, tr_open_effect;
        Ref<Image> img_sub_btn;
        Ref<Text> menu_title;
        FIELDS(TabButton, index_zero, tr_sub_page, tr_open_effect, img_sub_btn, menu_title)

        bool is_open() const { return tr_sub_page->active(); }
        // const because only the nodes it points to change, which lets openPage walk the tabs by
        // const reference.
        void set_is_open(bool open) const;
    };

    // An entry may be empty or inactive; dots are made only for active ones.
    std::vector<Ref<UINewCashShop_TopBanner>> top_banners;
    Ref<Node> tr_dot_parent;
    Ref<Image> img_page_dot_source;
    Ref<ScrollSnap> scrollsnap_item;
    std::array<TabButton, 5> tab_menus;

    Ref<Node> tr_package_contents_root;
    Ref<UINewCashShop_PacakgeBox> item_package_source, item_package_leage, item_package_normal;
    Ref<UINewCashShop_LegendStarterPacakgeBox> item_package_legendStarter;
    Ref<UINewCashShop_PacakgeBox> item_package_seasonal_krakan, item_package_seasonal_legend,
        item_package_seasonal_saint, item_package_seasonal_legend_stepup;
    Ref<UINewCashShop_SeasonGiftBox> item_season_gift;
    Ref<UICashShop_Hero_Item> item_hero_slot;
    Ref<Text> txt_no_package;
    std::vector<Ref<UINewCashShop_MembershipBox>> items_membership_box;
    Ref<UICashShop_CardPack_Banner> cardpack_banner;
    Ref<UICashShop_DailyCorner> daily_shop_corner;

    Ref<Image> move_template_wrapper;
    Ref<Node> trTouchBlock, tr_noti_daily_free_product_remain, tr_noti_free_chest, tr_icon_notice;
    std::vector<Ref<Node>> tr_noti_vip_gift;
    // For the flying icons of all its slots: what one doesn't set stays from the one before.
    UIMoveToObj::MovetoParam move_param;

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void ComeBackTurnOn() override;
    // Also sets up the daily corner and the card pack banner and restarts the rolling, before it
    // goes on to RefreshState.
    void Setup();
    // Builds the banners and the open page anew: what was just bought is offered on neither.
    void RefreshState();
    // The offers have changed behind it: it waits until nothing is being bought.
    void OnOffersChanged();
    void onRefDataReloaded() override;
    // Each mark is set from its own flag, so a caller has to pass the current state of all three:
    // a false turns its mark off.
    void RefreshFreeProductRemain(bool ware, bool chest, bool vip_gift) {
        tr_noti_daily_free_product_remain->setActive(ware);
        tr_noti_free_chest->setActive(chest);
        for (const auto& mark : tr_noti_vip_gift) mark->setActive(vip_gift);
    }
    void RefreshFreeItemRemain();
    void onFrame() override;

    void OnBtnSubMenu(int page_number);
    void OnBtnVip();
    void ShowGoldPart();
    void ShowRubyPart();
    void OnAcquiredHeroCard(int ref_hero_id);
    // The slot that sells these rubies, or none.
    Ref<UICashShop_Item> Find_N_ShowProduct(const std::string& product_id);
    // Follows _cur_selected_page, so a caller that wants another page opens that one first, as
    // ShowGoldPart does.
    Ref<Node> current_sub_page() const {
        return tab_menus.at(static_cast<std::size_t>(_cur_selected_page - 1)).tr_sub_page;
    }
    Ref<UICashShop_DailyCorner> DailyShop() const { return daily_shop_corner; }

    // ---- the page of packages
    void RemoveAllPackageItems();
    void SetupStepUpPackage();
    void Check_N_Show_LeaguePackage();
    void SetupNormalPackage();
    void SetupLegendStarterPackage();
    void SetupSeasonalPackage();
    void SetupSeasonGifts();
    void SortPackageBox();

    // ---- the banners
    void SetupBannerInfo();
    void RefreshDotState();
    void RemoveAllDots() { _list_page_dots.clear(); }
    void RollingTopBanner();
    // Called on setup, after a roll and at the end of a drag, so the interval starts again from
    // the latest of these.
    void RefershNextRollingTime() { _next_rolling_time.setIn(top_banner_rolling_time); }
    void OnBtnPageChange(int index);
    void OnBeginDrag() { _dragging = true; }
    void OnEndDrag();

    // ---- purchases that end elsewhere than in their slot (UINewCashShopPurchases.cpp)
    Routine PostProcess(Shared<SyncData> sync_data, Shared<ExchangeResult> reward_result,
                        Ref<UICashShop_Item> slot_item);
    void PostProcess_(const Shared<SyncData>& sync_data, const Shared<ExchangeResult>& reward_result,
                      Ref<UICashShop_Item> slot_item);
    void StartClientPurchaseRecvSeq(const std::string& product_id, int slot_id);
    // emplace leaves an entry that is already there, so a second call for the same product keeps
    // the first slot_id.
    void AddPurchaseRecvData_InLoginTime(const std::string& product_id, int slot_id) {
        _dic_purchase_recv_slot_id.emplace(product_id, slot_id);
    }
    void UpdateClientPurchaseRecvSeq(const std::string& product_id, int seq);
    void ReleaseClientPurchaseTransaction(const std::string& product_id, bool complete);
    bool IsPurchaseRecvProcessing(const std::string& product_id) const {
        return _dic_purchase_recv_slot_id.contains(product_id);
    }
    int GetPurchaseServerSlotID(const std::string& product_id) const;  // -1 without one
    void SetDontTouch();

    FIELDS(UINewCashShop, top_banners, tr_dot_parent, img_page_dot_source, scrollsnap_item, tab_menus,
           tr_package_contents_root, item_package_source, item_package_leage, item_package_normal,
           item_package_legendStarter, item_package_seasonal_krakan, item_package_seasonal_legend,
           item_package_seasonal_saint, item_package_seasonal_legend_stepup, item_season_gift, item_hero_slot,
           txt_no_package, items_membership_box, cardpack_banner, daily_shop_corner, move_template_wrapper,
           trTouchBlock, tr_noti_daily_free_product_remain, tr_noti_free_chest, tr_icon_notice, tr_noti_vip_gift)
    BUTTONS(UINewCashShop, OnBtnSubMenu, OnBtnVip)

private:
    Routine showNewOffers();
    void openPage(int page_number);
    void showTopOfPage();
    void buildPackagePage();
    // Adds a row under tr_package_contents_root; the caller has to fill it with the Setup of its
    // kind.
    Ref<UINewCashShop_PacakgeBox> addBox(Ref<UINewCashShop_PacakgeBox> source);
    Ref<UINewCashShop_PacakgeBox> seasonalTemplate(int shop_type) const;

    // openPage stores only numbers from 1 to 5, as it looks up the tab first; current_sub_page
    // relies on that.
    int _cur_selected_page = page_package;
    int _cur_top_banner_index = 0;
    ScreenTimer _next_rolling_time;
    bool _dragging = false;
    // Holds no league box, so SortPackageBox adds that one by hand and the notice of an empty page
    // asks for it separately.
    PooledRows<UINewCashShop_PacakgeBox> _list_package_box;
    // Once RefreshDotState has run, its size is the number of active banners, which
    // RollingTopBanner uses to wrap around.
    PooledRows<Image> _list_page_dots;
    // An entry here is what makes IsPurchaseRecvProcessing answer yes.
    std::map<std::string, int> _dic_purchase_recv_slot_id;  // the server's slot of a product of the store
};

}  // namespace tarnhold
