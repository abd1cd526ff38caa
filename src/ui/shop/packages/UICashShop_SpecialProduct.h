/*
 * Declares the view that a slot adds to show a content or a product of its package. A Setup call
 * decides which rows are kept; the button and press handlers work from them, and the owning slot
 * reads them back through the getters. Tiles and random cards are pooled copies of source views
 * wired through FIELDS, so a later Setup can replace them.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// One content of a package, or the summary of a whole one.
class UICashShop_SpecialProduct : public Component {
public:
    // Positions in tr_reward_type, so the order wired into that list has to match them.
    static constexpr int parent_index_root2 = 0, parent_index_root3 = 1;

    // What the content gives this player: for a skin that they have, its price.
    struct UICashShop_Buy_Result {
        int reward_type = 0, reward_value = 0, reward_ref_id = 0;
        // With original_skin set, the three values above are the price of an owned skin and no
        // longer the row's reward.
        bool original_skin = false, new_card = false;

        void Setup(const RefShop& row) { set(row.type, row.amount, row.ref_id); }
        void Setup(const RefLeaguePackageProduct& row) { set(row.reward_type, row.reward_value, row.reward_ref_id); }
        void Setup(const RefScheduledPackageProduct& row) { set(row.reward_type, row.reward_value, row.reward_ref_id); }
        // Values should enter through here: writing the fields directly would leave both flags
        // stale, as the two checks are run by this method.
        void set(int type, int value, int ref_id);
        void CheckSkinPossesion();
        void CheckNewCard();
    };

    Ref<Text> txt_league_pack_name, txt_league_name, txt_pack_count, txt_reward, txt_card_count, txt_random_desc;
    Ref<Image> icon_reward, icon_card, icon_product, img_base, img_purchase_ing;
    Ref<Node> root_reward;
    // Sources that prepareRewardItem copies; DisableItem hides the originals, which are not shown
    // themselves.
    Ref<UICashShop_Reward> reward_type3_card, reward_type3_item, reward_type3_pack;
    // Entry 0 shows a crowded summary's second content and entry 1 its third, as the first one
    // gets a tile.
    std::vector<Ref<Image>> reward_type3_icon;
    std::vector<Ref<Node>> tr_reward_type;  // for up to two tiles; for one with small icons over it
    std::vector<Ref<Node>> tr_eff;
    Ref<Button> btn_detail;
    Ref<UICard> reward_card;
    Ref<UISaleItem> sale_badge;
    Ref<CardPack_Item> cardPackItem;

    // Set by the multi-package slot after Setup, not wired through FIELDS, and left alone by
    // clear().
    Ref<UICashshop_MultiPackageSlot> product_parent;

    // ---- one content; the first of a league's package or else of a row of the shop
    void Setup(const Row<RefLeaguePackageProduct>& league_content, const Row<RefShop>& shop_content);
    void Setup(const Row<RefScheduledPackageProduct>& content, const Row<RefScheduledPackage>& package);
    void Setup(const RowList<UserShopDailyPackagePack>& packs);
    // Neither clears the view nor fills the buy result; the Setup for a league or shop content
    // does both before calling it.
    void SetupReward(int reward_type, int amount, int reward_id, const std::string& icon, int league_id, int shop_id);
    void SetupEventData();

    // ---- summaries
    void Setup(const Shared<UserShopSeasonPackageProduct>& product);
    void Setup(const Row<RefScheduledPackage>& package);
    // Returns none for a type without a tile.
    Ref<UICashShop_Reward> prepareRewardItem(int reward_type, int parent_index);
    void Setup_OverIcon(int index, int reward_type, const std::string& icon, int reward_ref_id);
    void SetPurchase(int product_type, int product_ref_id);
    void SetBonusRate(const std::string& rate);
    void DisableItem();
    void SellConfirmlMaterialSet() { showSoldOut(true); }
    void RemoveMaterial() { showSoldOut(false); }
    // False when it is sold out.
    bool RefreshSellEndTime();

    // ---- a random pack
    void RemoveRandomReward();
    // Follows from the cards alone, so it is true from the first added card until
    // RemoveRandomReward.
    bool IsRandomPack() const { return !_list_random_reward.empty(); }
    const PooledRows<UICard>& GetRandomCardList() const { return _list_random_reward; }
    Shared<Sprite> GetSpritePickedItem(int card_ref_id) const;

    const UICashShop_Buy_Result& CashshopByResult() const { return _cashshop_buy_reward; }
    const PooledRows<UICashShop_Reward>& list_reward() const { return _list_reward; }
    const Row<RefLeaguePackageProduct>& RefLeagueProduct() const { return _ref_league_package_product; }
    const Shared<UserShopSeasonPackageProduct>& Seasonpackageproduct() const { return _season_package_product; }
    const Row<RefShop>& Ref_shop() const { return _ref_shop; }
    // Null until SetPurchase finds a store row, and null again after each clear().
    const Row<RefPurchaseInfo>& RefDataPurchaseInfo() const { return _ref_purchase; }

    void OnBtnScheduledPackDetail();
    void OnBtnDailyRandomPackDetail();
    void OnBtnDownCardPack();
    void OnBtnDownVIPPackage() {}  // its pieces have nothing to tell

    FIELDS(UICashShop_SpecialProduct, txt_league_pack_name, txt_league_name, txt_pack_count, txt_reward, txt_card_count,
           txt_random_desc, icon_reward, icon_card, icon_product, img_base, img_purchase_ing, root_reward,
           reward_type3_card, reward_type3_item, reward_type3_pack, reward_type3_icon, tr_reward_type, tr_eff,
           btn_detail, reward_card, sale_badge, cardPackItem)
    BUTTONS(UICashShop_SpecialProduct, OnBtnScheduledPackDetail, OnBtnDailyRandomPackDetail)

private:
    void clear();
    void showCounted(std::string name, int amount);
    void showCard(int card_id, int amount, const std::string& icon);
    void showPack(int pack_id, int amount, int league_id, int shop_id);
    bool showInPackView(int reward_type, int ref_id);
    void showSkin(int skin_id);
    template <class Content>
    void showSummary(const Rows<Content>& contents);
    void showSoldOut(bool sold_out);
    void onPressed();

    // clear() nulls these rows and a set-up fills those of its kind. The touch handlers tell by
    // null what is being shown, so a row member added here has to be cleared there too.
    Row<RefLeaguePackageProduct> _ref_league_package_product;
    Row<RefShop> _ref_shop;
    Row<RefScheduledPackage> _ref_scheduled_package;
    Shared<UserShopSeasonPackageProduct> _season_package_product;
    Row<RefPurchaseInfo> _ref_purchase;
    UICashShop_Buy_Result _cashshop_buy_reward;
    PooledRows<UICashShop_Reward> _list_reward;
    PooledRows<UICard> _list_random_reward;
};

}  // namespace tarnhold
