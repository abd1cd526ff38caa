/*
 * Runs the shop window: it builds the banners with their dots, switches between five pages and
 * fills the page of packages. Show and later refreshes go through Setup and RefreshState to
 * openPage, which opens the chosen page and refreshes what that page needs. The page of packages
 * collects boxes from several kinds of offer and sorts them together at the end. Banners roll on a
 * timer from onFrame, which a drag holds back, and the scroller's page callback keeps the index
 * and the dots in step.
 */
#include "ui/shop/store/UINewCashShop.h"

#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/packages/UIPackageList.h"
#include "ui/shop/packs/UICashShop_CardPack_Banner.h"
#include "ui/shop/store/SeasonalOffer.h"
#include "ui/shop/store/UICashShop_Hero_Item.h"
#include "ui/shop/store/UINewCashShop_MembershipBox.h"
#include "ui/shop/store/UINewCashShop_PacakgeBox.h"
#include "ui/shop/store/UINewCashShop_TopBanner.h"
#include "ui/shop/vip/UIVIPPointShop.h"

namespace tarnhold {

void UINewCashShop::TabButton::set_is_open(bool open) const {
    setShown(tr_open_effect, open);
    menu_title->color = open ? Color{} : UIData::getDeckTap(1);
    Icons::GetCashshopBtnState(index_zero, open, into(img_sub_btn));
    setShown(tr_sub_page, open);
}

void UINewCashShop::showTopOfPage() {
    const auto scroll = current_sub_page()->get<ScrollView>();
    if (!scroll) return;
    // The content is laid out before the scroll is set, since its height may have changed with the
    // boxes; stop ends a scroll still under way, which could carry the page away from the top.
    engine::rebuild(scroll->content);
    scroll->stop();
    scroll->setVerticalPosition(1);
}

void UINewCashShop::InitSingleton() {
    UIWindow::InitSingleton();
    RefreshFreeProductRemain(false, false, false);
}

void UINewCashShop::InitUserData() {
    _cur_top_banner_index = 0;
    _cur_selected_page = page_package;
    cardpack_banner->init_data = false;
    daily_shop_corner->forgetRevisions();
    scrollsnap_item->onPageChange.add(Ref(this), 0, [this](int index) { OnBtnPageChange(index); });
    scrollsnap_item->scroll->dragBegan.add(Ref(this), 0, [this] { OnBeginDrag(); });
    scrollsnap_item->scroll->dragEnded.add(Ref(this), 0, [this] { OnEndDrag(); });
    // The package boxes named here serve as sources for addBox, except item_package_leage, which
    // is shown in place once it has an offer.
    hideEach(item_package_source, item_package_leage, item_package_normal, item_package_legendStarter,
             item_package_seasonal_krakan, item_package_seasonal_legend, item_package_seasonal_saint,
             item_package_seasonal_legend_stepup, item_season_gift, img_page_dot_source, tr_icon_notice, trTouchBlock);
}

void UINewCashShop::Show() {
    UIWindow::Show();
    Setup();
    showTopOfPage();
}

void UINewCashShop::ComeBackTurnOn() {
    UIWindow::ComeBackTurnOn();
    daily_shop_corner->ShowItems();
    daily_shop_corner->ShowGuildShopItems();
}

void UINewCashShop::Setup() {
    daily_shop_corner->Setup();
    cardpack_banner->Setup();
    RefershNextRollingTime();
    RefreshState();
}

void UINewCashShop::RefreshState() {
    // Banners come first: the dots are counted from the banners left active and need the current
    // index read there.
    SetupBannerInfo();
    RefreshDotState();
    openPage(_cur_selected_page);
    RefreshFreeItemRemain();
}

void UINewCashShop::onRefDataReloaded() {
    daily_shop_corner->forgetRevisions();
    OnOffersChanged();
}

void UINewCashShop::OnOffersChanged() {
    // A hidden window needs no work, because Show runs Setup anyway.
    if (isShown()) start(this, showNewOffers());
}

Routine UINewCashShop::showNewOffers() {
    co_await Until{[] { return !UIScreenLock::isShown() && !UIPopupRoot::newest(); }};
    // The page is looked up after the wait, as another may have been opened meanwhile; Setup then
    // turns it on again through openPage.
    current_sub_page()->setActive(false);  // what lies on it reads its offers when it is opened
    Setup();
}

void UINewCashShop::RefreshFreeItemRemain() {
    if (tr_icon_notice) tr_icon_notice->setActive(UIMenu_Button_Shop::isRemainFreeItemInLegendPackage());
}

void UINewCashShop::onFrame() {
    // The timer isn't touched during a drag; OnEndDrag sets it anew, so the banner doesn't jump on
    // release.
    if (_next_rolling_time.isDue() && !_dragging) RollingTopBanner();
}

// ---- pages

void UINewCashShop::OnBtnSubMenu(int page_number) {
    SoundControl::PlayGroupSound("snd_ui_outgame.button_click_02", node());
    if (page_number == _cur_selected_page) return;
    openPage(page_number);
    showTopOfPage();
}

void UINewCashShop::openPage(int page_number) {
    // Pages count from 1 and tabs from 0, so page 5 is tab 4. The checked at throws for a number
    // outside 1 to 5 before any state has changed.
    const TabButton& chosen = tab_menus.at(static_cast<std::size_t>(page_number - 1));
    _cur_selected_page = page_number;
    for (const TabButton& tab : tab_menus) tab.set_is_open(&tab == &chosen);

    if (page_number == page_package) buildPackagePage();
    if (page_number == page_special) daily_shop_corner->Setup();  // the wares may have changed behind another page
    if (page_number == page_membership)
        for (const auto& box : items_membership_box)
            if (box) box->Setup();
}

void UINewCashShop::OnBtnVip() {
    UIAccount::instance()->OnBtnVipOpen();
}

void UINewCashShop::ShowGoldPart() {
    OnBtnSubMenu(page_economies);
    // Goes to the page opened just above, so the order of the two calls matters.
    send(current_sub_page(), "ShowGoldItem");
}

void UINewCashShop::ShowRubyPart() {
    OnBtnSubMenu(page_economies);
    send(current_sub_page(), "ShowRubyItem");
}

void UINewCashShop::OnAcquiredHeroCard(int ref_hero_id) {
    item_hero_slot->OnAquireHero(ref_hero_id);
}

Ref<UICashShop_Item> UINewCashShop::Find_N_ShowProduct(const std::string& product_id) {
    const auto products = rowsWhere<RefPurchaseInfo>([&](const auto& each) { return each.purchase_key == product_id; });
    // The last matching row decides. Anything but a normal product leaves before the lobby's tab
    // is switched, so a failed search here moves nothing on screen.
    if (products.empty() || products.back()->product_type != Product::Normal) return {};
    UIMenu::instance()->OnBtnMenu(LobbyTab::shop);
    return UIVIPPointShop::instance()->Check_N_ShowProductSlot(products.back()->product_ref_id);
}

// ---- the page of packages

void UINewCashShop::buildPackagePage() {
    RemoveAllPackageItems();
    SetupStepUpPackage();
    Check_N_Show_LeaguePackage();
    SetupNormalPackage();
    SetupLegendStarterPackage();
    SetupSeasonalPackage();
    SetupSeasonGifts();
    SortPackageBox();
    item_hero_slot->Setup();
    setShown(txt_no_package, _list_package_box.empty() && !item_package_leage->node()->active());
}

void UINewCashShop::RemoveAllPackageItems() {
    _list_package_box.clear();
}

Ref<UINewCashShop_PacakgeBox> UINewCashShop::addBox(Ref<UINewCashShop_PacakgeBox> source) {
    return _list_package_box.add(source, tr_package_contents_root);
}

void UINewCashShop::SetupStepUpPackage() {
    bool offers_any = false;
    for (const auto& [package_id, schedule] : allRows<RefEventSequalPackageSchedule>()) {
        const auto progress = findRow(userData().event_manager()->event_sequal_package, [&](const auto& each) {
            return each.package_id == package_id && each.refresh_remain_time() >= TimeSpan() &&
                   each.bonus_recevied != 1;
        });
        if (!progress) continue;
        const auto& steps = schedule->list_ref_sequal_product;
        // When no step is left, the last one may stand in: with three steps and product_sequence
        // 3, steps.back() is shown. That happens only if no earlier package of this loop has a
        // box, while packages with a next step are added regardless.
        auto step = nextStepOf(*schedule, *progress);
        // Its bonus waits.
        if (!step && !offers_any && !steps.empty() && std::ssize(steps) == progress->product_sequence)
            step = steps.back();
        if (!step) continue;
        addBox(item_package_source)->Setup(step, progress);
        offers_any = true;
    }
}

void UINewCashShop::Check_N_Show_LeaguePackage() {
    // Without a best league of at least 1 the current one counts. With best 4, packages of leagues
    // 1 to 4 are offered if their purchase limit allows it, and league 5 isn't, except on a review
    // server, which offers them all.
    const int best = shop::bestLeague() >= 1 ? shop::bestLeague() : userData().league()->cur_league_ref_id;
    const auto offered = rowsWhere<RefLeaguePackage>([&](const auto& package) {
        return userData().IsReviewServer() ||
               (best >= package.league_ref_id &&
                shop::rows().isPossibleBuyLeaguePackage(package.league_ref_id, package.purchase_limit));
    });
    setShown(item_package_leage, !offered.empty());
    if (offered.empty()) return;
    item_package_leage->Setup(offered);
    if (const auto first =
            firstRow<RefPurchaseInfo>([](const auto& each) { return each.product_type == Product::LeaguePackage; }))
        item_package_leage->set_sort_order(UINewCashShop_PacakgeBox::sortOrderOf(first));
}

void UINewCashShop::SetupNormalPackage() {
    for (const auto& [slot, progress] : shop::rows().dic_user_shop_common_package) {
        const auto package = shop::row<RefCommonPackage>(progress->package_id);
        // With a sales_count of 3, two sales still show the box and the third removes it. A
        // remaining time of exactly zero still passes.
        if (package && progress->refresh_remain_time() >= TimeSpan() &&
            progress->package_sales_count < package->sales_count)
            addBox(item_package_normal)->Setup(progress, package);
    }
}

void UINewCashShop::SetupLegendStarterPackage() {
    const auto& package = shop::rows().user_shop_legend_starter_package;
    // Unlike the normal packages, this one is gone at exactly zero.
    if (!package || package->status != GameConst::LegendStarterPackage::Status::activated ||
        package->remainTime() <= TimeSpan())
        return;
    if (item_package_legendStarter)
        addBox(item_package_legendStarter)->node()->get<UINewCashShop_LegendStarterPacakgeBox>()->Setup(package);
}

void UINewCashShop::SetupSeasonalPackage() {
    for (const SeasonalOffer& offer : SeasonalOffer::all())
        if (const auto source = seasonalTemplate(offer.type))
            addBox(source)->Setup(offer.type, offer.package, offer.step);
}

void UINewCashShop::SetupSeasonGifts() {
    const auto season = UIPackageList::instance();
    season->SetupUserSeasonPackage();  // another season may have begun
    if (!season->show_season_package()) return;
    for (const auto& [group_id, package] : season->dic_season_package())
        for (const auto& product : package->list_package_product) {
            const auto item = product->ref_shop();
            // Only products without a price become gifts, each in a box of its own.
            if (item && item->price_type == GameConst::PaymentType::none && package->IsActivePackage_Season())
                addBox(item_season_gift)->node()->get<UINewCashShop_SeasonGiftBox>()->Setup(item);
        }
}

Ref<UINewCashShop_PacakgeBox> UINewCashShop::seasonalTemplate(int shop_type) const {
    switch (shop_type) {
        case Product::SeasonalPackage_Krakan:
            return item_package_seasonal_krakan;
        case Product::SeasonalPackage_Saint:
            return item_package_seasonal_saint;
        case Product::SeasonalPackage_Legend:
            return item_package_seasonal_legend;
        case Product::SeasonalPackage_Legend_StepUp:
            return item_package_seasonal_legend_stepup;
        default:
            return {};
    }
}

void UINewCashShop::SortPackageBox() {
    std::vector boxes(_list_package_box.begin(), _list_package_box.end());
    boxes.push_back(item_package_leage);
    // Highest order first, then each box is moved to the front, so the lowest ends up first: 5, 3,
    // 1 is shown as 1, 3, 5. Among equals the one added last comes first, which puts the league
    // box ahead in a tie.
    std::ranges::stable_sort(boxes, std::greater(), [](const auto& box) { return box->sort_order(); });
    for (const auto& box : boxes) box->node()->moveFirst();
}

// ---- the banners

void UINewCashShop::SetupBannerInfo() {
    for (const auto& banner : top_banners)
        if (banner) banner->Setup();
    // The new layout has to stand before the scroller connects to its pages, and only then is its
    // page number asked for.
    engine::rebuild(scrollsnap_item->scroll->content);
    scrollsnap_item->ReconnectScroll();
    _cur_top_banner_index = scrollsnap_item->page();
}

void UINewCashShop::RefreshDotState() {
    RemoveAllDots();
    for (const auto& banner : top_banners) {
        if (!banner || !banner->node()->active()) continue;
        // The number of dots so far is this banner's place among the active ones: with the second
        // of three hidden, the third gets index 1.
        const bool current = _list_page_dots.size() == _cur_top_banner_index;
        const auto dot = _list_page_dots.add(img_page_dot_source, tr_dot_parent);
        dot->node()->below<Image>(Inactive::count).at(1)->color = UIData::clr_shop_banner_dot_state[current ? 1 : 0];
    }
}

void UINewCashShop::RollingTopBanner() {
    // With three dots, index 2 goes on to 3 % 3 = 0. The check keeps the remainder from dividing
    // by zero, and the index itself changes in OnBtnPageChange.
    if (!_list_page_dots.empty()) scrollsnap_item->ChangePage((_cur_top_banner_index + 1) % _list_page_dots.size());
    RefershNextRollingTime();
}

void UINewCashShop::OnBtnPageChange(int index) {
    _cur_top_banner_index = index;
    RefreshDotState();
}

void UINewCashShop::OnEndDrag() {
    _dragging = false;
    RefershNextRollingTime();
}

}  // namespace tarnhold
