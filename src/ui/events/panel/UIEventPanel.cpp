/*
 * Builds the list of events from the reference tables and the player's own data, and keeps it
 * current while it is open. Setup empties the pooled rows, adds one per event, then decides on the
 * fixed entries for purchases and the beginner package, which come after the rows. onFrame runs
 * Setup again when another row has passed its end. Separately, a list of package ids, loaded by
 * InitUserData and stored by setPrefPackage, decides which packages still count as new.
 */
#include "ui/events/panel/UIEventPanel.h"

#include <charconv>
#include <ranges>
#include <set>

#include "core/services/LocalPref.h"
#include "refdata/shop/RefShop.h"
#include "ui/events/EventKit.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/panel/UIEventPanel_Item.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/settings/UIOption2.h"
#include "userdata/events/EventManager.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

namespace {

bool isBeginnerPackageOnSale() {
    const auto package = userData().premidum_shop_manager()->user_shop_beginner_package;
    return package && package->status == 1;
}

// The player's part in the running event for a first purchase; none without either.
Shared<UserEventIAPFirst> firstPurchase() {
    const auto schedule = events::runningSchedule<RefEventIAPFirstSchedule>();
    return schedule ? findRow(userData().event_manager()->event_iap_first, events::ofEvent(schedule->event_id))
                    : nullptr;
}

// False also when no event is running or the player has no row in it, so a caller that needs to
// tell these apart must check the schedule first.
bool isFirstGiftTaken() {
    const auto own = firstPurchase();
    return own && own->received == 1;
}

}  // namespace

void UIEventPanel::InitSingleton() {
    UIWindow::InitSingleton();
    // The first four are templates that Setup copies into contents_root; the others are single
    // entries that stay hidden until their own check shows them.
    hideEach(item_source, item_source_login, item_source_token, item_login_monthly_reward, item_beginner_package,
             item_league_package, item_first_payment_reward, item_acc_payment_reward);
    setShown(empty_event, true);
}

void UIEventPanel::InitUserData() {
    // Cleared first, so that ids of a player loaded earlier do not stay in the list.
    list_show_package_noti_id.clear();
    const std::string stored = LocalPref::getStringPrivate(Const::prefID_ShowEventPackage, "");
    for (const auto piece : std::views::split(stored, ',')) {
        const std::string digits(piece.begin(), piece.end());
        int id = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), id);
        // A piece counts only if it is a number to its last character. The stored text ends in a
        // comma, so "12,15," splits into "12", "15" and an empty piece, which fails to parse and
        // is skipped.
        if (error == std::errc() && end == digits.data() + digits.size()) addShowPackageID(id);
    }
}

void UIEventPanel::Show() {
    coverIfShown<UIRanking2, UIOption2, UINewMail, UIGuild_Info>();
    background->SnapScreen();
    setShown(background, true);
    Setup();
    UIWindow::Show();
}

void UIEventPanel::Hide() {
    UIWindow::Hide();
    TurnOnManager::Show_UI();
}

void UIEventPanel::Setup() {
    const DateTime now = DateTime::utcNow();
    RemoveAllItems();
    for (const auto& row : UIEventReward2::FindActivatedAttendances())
        list_items
            .add(UIEventReward2::isMonthly(row->id) ? item_login_monthly_reward : item_source_login, contents_root)
            ->Setup(row);
    // Coin events are listed even before they begin, as only their end is checked; the token
    // events below need both bounds.
    for (const auto& [id, row] : allRows<RefEventPanelCoin>())
        if (now < row->time_show_end) list_items.add(item_source, contents_root)->Setup(row);
    for (const auto& [id, row] : allRows<RefEventPanelToken>())
        if (row->time_show_beg <= now && now < row->time_show_end)
            list_items.add(item_source_token, contents_root)->Setup(row);
    for (const auto& [id, row] : allRows<RefEventPanelOnly>()) list_items.add(item_source, contents_root)->Setup(row);
    // Rows that are already over when listed form the baseline for onFrame. With one such row
    // _ended is 1, and only a second one running out leads to a new Setup; without the baseline
    // the list would be rebuilt on every frame.
    _ended = endedItems();
    RefreshEventsNotice();

    // The gifts for all purchases join the list once the one for the first purchase is taken.
    const bool has_first = CheckFirstPaymentReward();
    const bool is_first_open = has_first && !isFirstGiftTaken();
    if (is_first_open) setShown(item_acc_payment_reward, false);
    // The order matters: CheckAccPaymentReward also sets up its entry, and has_first placed before
    // it would cut the evaluation short and skip that. While the first gift is still open it is
    // skipped on purpose, as its entry was hidden above.
    const bool has_purchase_event = is_first_open || CheckAccPaymentReward() || has_first;
    // New rows are added to the same parent, so the fixed entries are moved behind them, the first
    // purchase before the accumulated ones. CheckBeginnerPackage then moves its own entry behind
    // both.
    for (const auto& item : {item_first_payment_reward, item_acc_payment_reward}) item->node()->moveLast();
    const bool has_package = CheckBeginnerPackage();
    setShown(contents_root, has_purchase_event || has_package || !list_items.empty());
    setShown(empty_event, !contents_root->active());
}

int UIEventPanel::endedItems() const {
    return static_cast<int>(std::ranges::count_if(list_items, [](const auto& item) { return item->CheckEndTime(); }));
}

// An event takes its entry with it.
void UIEventPanel::onFrame() {
    // Rebuilding sets _ended anew, so each expiry causes one rebuild.
    if (endedItems() > _ended) Setup();
}

void UIEventPanel::RemoveAllItems() {
    list_items.clear();
}

void UIEventPanel::RefreshEventsNotice() {
    for (const auto& item : list_items) item->RefreshNoti();
}

void UIEventPanel::RefreshEventNotice(int event_id) {
    for (const auto& item : list_items)
        if (item->event_id() == event_id) item->RefreshNoti();
}

bool UIEventPanel::IsActiveAttendance(int attendence_id) {
    const auto own = UIEventReward2::getUserAttendance(attendence_id);
    return own && own->status == Const::Attendance_activated;
}

// ---- the fixed entries

bool UIEventPanel::CheckFirstPaymentReward() {
    const auto schedule = events::runningSchedule<RefEventIAPFirstSchedule>();
    setShown(item_first_payment_reward, schedule != nullptr);
    if (!schedule) return false;
    // Setup resets the entry and hides its overlay, so setFinished has to come after it.
    item_first_payment_reward->Setup(schedule);
    item_first_payment_reward->setFinished(isFirstGiftTaken());
    item_first_payment_reward->RefreshNoti();
    return true;
}

// True between completing the purchase and taking the gift, which is when the entry shows its dot.
bool UIEventPanel::hasFirstPaymentGift() {
    const auto own = firstPurchase();
    return own && own->complete != 0 && own->received != 1;
}

bool UIEventPanel::CheckAccPaymentReward() {
    const auto schedule = events::runningSchedule<RefEventIAPACCSchedule>();
    setShown(item_acc_payment_reward, schedule != nullptr);
    if (!schedule) return false;
    item_acc_payment_reward->Setup(schedule);
    item_acc_payment_reward->RefreshNoti();
    const auto isOurs = events::ofEvent(schedule->event_id);
    // Rewards at the same price form one step, so prices 10, 10 and 50 make two steps, and the
    // entry is finished when the player has two taken rows for this event. The check for an empty
    // table keeps an event without rewards from counting as finished, 0 against 0, while nothing
    // was taken.
    std::set<float> steps;
    for (const auto& reward : rowsWhere<RefEventIAPACCReward>(isOurs)) steps.insert(reward->acc_price);
    const auto& taken = userData().event_manager()->event_iap_acc_reward;
    item_acc_payment_reward->setFinished(!taken.empty() && findRows(taken, isOurs).size() == steps.size());
    return true;
}

bool UIEventPanel::CheckBeginnerPackage() {
    const auto package = userData().premidum_shop_manager()->user_shop_beginner_package;
    // On a server where IsReviewServer holds, the package is offered whatever its status, but it
    // must exist, as its data fills the entry.
    const bool is_offered = isBeginnerPackageOnSale() || (package && userData().IsReviewServer());
    setShown(item_beginner_package, is_offered);
    if (!is_offered) return false;
    item_beginner_package->SetupPackageItem(package);
    item_beginner_package->RefreshNoti();
    item_beginner_package->node()->moveLast();
    return true;
}

bool UIEventPanel::CheckLeaguePackage() {
    // The setup itself switches the node on or off, so the answer is read back from the node.
    item_league_package->SetupLeaguePackageItem();
    if (item_league_package->node()->active()) item_league_package->node()->moveLast();
    return item_league_package->node()->active();
}

// ---- the notices of packages

void UIEventPanel::RefreshPackageNotice() {
    item_beginner_package->RefreshNoti();
    item_league_package->RefreshNoti();
}

void UIEventPanel::RefreshPackageNotice(int product_type) {
    if (product_type == GameConst::Purchase::ProductType::BeginnerPackage) item_beginner_package->RefreshNoti();
    if (product_type == GameConst::Purchase::ProductType::LeaguePackage) item_league_package->RefreshNoti();
    // Stored whatever the type, so ids added before this call are kept for the next session.
    setPrefPackage();
}

// Writes each id followed by a comma, the form that InitUserData reads back.
void UIEventPanel::setPrefPackage() const {
    std::string stored;
    for (const int id : list_show_package_noti_id) stored += std::to_string(id) + ",";
    LocalPref::setStringPrivate(Const::prefID_ShowEventPackage, stored);
}

// True means the package has not been shown yet, so its notice is due.
bool UIEventPanel::isShowPackageNoti(int package_id) const {
    return std::ranges::count(list_show_package_noti_id, package_id) == 0;
}

// Adding an id twice has no effect, which keeps the stored text from growing.
void UIEventPanel::addShowPackageID(int package_id) {
    if (isShowPackageNoti(package_id)) list_show_package_noti_id.push_back(package_id);
}

// Works from the data and not from the entries, so it can answer before the list was ever set up.
// Packages listed only because of IsReviewServer do not count here.
bool UIEventPanel::getPackageNoticeState() const {
    const auto isNew = [this](const RefLeaguePackage& package) {
        return UIEventPanel_Item::isOnSale(package) && isShowPackageNoti(package.league_ref_id);
    };
    return (isBeginnerPackageOnSale() && isShowPackageNoti(UserShopBeginnerPackage::package_id)) ||
           firstRow<RefLeaguePackage>(isNew);
}

}  // namespace tarnhold
