/*
 * Runs the marks of the shop's tab. A timer, checked each frame and set again for a second later,
 * looks for free goods and for the start or end of a card pack bonus. Tags of products on offer
 * are chosen once, when the player's data arrives. The notice of a new package has its own path:
 * two flags say whether it is wished for or forced, and a date in LocalPref keeps it away until
 * midnight after it was dismissed.
 */
#include "ui/lobby/menu/UIMenu_Button_Shop.h"

#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/PackageOffers.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/packs/PackOffer.h"
#include "ui/shop/store/SeasonalOffer.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/EventManager.h"
#include "userdata/rewards/UserBuffManager_Client.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {

void UIMenu_Button_Shop::InitUserData() {
    // The first round of checks waits five seconds after login; onFrame then sets the timer to
    // one.
    next_update_time.setIn(5);
    hideEach(tr_new_package, tr_lucky, tr_event_shop, tr_noti);
    showAll(tr_package_tag, false);
    package_noti_active = true;
    // Has to come before the ribbon, which is judged by user_buff_info and would otherwise still
    // follow the former player's bonus.
    RefreshUserBuff();
    CheckActiveEventRibbon(true);
    RefreshFreeProductRemain();

    // Filtered once, so CheckPackageItemTag walks only products with a tag; it must be filled
    // before that call. The tag is text, and "0" means none.
    list_tag_purchase = rowsWhere<RefPurchaseInfo>(
        [](const auto& product) { return product.tag != "0" && product.platform == GameConst::Platform::google; });
    CheckPackageItemTag();
}

// With true the checks are due on the next frame. With false the timer stops, and with it the
// watch on the bonus; the marks not named here stay as they are.
void UIMenu_Button_Shop::Show(bool checks) {
    if (checks) return next_update_time.setIn(0);
    next_update_time.stop();
    setShown(tr_noti, false);
    setShown(tr_event_shop, false);
}

void UIMenu_Button_Shop::onFrame() {
    if (!next_update_time.isDue()) return;
    next_update_time.setIn(1);
    UpdateState();
    CheckEventBuff();
}

void UIMenu_Button_Shop::UpdateState() {
    // The two marks exclude each other, and tr_noti wins.
    if (tr_noti->active()) setShown(tr_event_shop, false);
    RefreshFreeProductRemain();  // with a new day, or once the free chest has come again
}

void UIMenu_Button_Shop::ConfirmEventShop() {
    // Looked at before the mark is hidden: only a mark that was really up counts as confirmed.
    if (tr_event_shop->active()) event_shop_confirm = true;
    setShown(tr_event_shop, false);
}

// ---- packs that give more for a time

void UIMenu_Button_Shop::RefreshUserBuff() {
    user_buff_info = userData().getUserBuffCurrentCardpackInfo();
}

void UIMenu_Button_Shop::CheckActiveEventRibbon(bool active) {
    setShown(tr_event_ribbon, active && user_buff_info && user_buff_info->is_active);
    txt_event_ribbon->setKey("SHOP_EVENT_RIBBON_BOGO");
}

// Steps the bonus on when its current phase is over. A running one is measured to its end, a
// coming one to its beginning, and only a negative rest counts: at exactly zero it waits for the
// next check.
void UIMenu_Button_Shop::CheckEventBuff() {
    // An own reference, as RefreshUserBuff below may put another object into user_buff_info while
    // this one is still in use.
    const Shared<UserBuffInfo> buff = user_buff_info;
    if (!buff || !buff->is_set_index()) return;
    // Read before RefreshCurrentIndex, because the steps below depend on which phase has just run
    // out.
    const bool was_running = buff->is_active;
    if ((was_running ? buff->current_remain_end_time() : buff->current_remain_begin_time()) >= TimeSpan()) return;
    buff->RefreshCurrentIndex();
    if (was_running) {
        // No further period is left in this bonus, so all are worked out again before
        // RefreshUserBuff fetches the current one.
        if (!buff->is_set_index()) userData().refreshUserBuffAllIndex();
        RefreshUserBuff();
    }
    CheckActiveEventRibbon(true);
    if (UIMenu::instance()->CurrentSelectedMenu() == LobbyTab::shop) UINewCashShop::instance()->Setup();
}

// ---- what is free or on offer

void UIMenu_Button_Shop::RefreshFreeProductRemain() {
    // The tab's mark covers four sources. The shop gets three of them as separate values; the
    // finished packages count only for the tab.
    setShown(tr_free_product, isRemainFreeProduct());
    UINewCashShop::instance()->RefreshFreeProductRemain(isRemainFreeWare(), PackOffer::isFreeOneReady(),
                                                        userData().vip_manager()->has_gift());
}

bool UIMenu_Button_Shop::isRemainFreeProduct() {
    return isRemainFreeWare() || PackOffer::isFreeOneReady() || isRemainFreeItemInLegendPackage() ||
           userData().vip_manager()->has_gift();
}

bool UIMenu_Button_Shop::isRemainFreeWare() {
    // Slots past the open ones don't count. With 2 open, and those two sold out, the counter is 0
    // at the third slot, so a free ware there gives no mark.
    int open_slots = UICashShop_DailyCorner::cfg_daily_slot_open_count();
    for (const auto& [id, slot] : userData().premidum_shop_manager()->user_shop_daily_product_slot)
        if (open_slots-- > 0 && !slot->sold_out && slot->payment_amount == 0) return true;
    return false;
}

bool UIMenu_Button_Shop::isRemainFreeItemInLegendPackage() {
    const auto waits = [](const UserEventSequalPackage& package) {
        const auto schedule = RefDataManager::GetRefData<RefEventSequalPackageSchedule>(package.package_id);
        // The bonus waits when the package is still running, its bonus hasn't been taken and no
        // step is left to buy. A package without a schedule is passed over.
        return schedule && package.refresh_remain_time() >= TimeSpan() && package.bonus_recevied != 1 &&
               !nextStepOf(*schedule, package);
    };
    return findRow(userData().event_manager()->event_sequal_package, waits) ||
           std::ranges::any_of(SeasonalOffer::all(), &SeasonalOffer::isBought);
}

// The lowest tag among the products on offer wins: with "3" and "2" best becomes 2, so
// tr_package_tag[1] shows and the others are hidden.
void UIMenu_Button_Shop::CheckPackageItemTag() {
    using namespace GameConst::Purchase::ProductType;
    // Must stay above every real tag, since std::min has to replace it with the first one found.
    constexpr int no_tag = 9999;
    int best = no_tag;
    for (const Row<RefPurchaseInfo>& product : list_tag_purchase) {
        const int type = product->product_type, id = product->product_ref_id;
        if ((type == StepupPackage && PackageOffers::isNextSequelStep(id)) ||
            (type == CommonPackage && PackageOffers::commonPackageOnSale(id)))
            best = std::min(best, std::atoi(product->tag.c_str()));
    }
    // InitUserData has hidden all the tags before it calls this, so leaving here keeps them
    // hidden.
    if (best == no_tag) return;
    // Tags count from 1 and the array from 0. A tag outside the array matches none and hides them
    // all.
    for (int tag = 1; tag <= std::ssize(tr_package_tag); ++tag) setShown(tr_package_tag[tag - 1], tag == best);
}

// ---- a new package, once a day

void UIMenu_Button_Shop::ActivePackageNoti(bool active) {
    // Passing false hides the notice without storing a date, so it can come back on the same day.
    setShown(tr_new_package, active && package_noti_active && isPackageNoticeDue());
}

void UIMenu_Button_Shop::putPackageNoticeAway() {
    if (!tr_new_package->active()) return;
    // The call below reads this as the wish. Left true, it would agree with the visible notice and
    // return at once; as false it stores midnight and hides the notice.
    package_noti_active = false;
    OnBtnNewPackageProduct();
}

void UIMenu_Button_Shop::OnBtnNewPackageProduct() {
    const bool wished = std::exchange(package_noti_active, false);
    if (wished == tr_new_package->active() || (wished && !isPackageNoticeDue())) return;
    if (!wished) LocalPref::setDateTimePrivate(Const::PrefID_Menu_Button_Shop_NewPackage, nextLocalMidnight());
    showPackageNotice(wished);
}

bool UIMenu_Button_Shop::isPackageNoticeDue() const {
    const DateTime now = DateTime::localNow();
    // The forced notice passes over the date. Without a stored date the default is now, which
    // counts as due.
    return noti_active_compulsion ||
           LocalPref::getDateTimePrivate(Const::PrefID_Menu_Button_Shop_NewPackage, now) <= now;
}

Routine UIMenu_Button_Shop::Show_PackageIcon(float delay, bool active) {
    co_await Seconds{delay};
    showPackageNotice(active);
}

void UIMenu_Button_Shop::showPackageNotice(bool shown) {
    setShown(tr_new_package, shown);
    if (shown) UpdateState();
    // Both flags fall whether the notice was shown or hidden, so forcing it holds for one time
    // only.
    package_noti_active = noti_active_compulsion = false;
}

}  // namespace tarnhold
