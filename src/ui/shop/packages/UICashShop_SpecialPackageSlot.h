/*
 * Shows one package and takes the tap that buys it. A set-up call names the row on offer, and the
 * kept package row or the inherited shop_data later decides what the store is asked for. A tap
 * runs through OnBtnBuyPackage and its checks; after the purchase ShowPackageItemObtainEffect
 * presents the rewards and EndEvent sets up the shop again. Two flags hold back taps: one shared
 * by all slots while a request runs, and one of the slot's own once its delivery has started.
 */
#pragma once

#include "ui/shop/store/UICashShop_Item.h"

namespace tarnhold {

// Offers one package, of whatever kind it was last set up for. Buying it is in UICashShop_SpecialPackageSlotBuy.cpp.
class UICashShop_SpecialPackageSlot : public UICashShop_Item {
public:
    Ref<Text> txt_title_desc, txt_remain_time;
    Ref<Text> txt_ui_reward_gold, txt_ui_reward_ruby, txt_ui_reward_card_desc, txt_ui_reward_card_count,
        txt_ui_buy_count;
    Ref<Node> tr_ui_buy_count, contents_root, tr_sta_text, tr_eff_sale;
    Ref<Image> icon_league, icon_league_sub, img_buy_btn;
    Ref<UICashShop_SpecialProduct> product_source1, product_source2, product_randdom;
    Ref<Button> btn_crown_warring, btn_package_buy;
    Ref<UISaleItem> sale_item;

    // While one slot is asking the server, none takes a tap.
    static inline bool _is_btn_buy_down = false;

    using UICashShop_Item::Setup;
    // These overloads would hide the base class's Setup by C++ name lookup; the using-declaration
    // above keeps it callable on a slot.
    void Setup(const Row<RefLeaguePackage>& package);
    void Setup(const Shared<UserLeaguePackage>& row);
    void Setup(const Row<RefEventSequalPackageProduct>& step);
    void Setup(const Shared<UserShopCommonPackage>& row, const Row<RefCommonPackage>& package);
    void Setup(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row, const Row<RefSeasonalPackage>& step);
    void SetupMembership(const Row<RefShop>& item);
    void Setup(const Shared<UserShopLegendStarterPackage>& row);
    void Setup(const Shared<UserShopBeginnerPackage>& row);
    void Setup(const Shared<SeasonPackage>& package, bool is_dummy);
    void Setup(const Row<RefShop>& item, const Shared<UserShopDailyPackage>& row);
    // Previews.
    void SetupDummy(int ref_league_id);
    void SetupDummy_ScheduledPack(const Row<RefScheduledPackage>& package);
    void SetupDummy_Beginner(int package_id);

    void RemoveAllProduct();
    void HidePlusInProduct() {}  // nothing but products stands between its products
    void SetupBonusRate(const std::string& bonus_rate, int defalut_type = 0);
    void SetupPurchase(int check_product_type, int check_product_ref_id);
    void SetUIBuyCount(const std::string& str, bool bActive);
    // True while the player may not buy it yet.
    bool CheckBuyLimit(bool show_msg);
    // Whether what was bought is being shown.
    bool is_delivering() const { return _delivering; }
    void refreshRewardCard_(int card_pack_id, int league_id, int card_pack_count);

    const Row<RefPurchaseInfo>& RefDataPurchaseInfo() const { return _ref_purchase; }
    int package_key() const;
    const Shared<SeasonPackage>& season_package() const { return _season_package; }

    void OnBtnBuyPackage();
    // The answer is dropped because only the message matters here. shop_data must be set, since
    // warnsOfCrownStep reads the package's step from it.
    void OnBtnCrownPackageWarringMsg() { warnsOfCrownStep(); }
    Routine ShowPackageItemObtainEffect(Ref<UIPopup> ui_popup, RewardSet reward_data) override;
    void EndEvent();

    FIELDS(UICashShop_SpecialPackageSlot, txt_title_desc, txt_remain_time, txt_ui_reward_gold, txt_ui_reward_ruby,
           txt_ui_reward_card_desc, txt_ui_reward_card_count, txt_ui_buy_count, tr_ui_buy_count, contents_root,
           tr_sta_text, tr_eff_sale, icon_league, icon_league_sub, img_buy_btn, product_source1, product_source2,
           product_randdom, btn_crown_warring, btn_package_buy, sale_item)
    BUTTONS(UICashShop_SpecialPackageSlot, OnBtnBuyPackage, OnBtnCrownPackageWarringMsg)
    CALLS(UICashShop_SpecialPackageSlot, EndEvent)

private:
    enum class Summary { none, cards, everything };

    void begin(int type, const Row<RefShop>& item);
    void showShopRow(int type, const Row<RefShop>& item);
    void showLeaguePackage(int league_id, const Row<RefLeaguePackage>& package, bool preview);
    void showTitle(std::string name, std::string description, bool at_top = false);
    void addContents(Ref<UICashShop_SpecialProduct> source, const Rows<RefShop>& contents);
    Ref<UICashShop_SpecialProduct> sourceFor(std::size_t contents) const;
    void summarize(Summary summary);
    void showBuyCount(int bought, int most);

    // Asks its checks to show their messages as well, so it belongs to a real tap and not to a
    // silent test.
    bool mayStartPurchase();
    bool warnsOfCrownStep() const;
    // Gives {0, 0} when no league package, scheduled package or shop row is set.
    std::pair<int, int> soldProduct() const;  // type and id in the store's table
    Routine EndEvent_();

    // When soldProduct picks what to buy, _league_package comes first, then _ref_scheduled_pack,
    // then shop_data. A set-up for another kind must leave the first two null, or a tap would buy
    // the earlier package.
    Row<RefLeaguePackage> _league_package;
    Shared<UserLeaguePackage> _user_league_package;
    Row<RefScheduledPackage> _ref_scheduled_pack;
    Shared<SeasonPackage> _season_package;
    Row<RefPurchaseInfo> _ref_purchase;
    // Delivery reads the reward and the starting icon from each of these views, so they have to
    // stay filled until the rewards have been noted.
    PooledRows<UICashShop_SpecialProduct> _list_prduct_item;
    bool _delivering = false;
};

}  // namespace tarnhold
