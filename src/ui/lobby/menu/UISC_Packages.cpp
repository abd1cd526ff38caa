/*
 * Fills the battle tab's strip with at most one offer for each item. Setup asks the function for
 * the item's kind, which returns either nothing or a set of callbacks for the name, the time left
 * and the page to open. The item is visible just while it holds an offer. An offer with a
 * countdown is checked every second, and once its time is up Init empties and hides the item until
 * the next Refresh.
 */
#include "ui/lobby/menu/UISC_Packages.h"

#include "refdata/store/RefDataManager.h"
#include "ui/events/Countdown.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/menu/PackageOffers.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/EventManager.h"

namespace tarnhold {
namespace {

using MaybeOffer = std::optional<UISC_PackageItem::Offer>;

// Gives a function instead of the text, so that the name is looked up again when the language
// changes.
auto packageName(int id) {
    return [id] { return StringManager::GetPacakgeName(id); };
}

auto timeLeftOf(const auto& package) {
    return [package] { return package->refresh_remain_time(); };
}

// Offers the product whose sequence is one above the package's: with the package at 2, product 3.
// A schedule without a package of the player's gives nothing, and if several schedules match, the
// last one counts.
MaybeOffer stepUpOffer() {
    MaybeOffer offer;
    for (const auto& [key, schedule] : allRows<RefEventSequalPackageSchedule>()) {
        const auto package = rowWith(userData().event_manager()->event_sequal_package,
                                     &UserEventSequalPackage::package_id, schedule->package_id);
        for (const Row<RefEventSequalPackageProduct>& product : schedule->list_ref_sequal_product)
            if (package && product->product_sequence == package->product_sequence + 1)
                offer = {packageName(product->product_ref_id), timeLeftOf(package),
                         [=] { UIEventPackage::instance()->ShowPackageConfirmBuy(package, product); }};
    }
    return offer;
}

// The design row is looked up when the player taps, not when the offer is made.
MaybeOffer beginnerOffer() {
    constexpr int id = GameConst::Purchase::CommonPackage::Beginner_Package;
    const auto package = PackageOffers::commonPackageOnSale(id);
    if (!package) return {};
    return {{packageName(id), timeLeftOf(package), [=] {
                 UIEventPackage::instance()->ShowPackageConfirmBuy(package,
                                                                   RefDataManager::GetRefData<RefCommonPackage>(id));
             }}};
}

// Needs a schedule that is running now, in UTC with both ends included, and a row of the same
// event whose reward was not received. A completed row still gives an offer, but one marked as a
// gift to claim.
MaybeOffer firstPaymentOffer() {
    const DateTime now = DateTime::utcNow();
    const auto schedule = firstRow<RefEventIAPFirstSchedule>(
        [&](const auto& row) { return row.event_begin <= now && row.event_end >= now; });
    if (!schedule) return {};
    for (const Shared<UserEventIAPFirst>& row : rowsIn(userData().event_manager()->event_iap_first))
        if (row->event_id == schedule->event_id && row->received != 1)
            return {{[] { return uiText("EVENT_FIRST_PURCHASE_TITLE"); }, timeLeftOf(row),
                     [=] { UIEventPackage::instance()->ShowPaymentReward(schedule); }, row->complete != 0}};
    return {};
}

MaybeOffer legendStarterOffer() {
    const auto package = userData().premidum_shop_manager()->user_shop_legend_starter_package;
    // Time left of exactly zero is already too late for a new offer.
    if (!package || package->status != 1 || package->remainTime() <= TimeSpan()) return {};
    return {{[] { return uiText("SHOP_PACKAGE_NEWBIE_TITLE"); }, [=] { return package->remainTime(); },
             [=] { UIEventPackage::instance()->ShowLegendStarterPackage(package); }}};
}

// The next step, or after the last one the bonus.
MaybeOffer seasonalStepUpOffer() {
    constexpr int type = GameConst::Purchase::ProductType::SeasonalPackage_Legend_StepUp;
    MaybeOffer offer;
    for (const PackageOffers::StepUp& chain : PackageOffers::seasonalStepUpsOnSale()) {
        const Shared<UserShopSeasonalPackage> package = chain.package;
        // The order of these cases matters: a received bonus rules out an offer, then a bought
        // last step leads to the bonus, and otherwise the next step is for sale. Later chains
        // override earlier ones.
        if (package->bonus_received) {
            offer.reset();
        } else if (const auto last = chain.lastStepIfBought()) {
            // The empty braces stand for time_left: without that function Setup hides the time and
            // RefreshTime never starts the timer.
            offer = {packageName(last->product_ref_id), {}, [=] {
                         UIStepupPackage::instance()->ShowSeasonalPackage(type, package, last);
                     }};
        } else if (const auto next = chain.nextStep()) {
            offer = {packageName(next->product_ref_id), {}, [=] {
                         UIEventPackage::instance()->ShowPackageConfirmBuy(type, package, next, {});
                     }};
        }
    }
    return offer;
}

MaybeOffer offerOfKind(UISC_PackageItem::QuickMenuType kind) {
    using enum UISC_PackageItem::QuickMenuType;
    switch (kind) {
        case StepUpPackage:
            return stepUpOffer();
        case BeginnerPackage:
            return beginnerOffer();
        case PaymentFirst:
            return firstPaymentOffer();
        case LegendStarterPackage:
            return legendStarterOffer();
        case SeasonalPackage_Legend_StepUp:
            return seasonalStepUpOffer();
        // PaymentAcc and numbers outside the enum come here, and their item stays hidden.
        default:
            return {};
    }
}

}  // namespace

void UISC_Packages::Refresh() {
    MainBattleShorCut::Refresh();
    for (const Ref<UISC_PackageItem>& item : arr_pakcage_items) {
        item->Init();
        item->Setup();
    }
}

// Back to an empty, hidden item. It serves both as the start of a refresh and as the end of an
// offer that ran out.
void UISC_PackageItem::Init() {
    _offer.reset();
    next_update_time.stop();
    node()->setActive(false);
    txt_name->on_change_language.add(Ref(this), 0, [this] { OnChangeLanguage(); });
}

void UISC_PackageItem::Setup() {
    _offer = offerOfKind(static_cast<QuickMenuType>(quick_menu_type));
    node()->setActive(_offer.has_value());
    setShown(txt_remain_time, _offer && _offer->time_left);
    setShown(rt_noti, _offer && _offer->has_gift);
    OnChangeLanguage();
}

void UISC_PackageItem::OnChangeLanguage() {
    // The time goes first because it may find the offer expired and drop it. The name is then set
    // just if there still is one.
    RefreshTime();
    if (_offer) txt_name->SetString(_offer->name());
}

void UISC_PackageItem::RefreshTime() {
    if (!_offer || !_offer->time_left) return;
    const TimeSpan left = _offer->time_left();
    // Zero is still shown, as in the last second of a countdown. The item goes once the time is
    // below it.
    if (left < TimeSpan()) return Init();
    // An open-ended offer shows no time but is still checked each second.
    txt_remain_time->text = events::isOpenEnded(left) ? "" : StringManager::MakeTimeSpanString(left);
    next_update_time.setIn(1);
}

void UISC_PackageItem::onFrame() {
    if (next_update_time.isDue()) RefreshTime();
}

void UISC_PackageItem::OnBtnSelect() {
    // Works on a copy, as opening a page may lead to a refresh that resets _offer while its
    // function is still running.
    if (const auto offer = _offer) offer->open();
}

}  // namespace tarnhold
