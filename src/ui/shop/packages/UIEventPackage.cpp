/*
 * Fills and shows a popup that offers one package at a time. To make an offer, it opens a panel,
 * which clears what the last offer left behind, then fills the slot made there, notes when the
 * sale ends, and brings up the window. That order matters, because opening a panel also resets the
 * sale's end and the stored seasonal rows. From then on onFrame watches the sale's end, and
 * OnBtnClose empties the lists and passes on the product type. The reward for the first purchase
 * uses reward items instead of a slot, and the login offer is prepared without being shown.
 */
#include "ui/shop/packages/UIEventPackage.h"

#include <ranges>

#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "refdata/shop/RefVIP.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/Countdown.h"
#include "ui/events/panel/UIEventPackageReward.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/store/UINewCashShop_SeasonalItemGroup.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

// Hides the window and the templates that slots, points and reward items are made from. The page
// listener keeps _current_index in step with the scroll view.
void UIEventPackage::InitUserData() {
    // A request that led back to start-up was never answered.
    UICashShop_SpecialPackageSlot::_is_btn_buy_down = _send_msg = false;
    hideEach(node(), beginner_package_slot_source, legue_package_slot_source, event_package_confirm_buy_source,
             membership_confirm_buy_source, legend_starter_pakage_source, payment_reward_item_source, point_item_source,
             tr_check);
    setShown(tr_scbase, true);
    scrollsnap_item->onPageChange.add(Ref(this), 0, [this](int page) { OnBtnArrow(page); });
    Init_Pivot();
}

// Starts from the first page again, since the scroll view may still stand where the last visit
// left it.
void UIEventPackage::Show() {
    UIWindow::Show();
    scrollsnap_item->ChangePage(0);
}

// Closes the popup when the sale ends, but not during a delivery, because closing would clear the
// slot that is still at work. slot() is tested first, as the reward panel for the first purchase
// has none.
void UIEventPackage::onFrame() {
    const bool is_bought = slot() && slot()->is_delivering();  // then it goes by itself
    if (!is_bought && shop::isOver(_sale_end)) OnBtnClose();
}

void UIEventPackage::onHidden() {
    shop::refreshPackageShortcut();
}

// ---- the kinds

void UIEventPackage::ShowLegendStarterPackage(const Shared<UserShopLegendStarterPackage>& row) {
    // Only an activated row with time left is offered; a remaining time of exactly zero already
    // counts as over.
    if (!row || row->status != GameConst::LegendStarterPackage::Status::activated || row->remainTime() <= TimeSpan())
        return;
    if (!legend_starter_pakage_source) return showPanel(legend_starter);
    openPanel(legend_starter, legend_starter_pakage_source)->Setup(row);
    UIEventPanel::instance()->addShowPackageID(row->packageID);
    showPaymentBadge(legend_starter, slot()->RefDataPurchaseInfo());
    // The row gives a time span, so it is turned into a fixed UTC moment that onFrame can compare
    // against. It has to follow openPanel, which resets _sale_end.
    _sale_end = DateTime::utcNow() + row->remainTime();
    Show();
}

void UIEventPackage::ShowBeginnerPackage(const Shared<UserShopBeginnerPackage>& row) {
    openPanel(beginner, beginner_package_slot_source)->Setup(row);
    UIEventPanel::instance()->addShowPackageID(row->package_id);
    // Despite its name, sell_end_time() is used as the time still left: it is added to the present
    // moment.
    _sale_end = DateTime::utcNow() + row->sell_end_time();
    offer(beginner);
}

// Opens on the current league's package and lets the player leaf through the rest. The list is
// taken by value and stored only after openPanel, because opening a panel empties
// _list_ref_league_package.
void UIEventPackage::ShowLeaguePackage(Rows<RefLeaguePackage> packages) {
    if (packages.empty()) return;
    openPanel(league, legue_package_slot_source);
    // The last package is the fallback when none belongs to the current league. With packages for
    // leagues 2, 3 and 4, league 3 starts at index 1, while league 9 stays at index 2.
    _league_package_index = static_cast<int>(packages.size()) - 1;
    for (int index = 0; const auto& package : packages) {
        if (package->league_ref_id == shop::currentLeague()) _league_package_index = index;
        UIEventPanel::instance()->addShowPackageID(package->league_ref_id);
        ++index;
    }
    _list_ref_league_package = std::move(packages);
    showLeagueEntry();
    offer(league);
}

// Reuses the open slot and fills it with the neighbouring package. The badge is renewed as well,
// since it shows the price of the package on display.
void UIEventPackage::OnBtnRefreshLeguePackageItem(int index) {
    if (_list_ref_league_package.empty()) return;
    // Any index other than 0 or 1 means no step. The clamp holds the position at both ends: with
    // three packages, going on from index 2 gives 3, which is brought back to 2.
    const int way = index == 1 ? 1 : index == 0 ? -1 : 0;
    _league_package_index =
        std::clamp(_league_package_index + way, 0, static_cast<int>(_list_ref_league_package.size()) - 1);
    showLeagueEntry();
    showPaymentBadge(league, slot()->RefDataPurchaseInfo());
}

// Needs the slot, the list and the index to be in place. An arrow is shown only if there is a
// package on its side, so a list of one shows neither.
void UIEventPackage::showLeagueEntry() {
    slot()->Setup(shop::entry(_list_ref_league_package, _league_package_index));
    setShown(btn_league[0], _league_package_index > 0);
    setShown(btn_league[1], _league_package_index + 1 < std::ssize(_list_ref_league_package));
}

void UIEventPackage::ShowPackageConfirmBuy(const Shared<UserEventSequalPackage>& row,
                                           const Row<RefEventSequalPackageProduct>& step) {
    // Steps count from 1 while the colours count from 0, so step 3 takes the colour at index 2.
    openConfirmation(for_sequel, step->product_ref_id)->Setup(step);
    if (const auto decoration = tr_package_deco[for_sequel])
        decoration->get<Image>()->color = UIData::clr_shop_package_stepup[step->product_sequence - 1];
    // The step whose number equals the one in the user's row can be looked at here but not bought.
    if (row->product_sequence == step->product_sequence) setUsable(slot()->btn_package_buy, false);
    _sale_end = DateTime::utcNow() + row->refresh_remain_time();
    offer(confirmation);
}

void UIEventPackage::ShowPackageConfirmBuy(const Shared<UserShopCommonPackage>& row,
                                           const Row<RefCommonPackage>& package) {
    // The title is found by the package id, while the slot needs both the user's row and the
    // reference row.
    openConfirmation(for_common, package->package_id)->Setup(row, package);
    _sale_end = DateTime::utcNow() + row->refresh_remain_time();
    offer(confirmation);
}

void UIEventPackage::ShowPackageConfirmBuy(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                                           const Row<RefSeasonalPackage>& step, std::function<void()> callback_result) {
    // The price type decides the way. Rubies lead to a question or to the steps' own screen, cash
    // opens the confirmation panel here, and any other type does nothing.
    const auto item = RefShop::GetRefShopFromType_ID(nProductTYPE, step->product_ref_id);
    if (item->price_type == Const::ShopPriceType_Ruby) {
        if (!callback_result) return UIStepupPackage::instance()->ShowSeasonalPackage(nProductTYPE, row, step);
        // The balance is checked before the session, so a player who cannot pay never reaches the
        // question. The lambda holds copies of the item and the callback, because it may run after
        // this method has returned.
        if (!shop::canPayOrTell(Reward::cash, item->price)) return;
        return shop::afterSessionCheck(this, [item, callback_result] {
            const std::string name = StringManager::GetPacakgeName(item->id);
            UIPopupRoot::SpawnYesNo(shop::purchaseQuestion(name, 1, Reward::cash, item->price), callback_result);
        });
    }
    if (item->price_type != Const::ShopPriceType_Cash) return;

    const bool legend_steps = nProductTYPE == Product::SeasonalPackage_Legend_StepUp;
    openConfirmation(legend_steps ? for_legend_steps : for_seasonal, item->id)->Setup(nProductTYPE, row, step);
    if (legend_steps)
        decorateLegendStep(item, step->product_sequence, row->package_id);
    else if (_seasonal_package_saint_items)
        _seasonal_package_saint_items->Setup(item);
    // Kept for OnBtnInfo, which passes both rows on. They must be stored after openConfirmation,
    // since Init_Pivot sets them to null.
    _user_seasonal_package = row;
    _ref_seasonal_package = step;
    _sale_end = DateTime::utcNow() + row->refresh_remain_time();
    offer(confirmation);
}

// The step counts from 1 and the item groups from 0, so step 2 shows the group at index 1. Missing
// decorations or groups are skipped. The info button is hidden by Init_Pivot and comes back only
// here.
void UIEventPackage::decorateLegendStep(const Row<RefShop>& item, int step, int package_id) {
    if (const auto decoration = tr_package_deco[for_legend_steps]) shop::tintByStep(decoration->get<Image>(), step);
    setText(_package_desc, StringManager::GetPackageDesc(item->id));
    showOnly(_list_seasonal_legend_stepup_item_group, step - 1);
    if (const auto group = shop::entry(_list_seasonal_legend_stepup_item_group, step - 1)) group->Setup(item);
    SetBonusItems(package_id);
    setShown(btn_Info, true);
}

// Adds to the pool that Init_Pivot empties, so bonus items of an earlier package do not pile up.
void UIEventPackage::SetBonusItems(int package_id) {
    shop::showSeasonalBonus(_package_legend_stepup_bonus_item, _package_legend_stepup_bonus_source, package_id);
}

// Sets no end of sale, so after the reset in Init_Pivot this offer has no moment at which onFrame
// should close it.
void UIEventPackage::ShowMembershipConfirmBuy() {
    const auto item = RefShop::GetRefShopFromType(Product::Membership_Ruby);
    openPanel(membership, membership_confirm_buy_source)->SetupMembership(item);
    const auto [days, total] = RefMemberShipSlot::GetTotalDayAndAmountMemebership(item->id);
    setText(txt_membership_title, StringManager::GetPacakgeName(item->id));
    // The test on days prevents a division by zero. A total of 3000 over 30 days shows 100 a day;
    // if the first sub-item adds 500, the full amount reads 3500. That sub-item has to exist, as
    // at(0) throws on an empty list.
    txt_membership_daily_amount->text = numberText(days > 0 ? total / days : 0);
    txt_membership_total_amount->text = numberText(total + item->sub_item_list().at(0)->amount);

    const auto member = shop::rows().FindShopUserMemeberShip(item->id);
    // A user without a membership row counts as having bought none. Once the count reaches the
    // maximum, the buy button is switched off.
    const int count = member ? member->count : 0, most = shop::row<RefMemberShip>(item->id)->max_count;
    if (count >= most) setUsable(slot()->btn_package_buy, false);
    slot()->SetUIBuyCount(uiText("SHOP_PACKAGE_PURCHASE_MAX", count, most), true);
    slot()->txt_ui_buy_count->color = count == most ? Color{1, 0, 0, 1} : Color{};
    offer(membership);
}

// ---- the panels

void UIEventPackage::Init_Pivot() {
    showOnly(tr_pivot_package, -1);
    hideEach(btn_Info, _package_legend_stepup_bonus_source, tr_btns_root, tr_point_icon_root, tr_check_root,
             tr_new_card_root);
    _user_seasonal_package = nullptr;
    _ref_seasonal_package = nullptr;
    _sale_end.reset();
    _package_legend_stepup_bonus_item.clear();
}

// Brings the window to a known state with just one panel visible. Decorations are all hidden here,
// so openConfirmation must choose its own afterwards.
void UIEventPackage::showPanel(Panel panel) {
    Init_Pivot();
    RemoveItemList();
    setShown(tr_scbase, true);
    showOnly(tr_pivot_package, panel);
    showOnly(tr_package_deco, -1);
}

// Clears the pool before adding, so the returned slot is the first entry, which is the one slot()
// finds. The caller still has to set it up.
Ref<UICashShop_SpecialPackageSlot> UIEventPackage::openPanel(Panel panel, Ref<UICashShop_SpecialPackageSlot> source) {
    showPanel(panel);
    return _list_special_package.add(source, tr_content_root[panel]);
}

Ref<UICashShop_SpecialPackageSlot> UIEventPackage::openConfirmation(Decoration decoration, int shop_id) {
    const auto made = openPanel(confirmation, event_package_confirm_buy_source);
    showOnly(tr_package_deco, decoration);
    setText(txt_package_title, StringManager::GetPacakgeName(shop_id));
    return made;
}

// The slot must already be set up, since its product type and purchase data are read here.
// OnBtnClose later uses the stored type.
void UIEventPackage::offer(Panel panel) {
    _package_product_type = slot()->product_type;
    showPaymentBadge(panel, slot()->RefDataPurchaseInfo());
    Show();
}

// What the purchase counts for in the running event.
void UIEventPackage::showPaymentBadge(Panel panel, const Row<RefPurchaseInfo>& product) {
    for (const auto& badge : tr_pivot_package[panel]->below<UIEventPackageReward>(Inactive::count)) {
        const bool counts = product && UIEventPackageReward::IsEventTime_AccPaymentReward();
        badge->SetActive(counts);
        if (counts) badge->SetAmount(numberText(RefPurchaseInfo::GetPurchaseInfo(product->purchase_key)->price, "R"));
    }
}

Ref<UICashShop_SpecialPackageSlot> UIEventPackage::slot() const {
    return _list_special_package.empty() ? nullptr : _list_special_package.at(0);
}

// Clears the lists only. The end of sale and the seasonal rows are left for Init_Pivot.
void UIEventPackage::RemoveItemList() {
    _list_special_package.clear();
    _list_point.clear();
    _list_reward_items.clear();
    _list_ref_league_package.clear();
}

// ---- the reward for the first purchase

void UIEventPackage::ShowPaymentReward(const Row<RefEventIAPFirstSchedule>& schedule) {
    showPanel(first_payment);
    _package_product_type = Product::Normal;
    _payment_reward_event_id = schedule->event_id;
    const TimeSpan left = timeUntil(schedule->event_end);
    txt_paymentEvent_remainTime->text = events::isOpenEnded(left) ? "" : timeLeft(left);
    const auto row = findRow(userData().event_manager()->event_iap_first,
                             [&](const auto& each) { return each.event_id == schedule->event_id; });
    // The reward can be claimed only if the user has a row for the event, it is complete and not
    // yet received. Otherwise the button is off and its text is grey.
    const bool waits = row && row->complete != 0 && row->received != 1;
    setUsable(btn_paymentEvent, waits);
    setGrayEach({txt_paymentEventState}, !waits);
    for (const auto& [key, reward] : allRows<RefEventIAPFirstReward>())
        if (reward->event_id == schedule->event_id)
            shop::addReward(_list_reward_items, payment_reward_item_source, reward->reward_type, reward->reward_ref_id,
                            reward->reward_amount, tr_content_root[first_payment]);
    showPaymentBadge(first_payment, {});
    Show();
}

// The exchange sets the flag and reads its old value in one go, so a second press sends nothing
// while a request is running. The flag is released whatever the answer, and a refusal is told to
// the player before the popup closes.
void UIEventPackage::OnBtnGetPaymentReward() {
    if (std::exchange(_send_msg, true)) return;
    const auto claimed = [this](const MsgPackMessage& answer) {
        setUsable(btn_paymentEvent, false);
        // The effect is started on UIMain instead of this popup, which the routine itself closes
        // at its end.
        start(UIMain::instance(), ShowPackageItemObtainEffect(rewardsOf(answer)));
    };
    HttpClient::Event_IAP_First_Receive(
        _payment_reward_event_id,
        underLockAndIndicator(this, {.always = [this] { _send_msg = false, _payment_reward_event_id = 0; },
                                     .refused = tellFailureAnd([this] { OnBtnClose(); }),
                                     .then = claimed}));
}

// The rewards fly from the items in _list_reward_items, so the popup closes, and thereby clears
// that list, only after the presentation has been awaited.
Routine UIEventPackage::ShowPackageItemObtainEffect(RewardSet reward_set) {
    co_await UIRewardRoot::present(flightsOf(_list_reward_items), reward_set);
    UIEventPanel::instance()->CheckFirstPaymentReward();
    OnBtnClose();
}

// ---- the offer at login

void UIEventPackage::Check_N_Show(bool login, bool force) {
    setShown(node(), false);
    if (UITutorial_TEST::instance()->isRemainNickNameChange()) return;
    const int wins = LocalPref::getIntPrivate(Const::PrefID_WinCountRankedMatch, 0);
    if (!force && shop::bestLeague() == 1 && wins < toInt32(RefClientConfig::GetFloat("show_condition_shop_item")))
        return;

    showPanel(league);
    showOnly(btn_league, -1);
    for (const auto& part : {tr_btns_root, tr_point_icon_root, tr_check_root}) setShown(part, login);
    if (RefClientConfig::GetFloat("show_condition_shop_login_popup") == 0 || !CheckShow()) return;

    // Drops rows whose league package has no reference data, as the slot would have nothing to
    // describe them with.
    const auto rows = findRows(shop::rows().user_league_package, [](const auto& row) {
        return shop::row<RefLeaguePackage>(row.league_ref_id) != nullptr;
    });
    if (rows.empty()) return OnBtnClose();
    // Only the latest is offered, so there is nothing to leaf through.
    _list_special_package.add(legue_package_slot_source, tr_content_root[league])->Setup(rows.back());
    if (point_item_source) _list_point.add(point_item_source, tr_point_icon_root)->Setup(0);
    setShown(tr_btns_root, false);
}

// A missing entry falls back to now, and now <= now holds, so the offer is allowed. A stored
// moment in the future holds it back until then. This uses local time, unlike the sale's end,
// which is in UTC.
bool UIEventPackage::CheckShow() {
    const DateTime now = DateTime::localNow();
    return LocalPref::getDateTime(Const::PrefID_ShopNotiLook, now) <= now;
}

void UIEventPackage::OnBtnArrow(int page) {
    _current_index = page;
    RefreshPoint();
}

// A point with index -1 stands for no page and is ignored.
void UIEventPackage::OnBtnSelectPoint(Ref<UILoginNotice_Point> point) {
    if (point->index != -1) scrollsnap_item->ChangePage(point->index);
}

void UIEventPackage::RefreshPoint() {
    for (const auto& point : _list_point) point->UpdateState(_current_index);
}

// ---- buttons

void UIEventPackage::OnBtnBuy() {
    if (slot()) slot()->OnBtnBuyPackage();
}

// The steps' screen is opened first because OnBtnClose sets _package_product_type to 0.
void UIEventPackage::OnBtnInfo() {
    UIStepupPackage::instance()->ShowSeasonalPackage(_package_product_type, _user_seasonal_package,
                                                     _ref_seasonal_package);
    OnBtnClose();
}

void UIEventPackage::OnBtnNewCard() {
    Hide();
    UIMenu::instance()->OnBtnMenu(LobbyTab::shop);
}

void UIEventPackage::OnOpenProfile() {
    OnBtnClose();
    UIEventPanel::instance()->Hide();
}

// The exchange hands over the product type and clears it, so a second close without a new offer
// reports 0. Hide comes last, after the lists and the notices are up to date.
void UIEventPackage::OnBtnClose() {
    RemoveItemList();
    UIEventPanel::instance()->RefreshPackageNotice(std::exchange(_package_product_type, 0));
    UISC_Menu::refreshOnBattleTab(SCMenuType::Event);
    hideIfShown<UINewCardPackInfo>();
    Hide();
}

}  // namespace tarnhold
