/*
 * Fills one banner for any kind of event or package. Each setup starts from Init, directly or
 * through showPanel, and then stores in _event what a tap opens, when the entry ends and how its
 * notice is found. RefreshNoti and OnBtnClick only run these stored functions, so they need not
 * know the kind of event. Whatever a setup adds to _event must follow Init, which clears it.
 */
#include "ui/events/panel/UIEventPanel_Item.h"

#include <ranges>

#include "core/codec/JsonObject.h"
#include "engine/device/Device.h"
#include "net/config/CDNConfig.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/shop/RefShop.h"
#include "refdata/text/LocalText.h"
#include "ui/events/Countdown.h"
#include "ui/events/EventKit.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/panel/UIAccPaymentReward.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/panel/UIEventShop.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UISaleItem.h"
#include "userdata/events/EventManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

namespace {

// Values of onclick_type; with any other value showPanel leaves the tap without an action.
constexpr int click_opens_screen = 1, click_opens_link = 2;
constexpr int shows_end_time = 1;

// The style is a JSON object in square brackets.
std::string bannerStyle(const RefEventPanel& row, const std::string& member) {
    std::string text = row.banner_styles;
    // Every bracket becomes a blank, so [{"text":"A"}] is read as the plain object {"text":"A"}.
    // Brackets inside a value are blanked as well. Text that does not parse gives an empty string.
    std::ranges::replace_if(text, [](char letter) { return letter == '[' || letter == ']'; }, ' ');
    const JsonObject style(text);
    return style ? style.getString(member) : "";
}

// No value means that the line is hidden, as for an event without a real end; an event that is
// over shows a dash instead.
std::optional<std::string> timeLeftOf(const RefEventPanel& row) {
    const TimeSpan left = timeUntil(row.time_show_end);
    if (events::isOpenEnded(left)) return std::nullopt;
    return left > TimeSpan() ? uiText("MAIL_REMAIN_TIME", StringManager::MakeTimeSpanString(left)) : "-";
}

// With a limit of 2, the second purchase makes this true; a player without a row for the league
// has bought nothing.
bool isBoughtUp(const RefLeaguePackage& package) {
    return findRow(userData().premidum_shop_manager()->user_league_package, [&](const UserLeaguePackage& own) {
               return own.league_ref_id == package.league_ref_id && own.purchase_count >= package.purchase_limit;
           }) != nullptr;
}

}  // namespace

void UIEventPanel_Item::Init() {
    // Rows are set up again and again, so the old functions must go, or a tap could open the
    // previous event. The texts and the button's state are not reset here.
    _event = {};
    setShown(img_web, false);
    setShown(tr_noti, false);
    setShown(img_overlay, false);
}

void UIEventPanel_Item::showPanel(const RefEventPanel& row, std::string title, std::string body,
                                  std::function<void()> open_screen) {
    Init();
    // Id and end are what the panel uses to find an entry and to notice that it is over.
    _event.id = row.id;
    _event.end = row.time_show_end;
    if (row.onclick_type == click_opens_screen) _event.open = std::move(open_screen);
    // The link is copied into the function, as row is only a reference and the tap comes later.
    if (row.onclick_type == click_opens_link) _event.open = [link = row.onclick_link] { engine::openAddress(link); };
    txt_title->text = std::move(title);
    // The body is passed through localText, while the title is shown as given.
    txt_body->text = localText(body);
    showTime(row.time_show_type == shows_end_time ? timeLeftOf(row) : std::nullopt);
}

void UIEventPanel_Item::showTime(std::optional<std::string> line) {
    setShown(txt_end_time, line.has_value());
    setShown(base_time, line.has_value());
    txt_end_time->text = line.value_or("");
}

void UIEventPanel_Item::showPeriod(DateTime begin, DateTime end) {
    const auto date = [](DateTime utc) { return inLocalTime(utc).ToString(uiText("DATE_FORMAT")); };
    // No end is stored in _event here, so CheckEndTime stays false for entries that show a period.
    if (events::isOpenEnded(timeUntil(end))) return showTime(std::nullopt);
    showTime(formatText("{0} ~ {1}", date(begin), date(end)));
}

// ---- events

void UIEventPanel_Item::Setup(const Row<RefEventPanelAttendance>& row) {
    const auto board = UIEventReward2::GetRefAttendance(row->id);
    const bool is_monthly = UIEventReward2::isMonthly(row->id);
    const bool is_for_return = board && board->option_condition == GameConst::Attendance::OptCondition::cameback;
    // The state of the attendance is checked at the tap and not at setup, as it can change while
    // the list is open.
    showPanel(*row, "", uiText(UIEventReward2::titleKey(row->id)), [row] {
        if (UIEventPanel::IsActiveAttendance(row->id)) UIEventReward2::showBoard(row);
    });
    // Picture 2 is for monthly boards, 1 for boards on the condition cameback, and 0 for the rest;
    // monthly wins when both hold.
    Icons::GetAttendanceBanner(is_monthly ? 2 : is_for_return ? 1 : 0, into(img_event));
    _event.is_daily_board = !is_monthly;
    _event.has_notice = [id = row->id] { return UIEventReward2::hasClaimableDay(id); };
}

void UIEventPanel_Item::Setup(const Row<RefEventPanelCoin>& row) {
    const auto event = RefDataManager::GetRefData<RefEventCoin>(row->id);
    const std::string name = event ? UIEventShop::nameOf(row->id) : "";
    // An event missing from RefEventCoin still gets a row, with its id as title, the calendar
    // picture and a tap that does nothing.
    showPanel(*row, name.empty() ? formatText("# 코인 Event ID {0}", row->id) : name, row->banner_styles, [event] {
        if (event) UIEventShop::instance()->Show(event);
    });
    setSprite(img_event, event ? event->icon_coin : "calendar");
}

void UIEventPanel_Item::Setup(const Row<RefEventPanelToken>& row) {
    showPanel(*row, StringManager::GetEventPlateName(row->id), bannerStyle(*row, "text"),
              [] { UIEventPlate::instance()->Show(); });
    _event.has_notice = [id = row->id]() -> std::optional<bool> {
        const auto token = userData().event_manager()->GetValidUserEventToken();
        // If the player's valid token belongs to another event or there is none, the answer is
        // empty and the dot stays as it was; after a setup that means hidden.
        return token && token->event_id == id ? std::optional(token->count > 0) : std::nullopt;
    };
}

void UIEventPanel_Item::Setup(const Row<RefEventPanelOnly>& row) {
    showPanel(*row, formatText("# 패널 전용 Event ID {0}", row->id), row->banner_styles, {});
    setSprite(img_event, "calendar");
    // Replaces what showPanel chose, so a tap opens the link whatever onclick_type says.
    _event.open = [row] { engine::openAddress(row->onclick_link); };
    // Without an end the entry never counts as over and causes no rebuild.
    _event.end = {};
}

void UIEventPanel_Item::Setup(const Row<RefEventPanelBurning>& row) {
    // Of a boost, the show type tells the kind of match.
    showPanel(*row, formatText("# 버닝 Event ID {0}", row->id), bannerStyle(*row, "text"),
              [kind = row->time_show_type] {
                  namespace BurnType = GameConst::EventBurning::BurnType;
                  // Both coop boosts and the ranked gold boost close the list, but only coop goes
                  // on to open UICoopInfo, and only if checkCoopFirstMatch is false.
                  const bool is_coop = kind == BurnType::Coop_PvE_Bonus_Token || kind == BurnType::Coop_PvE_Free_Play;
                  if (is_coop || kind == BurnType::Ranked_Bonus_Gold) UIEventPanel::instance()->Hide();
                  if (is_coop && !userData().checkCoopFirstMatch()) UICoopInfo::instance()->Show();
              });
    // showPanel read time_show_type as the choice of time line, which it is not for a boost, so
    // the line is written again here.
    showTime(timeLeftOf(*row));
    _event.end = {};
    setShown(img_web, true);
    const std::string image = bannerStyle(*row, "image");
    // An empty name is passed on as it is, since makeURL_Notice would turn it into an address
    // without a picture.
    img_web->Setup(image.empty() ? image : CDNConfig::makeURL_Notice(true, image));
}

// ---- purchases and packages

void UIEventPanel_Item::Setup(const Row<RefEventIAPFirstSchedule>& schedule) {
    Init();
    showPeriod(schedule->event_begin, schedule->event_end);
    _event.open = [schedule] { UIEventPackage::instance()->ShowPaymentReward(schedule); };
    _event.has_notice = UIEventPanel::hasFirstPaymentGift;
}

void UIEventPanel_Item::Setup(const Row<RefEventIAPACCSchedule>& schedule) {
    Init();
    txt_title->text = uiText("EVENT_BANNER_ACCUMULATE_PURCHASE_DESC");
    txt_body->text = uiText("EVENT_ACCUMULATE_PURCHASE_TITLE");
    showPeriod(schedule->event_begin, schedule->event_end);
    _event.open = [schedule] { UIAccPaymentReward::instance()->Show(schedule->event_id); };
    _event.has_notice = UIAccPaymentReward::hasGift;
}

void UIEventPanel_Item::setFinished(bool finished) {
    // Init does not restore the button, so this must also be called with false to make a finished
    // entry usable again.
    node()->get<Button>()->interactable = !finished;
    setShown(img_overlay, finished);
}

void UIEventPanel_Item::SetupPackageItem(const Shared<UserShopBeginnerPackage>& package) {
    Init();
    const auto offer = RefShop::GetRefShopFromType_ID(8, package->package_id);
    ui_sale_item->Setup(offer ? offer->str_param2 : "");
    // Despite its name, sell_end_time gives the span that is left and not a moment. Added to the
    // present time it gives the end: 2 hours left at 10:00 means 12:00.
    const TimeSpan left = package->sell_end_time();
    showTime(left > TimeSpan() ? std::optional(uiText("MAIL_REMAIN_TIME", StringManager::MakeTimeSpanString(left)))
                               : std::nullopt);
    _event.end = DateTime::utcNow() + left;
    _event.open = [package] { UIEventPackage::instance()->ShowBeginnerPackage(package); };
    _event.has_notice = [] { return UIEventPanel::instance()->isShowPackageNoti(UserShopBeginnerPackage::package_id); };
}

bool UIEventPanel_Item::isOnSale(const RefLeaguePackage& package) {
    const auto league = userData().league();
    // The best league of the season counts if there is one, otherwise the current league. With a
    // best of 5 and a current 3, packages up to league 5 can be on sale, so dropping down does not
    // take them away.
    const int reached =
        league->total_season_max_league_ref_id > 0 ? league->total_season_max_league_ref_id : league->cur_league_ref_id;
    return package.league_ref_id <= reached && userData().premidum_shop_manager()->isPossibleBuyLeaguePackage(
                                                   package.league_ref_id, package.purchase_limit);
}

void UIEventPanel_Item::SetupLeaguePackageItem() {
    Init();
    const auto packages = rowsWhere<RefLeaguePackage>(
        [](const RefLeaguePackage& package) { return isOnSale(package) || userData().IsReviewServer(); });
    std::string discount;
    for (const auto& package : packages)
        if (!isBoughtUp(*package)) discount = package->discount_rate;
    ui_sale_item->Setup(discount);
    node()->setActive(!packages.empty());
    // Leaves the entry hidden and, after Init, without tap or notice.
    if (packages.empty()) return;
    _event.open = [packages] { UIEventPackage::instance()->ShowLeaguePackage(packages); };
    // One package not seen yet is enough to light the dot.
    _event.has_notice = [packages] {
        return std::ranges::any_of(packages, [](const auto& package) {
            return UIEventPanel::instance()->isShowPackageNoti(package->league_ref_id);
        });
    };
}

void UIEventPanel_Item::RefreshNoti() {
    // The dot changes only when there is a function and it gives a value; otherwise its last state
    // stays.
    if (const auto notice = _event.has_notice ? _event.has_notice() : std::nullopt) setShown(tr_noti, *notice);
}

void UIEventPanel_Item::OnBtnClick() {
    // A copy is called, so that the function stays alive if running it leads to a new setup that
    // clears _event.
    if (const auto open = _event.open) open();
}

}  // namespace tarnhold
