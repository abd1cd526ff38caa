/*
 * Fills a shop box for one package and keeps its countdown and buttons in step with the player's
 * data. Each Setup first calls Init to forget the kind shown before, then stores its rows. Except
 * for league packages, showPackage then fills the common parts or hides the box, and the rest of
 * Setup adds what is special to the kind. The stored user row later decides what Check_N_Refresh
 * draws and what OnBtnBuy opens. While a countdown runs, onFrame calls Check_N_Refresh about once
 * a second.
 */
#include "ui/shop/store/UINewCashShop_PacakgeBox.h"

#include "ui/events/Countdown.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIPackageList.h"
#include "ui/shop/packages/UISaleItem.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/store/SeasonalOffer.h"
#include "ui/shop/store/UINewCashShop_SeasonalItemGroup.h"

namespace tarnhold {

void UINewCashShop_PacakgeBox::Setup(const Row<RefEventSequalPackageProduct>& product,
                                     const Shared<UserEventSequalPackage>& row) {
    Init();
    _ref_sequal_product = product;
    _user_sequal_package = row;
    // On failure the box is hidden and Init has already stopped the timer, so nothing brings it
    // back until the next Setup.
    if (!showPackage(Product::StepupPackage, product->product_ref_id)) return;
    // Sequences count from 1 and the lists from 0, so step 3 uses index 2. The colour tables are
    // indexed directly and need an entry for the step.
    const int step_index = product->product_sequence - 1;
    txt_title->lower = UIData::clr_shop_package_stepup_title[step_index];
    img_base->color = UIData::clr_shop_package_stepup[step_index];
    showOnly(_list_tf_stepup_effect, step_index);
    SetBonusItems(product);
    Check_N_Refresh();
}

void UINewCashShop_PacakgeBox::Setup(const Shared<UserShopCommonPackage>& row, const Row<RefCommonPackage>& package) {
    Init();
    _user_shop_common_package = row;
    _ref_common_package = package;
    if (!showPackage(Product::CommonPackage, package->package_id)) return;
    img_base->color = {};
    txt_buy_count->text = uiText("SHOP_SPECIALMONTH_LIMIT2", package->sales_count, row->package_sales_count);
    Check_N_Refresh();
}

void UINewCashShop_PacakgeBox::Setup(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                                     const Row<RefSeasonalPackage>& step) {
    Init();
    _productTYPE = nProductTYPE;
    _user_shop_seasonal_package = row;
    _ref_seasonal_package = step;
    if (!showPackage(nProductTYPE, step->product_ref_id)) return;
    const int step_index = step->product_sequence - 1;
    // The tint takes the sequence itself, while the lists below take the index.
    shop::tintByStep(img_background, step->product_sequence);
    showOnly(_list_seasonal_item_group, step_index);
    // The group reads _shop_data, which showPackage has just loaded for this step.
    if (const auto group = shop::entry(_list_seasonal_item_group, step_index)) group->Setup(_shop_data);
    showOnly(_list_tf_stepup_effect, step_index);
    SetBonusItems(row->package_id);
    // The time is drawn here because a type without a bonus never reaches Check_N_Refresh below.
    // Its countdown is then drawn once and the timer stays stopped.
    showTimeLeft(row->refresh_remain_time());
    txt_buy_count->text = uiText("SHOP_SPECIALMONTH_LIMIT2", step->sales_count, row->package_sales_count);
    if (SeasonalOffer::hasBonus(nProductTYPE)) Check_N_Refresh();
}

void UINewCashShop_PacakgeBox::Setup(Rows<RefLeaguePackage> packages) {
    // Nothing is drawn for league packages. The list only waits for OnBtnLeaguePack.
    Init();
    _list_ref_league_package = std::move(packages);
}

void UINewCashShop_PacakgeBox::Init() {
    // Refresh and purchase pick the kind by the first of these rows that is set, so a leftover in
    // a reused box would win over the new one. The matching reference rows can stay, as they are
    // read only along with their user row or type.
    _user_sequal_package = nullptr;
    _user_shop_common_package = nullptr;
    _user_shop_seasonal_package = nullptr;
    _next_refresh_time.stop();
    _productTYPE = -1;
    hideEach(tr_icon_notice, item_bonus_source);
    // No step has index -1, so this leaves no effect shown.
    showOnly(_list_tf_stepup_effect, -1);
}

bool UINewCashShop_PacakgeBox::showPackage(int shop_type, int shop_id) {
    _shop_data = RefShop::GetRefShopFromType_ID(shop_type, shop_id);
    // This also brings back a box that an earlier countdown has hidden.
    setShown(node(), _shop_data != nullptr);
    if (!_shop_data) return false;
    txt_title->text = StringManager::GetPacakgeName(shop_id);
    shop::showUnlessEmpty(txt_desc, StringManager::GetPackageDesc(shop_id));
    SetupBonusRate(_shop_data->str_param2);
    // The purchase row must be looked up before the price, which is read from it on the next line.
    SetupPurchase(shop_type, shop_id);
    txt_price->text = shop::priceOf(*_shop_data, _ref_purchase);
    setShown(img_price_ruby, _shop_data->price_type != Const::ShopPriceType_Cash);

    const Rows<RefShop> contents = _shop_data->sub_item_list();
    // The loop runs over the tiles rather than the contents, so spare tiles are hidden: with 4
    // tiles and 2 contents the last two go. Contents beyond the last tile are not shown.
    for (int index = 0; index < std::ssize(txt_product_amount); ++index) {
        const auto content = shop::entry(contents, index);
        const auto amount = shop::entry(txt_product_amount, index);
        setShown(amount->node()->parent(), content != nullptr);
        if (!content) continue;
        amount->text = shop::amountOf(content->type, content->amount);
        shop::showPaymentIcon(shop::entry(img_product, index), content->type, content->ref_id);
    }
    return true;
}

void UINewCashShop_PacakgeBox::SetupPurchase(int check_product_type, int check_product_ref_id) {
    // This drops an order given earlier, so set_sort_order has to be called after Setup to have an
    // effect.
    _sort_order = -1;
    _ref_purchase = shop::storeProduct(check_product_type, check_product_ref_id);
}

void UINewCashShop_PacakgeBox::SetupBonusRate(const std::string& bonus_rate, int) {
    if (sale_item) sale_item->Setup(bonus_rate);
}

void UINewCashShop_PacakgeBox::SetBonusItems(const Row<RefEventSequalPackageProduct>& product) {
    // The rows are cleared first, or a reused box would add the new bonuses to the old ones.
    RemoveAllBonusItems();
    if (const auto schedule = shop::row<RefEventSequalPackageSchedule>(product->package_id))
        for (const auto& bonus : schedule->list_ref_sequal_bonus)
            shop::addReward(_list_bonus_items, item_bonus_source, bonus->reward_type, bonus->reward_ref_id,
                            bonus->reward_amount);
}

void UINewCashShop_PacakgeBox::SetBonusItems(int package_id) {
    shop::showSeasonalBonus(_list_bonus_items, item_bonus_source, package_id);
}

void UINewCashShop_PacakgeBox::RemoveAllBonusItems() {
    _list_bonus_items.clear();
}

void UINewCashShop_PacakgeBox::onFrame() {
    // The call is virtual, so a derived box gets its own refresh from this same timer.
    if (_next_refresh_time.isDue()) Check_N_Refresh();
}

void UINewCashShop_PacakgeBox::Check_N_Refresh() {
    // The timer is stopped first and set again only while there is something to count down. A
    // branch that returns early therefore ends the ticking.
    _next_refresh_time.stop();
    if (const auto& row = _user_sequal_package) {
        // An expired step-up package, or one whose bonus was taken, keeps what was last drawn,
        // whereas a seasonal one hides below.
        if (row->refresh_remain_time() < TimeSpan() || row->bonus_recevied == 1) return;
        // A step counts as bought when the player's sequence has reached it: with step 3 on show
        // and the player's row at 3, the button is disabled and the notice appears.
        showProgress(row->refresh_remain_time(), row->product_sequence == _ref_sequal_product->product_sequence);
    } else if (const auto& seasonal = _user_shop_seasonal_package) {
        if (seasonal->refresh_remain_time() < TimeSpan() || seasonal->bonus_received)
            return hideEach(node(), tr_icon_notice);
        showProgress(seasonal->refresh_remain_time(),
                     seasonal->product_sequence == _ref_seasonal_package->product_sequence);
    } else if (const auto& common = _user_shop_common_package) {
        if (common->refresh_remain_time() < TimeSpan()) return setShown(node(), false);
        _next_refresh_time.setIn(1);
        showTimeLeft(common->refresh_remain_time());
    }
}

void UINewCashShop_PacakgeBox::showProgress(TimeSpan time_left, bool all_bought) {
    _next_refresh_time.setIn(1);
    showTimeLeft(time_left);
    setUsable(btn_buy, !all_bought);
    setShown(tr_icon_notice, all_bought);
}

void UINewCashShop_PacakgeBox::showTimeLeft(TimeSpan time_left) {
    // A package with no real end shows no countdown.
    setShown(txt_remain_time, !events::isOpenEnded(time_left));
    txt_remain_time->text = StringManager::MakeTimeSpanString(time_left);
}

void UINewCashShop_PacakgeBox::OnBtnBuy() {
    const auto popup = UIEventPackage::instance();
    // At most one of these rows is set, so the order of the checks doesn't matter. With none set,
    // as for league packages, a press does nothing.
    if (_user_sequal_package)
        popup->ShowPackageConfirmBuy(_user_sequal_package, _ref_sequal_product);
    else if (_user_shop_common_package)
        popup->ShowPackageConfirmBuy(_user_shop_common_package, _ref_common_package);
    else if (_user_shop_seasonal_package)
        popup->ShowPackageConfirmBuy(_shop_data->type, _user_shop_seasonal_package, _ref_seasonal_package,
                                     whileAlive(this, [this, item = _shop_data] { BuySeasonalPackage(item); }));
}

void UINewCashShop_PacakgeBox::OnBtnLeaguePack() {
    // An empty list opens nothing, so the button is harmless on other kinds of package that never
    // had one.
    if (!_list_ref_league_package.empty()) UIEventPackage::instance()->ShowLeaguePackage(_list_ref_league_package);
}

void UINewCashShop_PacakgeBox::OnBtnShowStepupPopup() {
    if (_user_sequal_package)
        UIStepupPackage::instance()->ShowStepupPackage(_ref_sequal_product);
    else if (_productTYPE != -1)
        UIStepupPackage::instance()->ShowSeasonalPackage(_productTYPE, _user_shop_seasonal_package,
                                                         _ref_seasonal_package);
}

void UINewCashShop_PacakgeBox::BuySeasonalPackage(const Row<RefShop>& item) {
    std::vector<Ref<Node>> starts;
    if (!_list_seasonal_item_group.empty())
        for (const auto& icon : _list_seasonal_item_group.front()->_list_seasonal_item_icon)
            starts.push_back(icon->node());
    shop::buyForRubies(item, starts);
}

void UINewCashShop_LegendStarterPacakgeBox::Setup(const Shared<UserShopLegendStarterPackage>& row) {
    Init();
    _userStarterPackage = row;
    if (!showPackage(Product::LegendStarterPackage, row->packageID)) return;
    txt_title->text = uiText("SHOP_PACKAGE_NEWBIE_TITLE");
    img_base->color = {};
    Check_N_Refresh();
}

void UINewCashShop_LegendStarterPacakgeBox::Check_N_Refresh() {
    // The same pattern as in the base: once the time runs out or the status is no longer
    // activated, the box hides and the timer stays stopped. The row is read without a check, so
    // Setup must have been given one.
    _next_refresh_time.stop();
    if (_userStarterPackage->remainTime() < TimeSpan() ||
        _userStarterPackage->status != GameConst::LegendStarterPackage::Status::activated)
        return setShown(node(), false);
    _next_refresh_time.setIn(1);
    showTimeLeft(_userStarterPackage->remainTime());
}

void UINewCashShop_LegendStarterPacakgeBox::OnBtnBuyLegendPackage() {
    UIEventPackage::instance()->ShowLegendStarterPackage(_userStarterPackage);
}

void UINewCashShop_SeasonGiftBox::Setup(const Row<RefShop>& gift) {
    Init();
    if (!showPackage(gift->type, gift->id)) return;
    txt_title->text = StringManager::GetSeasonPackageName(gift->id);
    // These lines replace the price, icon and title that showPackage has written, so they must
    // follow it.
    txt_price->text = uiText("SHOP_COMBO_FREE");
    setShown(img_price_ruby, false);
    txt_buy_count->text.clear();
    showTimeLeft(userData().RemainNextShopSeasonTime());
}

void UINewCashShop_SeasonGiftBox::OnBtnClaim() {
    std::vector<UIRewardRoot::MoveInfo> flights;
    // The index moves on for each content, even when its icon is missing, so the later pictures
    // still match their contents.
    for (std::size_t index = 0; const auto& content : _shop_data->sub_item_list())
        if (const auto icon = shop::entry(img_product, index++))
            flights.emplace_back(content->type, content->ref_id, content->amount, icon->node());
    // The callback holds copies of the flights and not the box, so it doesn't depend on the box
    // when the answer comes.
    UIPackageList::instance()->CallFreeSeasonPackage(_shop_data->id, [flights](Ref<UIPopup> told, RewardSet rewards) {
        start(UIMain::instance(), [=]() -> Routine {
            // The shop is refreshed only after the rewards have been presented, so the redraw
            // doesn't cut into the flights.
            co_await UIRewardRoot::present(flights, rewards, {.after_box = told});
            shop::refreshWhenShown();
        });
    });
}

}  // namespace tarnhold
