/*
 * Has the server renew the lobby's contents when their time has run out. Each content is a bit:
 * isOver tells whether it has expired, check adds the reasons to wait, and refresh sends the
 * request, with beforeMerge and afterMerge acting around the merge of the answer. _send_mask holds
 * the bits already asked for, so the pass of every second doesn't repeat a request. The league
 * season takes its own way through SendChangeSeasonInfo and onSeasonChanged, because its end
 * screen and a waiting caller depend on it.
 */
#include "match/client/MatchClientFactory.h"
#include "refdata/lobby/RefBuff.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/RefDataManager.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/framework/Kit.h"
#include "ui/framework/popups/UIPopupRoot.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/road/UISelectMilestone.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIChellengeModeRank.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/Answers.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/shop/vip/UIMembershipReward.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/BurningEventDataManager_Client.h"
#include "userdata/events/EventManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchScheduleManager.h"
#include "userdata/modes/ChallengeBestMatchManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/player/SharedDataManager.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/rewards/BuffManager.h"
#include "userdata/rewards/VIPManager.h"
#include "userdata/shop/PremiumShopManager.h"
#include "userdata/skins/SkinManager_Client.h"
#include "userdata/social/ProfileManager.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {
namespace {
namespace timed {

using namespace GameConst::TimeBasedContentType;
using Answer = const MsgPackMessage&;

constexpr TimeSpan zero;

PremiumShopManager& shop() {
    return *userData().premidum_shop_manager();
}

// No rows means false, so an empty table never causes a request.
template <class T, class Test>
bool anyRow(const RowMap<T>& rows, Test test) {
    return std::ranges::any_of(rowsIn(rows), [&](const Shared<T>& row) { return test(*row); });
}

// Goes through the screen's own close button handler, so whatever that does on closing happens
// here too. A screen that isn't shown is left alone.
template <class Screen>
void closeIfShown() {
    if (Screen::isShown()) Screen::instance()->OnBtnClose();
}

template <class T>
void takeSharedRows(Answer answer, std::string_view table) {
    userData().shared_data_manager()->Update(rowsOfAnswer<T>(answer, table));
}

// ---- whether a content has run out; one without its row hasn't

bool isAttendanceOver() {
    // Nothing counts as over while the player still has to choose a name. After that only the
    // first activated event is looked at; one without a row for this player isn't over either.
    if (UITutorial_TEST::instance()->isRemainNickNameChange()) return false;
    const auto events = UIEventReward2::instance()->FindActivatedAttendances();
    if (events.empty()) return false;
    const auto row = userData().attendance_manager()->dic_user_attendance.get(events.front()->id);
    return row && row->next_remain_time() <= zero;
}

// An expired buff is reported only if its design has role 1 and is active. An id of 0 counts as no
// buff.
bool isBuffOver(const UserBuff& buff) {
    if (buff.buff_id == 0 || buff.expire_remain_time() > zero) return false;
    const auto design = RefDataManager::GetRefData<RefBuff>(buff.buff_id);
    return design && design->role == 1 && design->activate;
}

// Only reads, so it can be asked at any time. Some contents keep a span that runs down to zero,
// others a moment that is compared with UTC. The limits differ: with exactly zero left, the league
// season isn't over yet, but the match schedule is.
bool isOver(std::uint32_t content) {
    UserDataManager& user = userData();
    // Turns a missing row into false before the test can touch it.
    const auto holds = [](const auto& row, auto test) { return row && test(*row); };
    const DateTime now = DateTime::utcNow();
    switch (content) {
        case season_seq:
            return user.RemainNextSeasonTime() < zero;
        case challenge_season_seq:
            // The flag counts as run out whatever the clock says, so it has to be cleared after a
            // renewal, or the content would be asked for again and again.
            return user.RemainNextChellengeSeasonTime() < zero || user.IsChangeSeasonChellenge;
        case attendance:
            return isAttendanceOver();
        case crown_package_expired:
            return holds(shop().user_crown_package,
                         [](auto& row) { return row.status == 1 && row.sell_end_time() <= zero; });
        case shop_season_seq:
            return user.RemainNextShopSeasonTime() < zero;
        case skin_discount_season_seq:
            return user.RemainNextSkinSeasonTime() <= zero;
        case match_schedule:
            return UIMain::instance()->update_match_schedule && user.RemainMatchSchedule() <= zero;
        case buff_expire_confirm:
            return anyRow(user.buff_manager()->dic_user_buff, isBuffOver);
        case penalty_guard:
            return holds(user.league_data_manager()->penalty_guard(),
                         [](auto& row) { return row.reset_remain_time() < zero; });
        case battle_pass:
            return user.getBattlePassRefreshRemainTime() <= zero || user.IsChangeSeasonBattlePass;
        case coop_pve:
            return user.RemainNextSeasonTime_CoopPve() <= zero;
        case coop_pve_ticket_refill:
            // Compared with the present moment, so this value is a point in time and not a span,
            // whatever its name says.
            return holds(user.coop_pve_manager()->user_coop_pve,
                         [&](auto& row) { return row.daily_ticket_next_update_remain_time <= now; });
        case daily_package_shop:
            return holds(shop().user_shop_daily_package, [&](auto& row) { return row.next_update_time < now; });
        case daily_card_shop:
            return holds(shop().user_shop_daily_product, [&](auto& row) { return row.next_event_time < now; });
        case legend_starter_package_expired:
            return holds(shop().user_shop_legend_starter_package,
                         [](auto& row) { return row.status == 1 && row.remainTime() <= zero; });
        case membership:
            return anyRow(shop().dic_user_shop_member_ship, [&](auto& row) { return row.next_refresh_time < now; });
        case vip_daily_reward:
            return holds(user.vip_manager()->user_vip_daily_point,
                         [&](auto& row) { return row.next_rewardable_date <= now; });
        case event_token_daily_reset:
            return anyRow(user.event_manager()->event_token_map,
                          [](auto& row) { return row.isShopOpen() && row.remain_next_update_time() <= zero; });
        case guild_cardsupport_daily_reset:
            return user.guild_data_manager()->user_guild_cardsupport->daily_reset_remain_time() < zero;
        case coop_pve_daily_free_card:
            return user.getCoopDailyCardResetTime() <= zero;
        // match_reward_refill ends up here, so check() would never ask for it; it needs the direct
        // call in SendMatchRewardRefill.
        default:
            return false;
    }
}

// In the order of the pass.
constexpr std::uint32_t checked[]{season_seq,
                                  challenge_season_seq,
                                  attendance,
                                  crown_package_expired,
                                  shop_season_seq,
                                  skin_discount_season_seq,
                                  match_schedule,
                                  buff_expire_confirm,
                                  penalty_guard,
                                  battle_pass,
                                  coop_pve,
                                  coop_pve_ticket_refill,
                                  daily_package_shop,
                                  daily_card_shop,
                                  legend_starter_package_expired,
                                  membership,
                                  vip_daily_reward,
                                  event_token_daily_reset};

// Only check() heeds this mask. Requests made straight through refresh or a Send method go out
// even when a match is near.
constexpr std::uint32_t not_before_a_match =
    season_seq | challenge_season_seq | shop_season_seq | skin_discount_season_seq | match_schedule;

// These aren't asked for again before the next entry into the lobby, or until the answer has renewed them.
constexpr std::uint32_t pending_after_success = attendance;
// Contents missing here lose their bit after a failure, so the next pass, a second later, asks
// again if they are still over. buff_expire_confirm is one of those; a failed daily_card_shop
// stays quiet.
constexpr std::uint32_t pending_after_failure =
    attendance | match_schedule | daily_card_shop | daily_package_shop | membership | vip_daily_reward;

// ---- what its renewal brings about

void warnOfEndedCombo() {
    const auto package = shop().user_crown_package;
    if (!package) return;
    for (const int id : package->package_product_ref_id) {
        const auto product = RefDataManager::GetRefData<RefShop>(id);
        if (product && product->crown_package_step() == package->step_seq && product->type == 4)
            return UIInform::Single(UIInform::Type_Warn, uiText("MAIL_SHOP_COMBO_WARNING"), true);
    }
}

void closeCoopScreens() {
    closeIfShown<UICoopEditSlot>();
    closeIfShown<UICoopInfo>();
}

// For work that has to happen while the player's data is still as it was before this answer.
void beforeMerge(std::uint32_t content, Answer answer) {
    if (content == crown_package_expired) warnOfEndedCombo();
    if (content == shop_season_seq) shop().SeasonChange();
    if (content == skin_discount_season_seq) {
        takeSharedRows<ClientSkinDiscount>(answer, "client_skin_discount");
        takeSharedRows<ClientEmoticonDiscount>(answer, "client_emoticon_discount");
    }
}

// Brings the screens in line with the merged data. Where a season's remaining time is stored, the
// renewing call after it takes no argument, so the order of the two has to stay.
void afterMerge(std::uint32_t content, Answer answer) {
    UserDataManager& user = userData();
    // A lambda, so the field is read only for the contents whose case asks for it.
    const auto remainTime = [&] { return answer.getLong("remain_time"); };
    switch (content) {
        case challenge_season_seq:
            user.RamainTickToChangeChellengeSeason = remainTime();
            user.NextSeasonTimeRenew_Chellenge();
            closeIfShown<UIProfile>();
            ProfileManager::instance()->RemoveProfile();
            ChallengeBestMatchManager::instance()->RemoveReplay();
            closeIfShown<UIChellengeModeRank>();
            if (UIChallengeModeInfo::isShown()) UIChallengeModeInfo::instance()->updateUserRecord();
            if (UISelectCardDeck::isShown()) UISelectCardDeck::instance()->showSeasonsHero();
            return UISeasonEndChallenge::instance()->showIfOver(answer);
        case attendance:
            closeIfShown<UIEventReward2>();
            return void(hideIfShown<UIEventPanel>());
        case crown_package_expired:
            if (UINewCashShop::isShown()) UINewCashShop::instance()->Setup();
            return;
        case shop_season_seq:
            user.RamainTickToShopSeason = remainTime();
            user.NextSeasonTimeRenew_Shop();
            return UINewCashShop::instance()->OnOffersChanged();
        case skin_discount_season_seq:
            user.RamainTickToSkinDiscount = remainTime();
            user.NextSeasonTimeRenew_Skin();
            return SkinManager_Client::instance()->RefreshSellState();
        case match_schedule:
            takeSharedRows<ClientMatchSchedule>(answer, "client_match_schedule");
            return user.match_schedule_manager()->UpdateSchedule();
        case battle_pass:
            user.RamainTickToChangeBattlePassSeason = remainTime();
            user.NextSeasonTimeRenew_BattlePass();
            // isOver treats this flag as run out, so leaving it set would bring a new request with
            // every pass.
            user.IsChangeSeasonBattlePass = false;
            if (const auto gauge = UIMainBattle3::instance()->shortcut_battlepass) gauge->Refresh();
            if (UIBattlePass2::isShown()) UIBattlePass2::instance()->refreshUI();
            return;
        case coop_pve:
            user.RamainTickToChangeCoopPveSeason = remainTime();
            user.NextSeasonTimeRenew_CoopPve();
            // Startup asks for this season whenever the flag is set; clearing it here spares the
            // next entry that request.
            user.IsChangeSeasonCoopPve = false;
            return closeCoopScreens();
        case coop_pve_ticket_refill:  // comes with another card of the day
            if (UICoopEditSlot::isShown()) UICoopEditSlot::instance()->showNewDailyCard();
            if (UICoopInfo::isShown()) UICoopInfo::instance()->refreshCardItem();
            return;
        case coop_pve_daily_free_card:
            return closeCoopScreens();
        case daily_card_shop:
            UICashShop_DailyCorner::instance()->ForceRefreshDailySingle();
            return UINewCashShop::instance()->OnOffersChanged();  // sales end with a day
        case membership:
            return UIMembershipReward::instance()->Check_N_Show();
        case vip_daily_reward:
            return UIVIPInfo::instance()->UpdatedDailyRewardable();
        case guild_cardsupport_daily_reset:
            user.guild_data_manager_client()->RefreshSupportLeague();
            UIGuild_CardView::instance()->RefreshRequest();
            return UIGuild_CardView::instance()->RefreshDesc();
    }
}

}  // namespace timed
}  // namespace

// Any open popup counts, whatever it is about, so a forgotten box also holds back the contents in
// not_before_a_match.
bool UIMain::isMatchNear() {
    return UISearchOpponent::isShown() || UIPopupRoot::newest() || MatchClientFactory::getSingleton()->isPlaying();
}

// The timer is set first, so the next pass comes even if something below fails.
void UIMain::CheckTimeBasedContent() {
    _next_update_one_second.setIn(1);
    for (const std::uint32_t content : timed::checked) check(content);
    // As long as show_product stays set, this is tried again with every pass.
    if (UIEventReward2::instance()->show_product) UIEventReward2::instance()->ProductAttendance();
    BurningEventDataManager_Client::instance()->UpdateDateTimeState();
}

// The pending bit is tested first, which spares the look at the rows. A content held back by a
// match gets no bit, so the next pass tries it again: a shop season that ends while a popup is
// open is asked for within about a second of its closing.
void UIMain::check(std::uint32_t content) {
    if (isPending(content) || !timed::isOver(content)) return;
    if ((content & timed::not_before_a_match) && isMatchNear()) return;
    // refresh has no steps for the league season, neither before nor after the merge, so it must
    // not go that way.
    if (content == timed::season_seq)
        SendChangeSeasonInfo();
    else
        refresh(content);
}

// Sends without asking whether the content is over or pending; check() is the way with those
// tests.
void UIMain::refresh(std::uint32_t content) {
    using namespace timed;
    const auto release = [this, content](Answer answer) {
        // All other bits survive, because ~content has them set. With content 0100, the mask is
        // 1011 if the content isn't in the chosen set, which clears its bit, and 1111 if it is,
        // which keeps it.
        _send_mask &= ~content | (answer.failed() ? pending_after_failure : pending_after_success);
        // Kept after a failure, so that isOver goes on reporting the content and it is asked for
        // again.
        if (content == challenge_season_seq && answer.succeeded()) userData().IsChangeSeasonChellenge = false;
        if (content == skin_discount_season_seq) userData().IsChangeSeasonSkin = false;
    };
    // Has to be set before sending, or the next pass would send a second request while the first
    // is under way.
    _send_mask |= content;
    const auto follow = [this, content](Answer answer) {
        // Matters for attendance, which release leaves pending after a success. If the merged row
        // has a new time ahead, the bit goes and the next expiry can be asked for; if the row is
        // still over, the bit stays and stops a request every second.
        if (!isOver(content)) _send_mask &= ~content;
        afterMerge(content, answer);
    };
    HttpClient::RefreshTimeBasedContent(
        content, inBackground(this, {.always = release,
                                     .before_merge = [content](Answer answer) { beforeMerge(content, answer); },
                                     .then = follow}));
}

// postJob is optional. It runs once the season has been dealt with, or at once if the request is
// refused, so a caller who waits for it isn't left hanging.
void UIMain::SendChangeSeasonInfo(std::function<void()> postJob) {
    const auto giveUp = [postJob] {
        UISeasonEnd::instance()->is_product = false;
        if (postJob) postJob();
        userData().IsChangeSeason = false;
    };
    // These show the old season.
    const auto makeWay = [] {
        timed::closeIfShown<UISelectMilestone>();
        timed::closeIfShown<UILeagueMilestones>();
        timed::closeIfShown<UIBattlePass2>();
    };
    // Raised before sending, so that whoever waits for the season's end, such as TestShowProduct,
    // also waits for the answer. Each way out has to lower it again unless the end screen is
    // shown.
    UISeasonEnd::instance()->is_product = true;
    _send_mask |= timed::season_seq;
    // The bit goes whatever the answer is, so unlike some contents in refresh, a season that is
    // still over can be asked for again with the next pass.
    HttpClient::RefreshTimeBasedContent(
        timed::season_seq,
        inBackground(this, {.always = [this] { _send_mask &= ~timed::season_seq; },
                            .refused = giveUp,
                            .before_merge = makeWay,
                            .then = [this, postJob](timed::Answer answer) { onSeasonChanged(answer, postJob); }}));
}

// With a postJob the season is always carried through. Without one it gives way if it is over by
// the clock and the lobby is hidden or a match is near.
void UIMain::onSeasonChanged(const MsgPackMessage& answer, const std::function<void()>& postJob) {
    UserDataManager& user = userData();
    // A match or a replay that has begun meanwhile comes first. Then this is asked for again.
    if (!postJob && timed::isOver(timed::season_seq) && (!isShown() || isMatchNear()))
        return void(UISeasonEnd::instance()->is_product = false);
    // Not reached when a match goes first. The old time then stays, isOver remains true, and a
    // later pass asks again.
    user.RamainTickToChangeSeason = answer.getLong("remain_time");
    user.NextSeasonTimeRenew();

    const auto season_end = UISeasonEnd::instance();
    // A player who has yet to open their first pack hears of it at a later entry.
    const bool is_postponed = UITutorial_TEST::instance()->isRemainCardUnpack();
    if (is_postponed) {
        season_end->is_product = false;
    } else {
        // The score, the league and the rank screen are set before Show, so the end screen opens
        // on the merged values.
        season_end->cur_score = user.league()->cur_point;
        user.league()->UpdateLeagueID();
        UIRankUp::instance()->InitLeaugeId();
        // A failure in the rewards or the screen must not keep postJob and the flag below from
        // their turn.
        guarded("the end of the season", [&] { season_end->Show(rewardsOf(answer)); });
        if (!UISeasonEnd::isShown()) season_end->is_product = false;  // nobody waits for one that has failed
    }
    if (postJob) postJob();
    // When postponed, the flag stays set, and Startup asks for the season again at a later entry.
    if (!is_postponed) user.IsChangeSeason = false;
}

void UIMain::SendBattlePassChangeSeasonInfo() {
    refresh(timed::battle_pass);
}

void UIMain::SendCoopPveChangeSeasonInfo() {
    refresh(timed::coop_pve);
}

// No step before or after the merge belongs to this content, so its whole effect is the merged
// answer.
void UIMain::SendMatchRewardRefill() {
    refresh(timed::match_reward_refill);
}

// Not part of the pass of every second, so it happens only when called. It still does nothing
// while the content is pending or not over.
void UIMain::CheckGuildCardSupportDailyReset() {
    check(timed::guild_cardsupport_daily_reset);
}

void UIMain::CheckCoopDailyFreeCard() {
    check(timed::coop_pve_daily_free_card);
}

// Two contents with a bit each, so one call can send two requests, and either may be pending
// without holding up the other.
void UIMain::CheckCoopPve() {
    check(timed::coop_pve);
    check(timed::coop_pve_ticket_refill);
}

// False while the season's request is under way, even though the season is over, so a caller
// doesn't start a second one.
bool UIMain::CheckSeasonEndWhenLogin() const {
    return timed::isOver(timed::season_seq) && !isPending(timed::season_seq);
}

}  // namespace tarnhold
