/*
 * Shows one package of the special shop, whatever its kind: league, step-up, common, seasonal,
 * beginner, daily, season or scheduled. The variants run through begin, which wipes the pooled
 * slot and binds its shop row, store product and price. They then add a title and one line for
 * each content. What a variant remembers of its own, such as its league row, must be set after
 * begin, which clears it. summarize reads the lines, so it comes after them.
 */
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"

#include "refdata/lobby/RefLeague.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/SeasonPackage.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"
#include "ui/shop/packages/UISaleItem.h"

namespace tarnhold {
namespace {

// League and scheduled packages have no row in the shop's table.
Row<RefShop> madeUpShopRow(int id) {
    // begin needs a shop row. This one carries just the id and the price type, so its empty icon
    // leaves the slot's image alone, and the callers set the bonus rate themselves afterwards.
    const auto item = std::make_shared<RefShop>();
    item->id = item->ref_id = id;
    item->price_type = Const::ShopPriceType_Cash;
    return std::shared_ptr<const RefShop>(item);
}

}  // namespace

// ---- the kinds

void UICashShop_SpecialPackageSlot::Setup(const Row<RefLeaguePackage>& package) {
    showLeaguePackage(package->league_ref_id, package, false);
    txt_name->text = uiText("SHOP_PACKAGE_PROMOTE_DESC", StringManager::GetLeagueName(package->league_ref_id));
    summarize(Summary::everything);
}

void UICashShop_SpecialPackageSlot::Setup(const Shared<UserLeaguePackage>& row) {
    Setup(shop::row<RefLeaguePackage>(row->league_ref_id));
    // Set last, because the other Setup goes through begin and would clear it. package_key depends
    // on it.
    _user_league_package = row;
}

void UICashShop_SpecialPackageSlot::Setup(const Row<RefEventSequalPackageProduct>& step) {
    showShopRow(Product::StepupPackage, RefShop::GetRefShopFromType_ID(Product::StepupPackage, step->product_ref_id));
    summarize(Summary::cards);
}

void UICashShop_SpecialPackageSlot::Setup(const Shared<UserShopCommonPackage>& row,
                                          const Row<RefCommonPackage>& package) {
    showShopRow(Product::CommonPackage, RefShop::GetRefShopFromType_ID(Product::CommonPackage, package->package_id));
    summarize(Summary::cards);
    showBuyCount(row->package_sales_count, package->sales_count);
}

void UICashShop_SpecialPackageSlot::Setup(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                                          const Row<RefSeasonalPackage>& step) {
    // The same type is used to find the shop row and to bind the store product, so the caller must
    // pass the one that the step is listed under.
    showShopRow(nProductTYPE, RefShop::GetRefShopFromType_ID(nProductTYPE, step->product_ref_id));
    summarize(Summary::cards);
    showBuyCount(row->package_sales_count, step->sales_count);
}

void UICashShop_SpecialPackageSlot::SetupMembership(const Row<RefShop>& item) {
    showShopRow(Product::Membership_Ruby, item);
}

void UICashShop_SpecialPackageSlot::Setup(const Shared<UserShopLegendStarterPackage>& row) {
    showShopRow(Product::LegendStarterPackage,
                RefShop::GetRefShopFromType_ID(Product::LegendStarterPackage, row->packageID));
    showText(txt_remain_time, timeLeft(row->remainTime()));
}

void UICashShop_SpecialPackageSlot::Setup(const Shared<UserShopBeginnerPackage>& row) {
    showShopRow(Product::BeginnerPackage,
                RefShop::GetRefShopFromType_ID(Const::ShopItemType_BeginnerPackage, row->package_id));
    summarize(Summary::everything);
    showBuyCount(0, 1);
}

void UICashShop_SpecialPackageSlot::Setup(const Shared<SeasonPackage>& package, bool) {
    // The shop row comes from the first product, so there is nothing to show without one. The
    // lines of the last package are still removed.
    if (!package || package->list_package_product.empty()) return RemoveAllProduct();
    begin(Product::SeasonPackage, package->list_package_product.front()->ref_shop());
    _season_package = package;
    showTitle(StringManager::GetSeasonPackageName(shop_data->id), uiText("SHOP_SPECIALMONTH_DESC"));
    // A copy, so sorting doesn't touch the list of the shop row. Contents with equal ids keep
    // their order.
    Rows<RefShop> contents = shop_data->sub_item_list();
    std::ranges::stable_sort(contents, {}, [](const auto& content) { return content->id; });
    addContents(sourceFor(contents.size()), contents);

    const bool is_free = shop_data->price_type == 0;
    // Replaces the store price that begin has written. Font 1 goes with free and font 2 with a
    // price, as in WareSlot.
    if (is_free) txt_price->text = uiText("SHOP_COMBO_FREE");
    shop::setFont(txt_price, is_free ? 1 : 2);
    if (btn_crown_warring) btn_crown_warring->setEnabled(false);
    setShown(tr_sta_text, true);
}

void UICashShop_SpecialPackageSlot::Setup(const Row<RefShop>& item, const Shared<UserShopDailyPackage>&) {
    showShopRow(Product::DailyPackage, item);
    // Clears the rate that begin took from the shop row.
    SetupBonusRate("");
    showBuyCount(0, 1);
    setText(txt_ui_reward_gold, "0");
    setText(txt_ui_reward_ruby, "0");
    // Packs without a card are left out. The others share a single line, made from its own
    // template.
    const auto packs =
        findRows(shop::rows().dic_user_shop_daily_package_pack, [](const auto& pack) { return pack.card_ref_id != 0; });
    if (!packs.empty() && product_randdom) _list_prduct_item.add(product_randdom, contents_root)->Setup(packs);
}

void UICashShop_SpecialPackageSlot::SetupDummy(int ref_league_id) {
    showLeaguePackage(ref_league_id, shop::row<RefLeaguePackage>(ref_league_id), true);
    showTitle(StringManager::GetPacakgeName(ref_league_id), StringManager::GetPackageDesc2(ref_league_id));
}

void UICashShop_SpecialPackageSlot::SetupDummy_ScheduledPack(const Row<RefScheduledPackage>& package) {
    begin(Product::ScheduledPackage, madeUpShopRow(package->product_ref_id));
    // Has to follow begin, which sets it to null.
    _ref_scheduled_pack = package;
    showTitle(StringManager::GetScheduledPackageName(package->product_ref_id), uiText("EVENT_LIMIT_TITLE"), true);
    SetupBonusRate(package->bonus_rate);
    const auto contents = shop::contentsOf(*package);
    // The template depends on the number of contents and not on the single one, so the lines of a
    // package look alike.
    for (const auto& content : contents)
        _list_prduct_item.add(sourceFor(contents.size()), contents_root)->Setup(content, package);
}

// Unlike the Setup for a user's beginner package, this preview picks its template by the number of
// contents and shows neither a summary nor a purchase count.
void UICashShop_SpecialPackageSlot::SetupDummy_Beginner(int package_id) {
    begin(Product::BeginnerPackage, RefShop::GetRefShopFromType_ID(Const::ShopItemType_BeginnerPackage, package_id));
    showTitle(StringManager::GetPacakgeName(package_id), StringManager::GetPackageDesc(package_id));
    const Rows<RefShop> contents = shop_data->sub_item_list();
    addContents(sourceFor(contents.size()), contents);
}

// ---- what they have in common

// The slot comes from a pool: nothing of its last package may stay.
void UICashShop_SpecialPackageSlot::begin(int type, const Row<RefShop>& item) {
    RemoveAllProduct();
    _league_package = nullptr;
    _ref_scheduled_pack = nullptr;
    _user_league_package = nullptr;
    _season_package = nullptr;
    _delivering = false;
    Setup(item, type);
    // Optional parts start hidden, and a variant shows only those it fills. The first three are
    // templates, of which the lines are copies.
    hideEach(product_source1, product_source2, product_randdom, icon_league, icon_league_sub, txt_title_desc,
             txt_remain_time, txt_ui_reward_gold, txt_ui_reward_ruby, txt_ui_reward_card_desc,
             txt_ui_reward_card_count);
    SetUIBuyCount("", false);
    if (txt_ui_buy_count) txt_ui_buy_count->color = {};
    setShown(node(), true);
    setUsable(btn_package_buy, true);
    if (btn_package_buy) btn_package_buy->interactable = true;
    if (img_icon && !item->icon.empty()) setSprite(img_icon, item->icon);

    // A first value only: variants with a rate of their own call this again after begin.
    SetupBonusRate(item->str_param2);
    // The order matters: this finds the store product that the price and the limit check below
    // then read.
    SetupPurchase(type, item->id);
    txt_price->text = shop::storePrice(_ref_purchase);
    // No league package is known yet, so this checks only whether the product is out of reach. The
    // false keeps it from telling the player.
    CheckBuyLimit(false);
}

void UICashShop_SpecialPackageSlot::showShopRow(int type, const Row<RefShop>& item) {
    begin(type, item);
    showTitle(StringManager::GetPacakgeName(item->id), StringManager::GetPackageDesc(item->id));
    addContents(product_source2, item->sub_item_list());
}

void UICashShop_SpecialPackageSlot::showLeaguePackage(int league_id, const Row<RefLeaguePackage>& package,
                                                      bool preview) {
    begin(Product::LeaguePackage, madeUpShopRow(league_id));
    _league_package = package;
    SetupBonusRate(package->discount_rate);
    // Repeated now that the league package is known, for its purchase limit. It must come after
    // the price is written, as a sold-out package replaces that text.
    CheckBuyLimit(false);
    const auto contents =
        rowsWhere<RefLeaguePackageProduct>([&](const auto& each) { return each.league_ref_id == league_id; });
    // A line is made either from a league product or from a shop row, and the other argument stays
    // empty. addContents does it the other way round.
    for (const auto& content : contents)
        _list_prduct_item.add(preview ? sourceFor(contents.size()) : product_source2, contents_root)
            ->Setup(content, Row<RefShop>());

    const auto league = shop::row<RefLeague>(league_id);
    // In the shop the league's icon takes the place of the package's image. A preview has a
    // separate image for it, which begin has hidden.
    league->GetIconSprite(into(preview ? icon_league : img_icon));
    if (!preview) return;
    setShown(icon_league, true);
    // The numeral may arrive later, so its image stays hidden until there is a sprite for it. The
    // callback holds just the image and not the slot.
    league->GetIconSpriteSubID([image = icon_league_sub](Shared<Sprite> numeral) {
        setShown(image, true);
        into(image)(numeral);
    });
}

void UICashShop_SpecialPackageSlot::showTitle(std::string name, std::string description, bool at_top) {
    using engine::Align;
    txt_name->text = std::move(name);
    // A description puts the name in the middle, even with at_top. That flag counts only where the
    // description is empty or the slot has no text for it.
    txt_name->align = txt_title_desc && !description.empty() ? Align::middleCenter
                      : at_top                               ? Align::upperCenter
                                                             : Align::lowerCenter;
    shop::showUnlessEmpty(txt_title_desc, std::move(description));
}

void UICashShop_SpecialPackageSlot::addContents(Ref<UICashShop_SpecialProduct> source, const Rows<RefShop>& contents) {
    for (const auto& content : contents)
        _list_prduct_item.add(source, contents_root)->Setup(Row<RefLeaguePackageProduct>(), content);
}

Ref<UICashShop_SpecialProduct> UICashShop_SpecialPackageSlot::sourceFor(std::size_t contents) const {
    // Up to 3 contents use the first template, and 4 or more use the second if the slot has one.
    return contents < 4 || !product_source2 ? product_source1 : product_source2;
}

// Adds up the lines already in the list: two golds of 500 and 300 are shown as 800. Card packs are
// described for either kind of summary, gold and rubies only for everything. A sum of 0 leaves its
// text hidden, as begin left it.
void UICashShop_SpecialPackageSlot::summarize(Summary summary) {
    std::int64_t gold = 0, rubies = 0;
    for (const auto& product : _list_prduct_item) {
        const auto& content = product->CashshopByResult();
        if (content.reward_type == Reward::gold) gold += content.reward_value;
        if (content.reward_type == Reward::cash) rubies += content.reward_value;
        if (content.reward_type == Reward::unpack_card_pack)
            refreshRewardCard_(content.reward_ref_id, shop::currentLeague(), content.reward_value);
    }
    if (summary != Summary::everything) return;
    if (gold > 0) showText(txt_ui_reward_gold, uiText("SHOP_PACKAGE_VALUE_GOLD_DESC", grouped(gold)));
    if (rubies > 0) showText(txt_ui_reward_ruby, uiText("SHOP_PACKAGE_VALUE_JEWEL_DESC", grouped(rubies)));
}

// Describes the cards that the packs are sure to hold in the given league. Two packs with 10 cards
// of rarity 1 and 2 of rarity 3 give a total of 24, then 4 of rarity 3 and 20 of rarity 1.
void UICashShop_SpecialPackageSlot::refreshRewardCard_(int card_pack_id, int league_id, int card_pack_count) {
    const auto result = shop::row<RefCardPackResult>(RefCardPackResult::MakeKey(card_pack_id, league_id));
    // Without a result for this pack and league both card texts stay as they were.
    if (!result) return;
    OrderedMap<int, int> by_rarity;
    result->getFixedCardCount(by_rarity);
    std::vector<std::pair<int, int>> rarest_first(2);  // two of rarity 0, for a pack with fewer
    int total = 0;
    for (const auto& [rarity, count] : by_rarity) {
        rarest_first.emplace_back(rarity, count * card_pack_count);
        total += count * card_pack_count;
    }
    // Pairs compare by rarity first, so the rarest come to the front and the two fillers of rarity
    // 0 go to the end. A pack with a single rarity thus still has a second entry to describe.
    std::ranges::sort(rarest_first, std::greater());
    const auto describe = [](std::pair<int, int> cards) {
        return StringManager::GetRarityCardCount(cards.first, cards.second);
    };
    showText(txt_ui_reward_card_count, uiText("SHOP_PACKAGE_VALUE_CARD_DESC", grouped(total)));
    showText(txt_ui_reward_card_desc,
             uiText("PACKAGE_CARD_VALUE_TITLE", describe(rarest_first[0]), describe(rarest_first[1])));
}

void UICashShop_SpecialPackageSlot::RemoveAllProduct() {
    _list_prduct_item.clear();
}

void UICashShop_SpecialPackageSlot::SetupBonusRate(const std::string& bonus_rate, int) {
    sale_item->Setup(bonus_rate);
    // The effect follows what sale_item made of the rate, so sale_item must be set up first.
    setShown(tr_eff_sale, sale_item->node()->active());
}

void UICashShop_SpecialPackageSlot::SetupPurchase(int check_product_type, int check_product_ref_id) {
    _ref_purchase = shop::storeProduct(check_product_type, check_product_ref_id);
    // The mark for a purchase under way shows while the store product isn't ready. Without a
    // product it stays as it was.
    if (_ref_purchase) setShown(img_purchase_ing, !_ref_purchase->ready_purchase);
}

void UICashShop_SpecialPackageSlot::SetUIBuyCount(const std::string& str, bool bActive) {
    setShown(tr_ui_buy_count, bActive);
    setText(txt_ui_buy_count, str);
}

void UICashShop_SpecialPackageSlot::showBuyCount(int bought, int most) {
    SetUIBuyCount(uiText("SHOP_PACKAGE_PURCHASE_MAX", bought, most), true);
}

// The result tells only whether the product is out of reach. A sold-out league package also
// returns false and shows in the disabled button and its text, so callers must not take false to
// mean that it can be bought.
bool UICashShop_SpecialPackageSlot::CheckBuyLimit(bool show_msg) {
    const bool out_of_reach = shop::isOutOfReach(_ref_purchase, show_msg);
    setGrayEach({img_buy_btn}, out_of_reach);
    if (out_of_reach || !_league_package) return out_of_reach;
    const auto row =
        rowWith(shop::rows().user_league_package, &UserLeaguePackage::league_ref_id, _league_package->league_ref_id);
    // Without a row nothing was bought yet. With a limit of 1, one purchase is enough to disable
    // the button.
    const bool sold_out = row && row->purchase_count >= _league_package->purchase_limit;
    setUsable(btn_package_buy, !sold_out);
    if (sold_out) txt_price->text = uiText("SHOP_CASHSHOP_PURCHASE_DONE");
    return false;
}

int UICashShop_SpecialPackageSlot::package_key() const {
    // 0 stands for a slot that wasn't set up from a user's league package.
    return _user_league_package ? _user_league_package->league_ref_id : 0;
}

}  // namespace tarnhold
