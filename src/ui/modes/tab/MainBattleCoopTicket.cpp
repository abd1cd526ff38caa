/*
 * Keeps the co-op ticket display in step with the player's data. Nothing notifies it of changes:
 * onFrame compares the cached counts and VIP level with the live ones and redraws on a difference.
 * A redraw runs from Refresh() through the buyable-count setter to RefreshStateText(), which picks
 * between the count, the offer to buy and the countdown. The static functions read the same data
 * for callers that have no widget, and expect the user data to be loaded.
 */
#include "ui/modes/tab/MainBattleCoopTicket.h"

#include <cmath>

#include "core/time/DateTime.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefDataManager.h"
#include "ui/modes/ModeKit.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/BurningEventDataManager_Client.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {

namespace {

// The config table is read by the hash of a setting's name, so the spelling here has to match the
// config exactly.
constexpr int cfg_key_daily_chargable_ticket_count = hash31("coop.pve.ticket.max");
constexpr int cfg_key_daily_buy_limit = hash31("coop.pve.ticket.daily.buy.limit");
constexpr int burning_free_play = 3;

// The purchase count and the refill time are read through user_coop_pve without a further check,
// so the refreshes test this first and do nothing until the data is there.
bool hasTicketRows() {
    return UserDataManager::is_instance_created() && userData().coin() && userData().coop_pve_manager()->user_coop_pve;
}

// Used as the number of purchases still open today, not as the number already made: 0 hides the
// buy button.
int purchasesLeft() {
    return userData().coop_pve_manager()->user_coop_pve->daily_buy_ticket_count;
}

// The general limit plus the bonus of the VIP level: 3 from the config and 2 from VIP give 5. A
// level without a benefits row adds nothing.
int purchasesADay() {
    const auto benefits = RefDataManager::GetRefData<RefVIPBenefits>(userData().vip_manager()->vip_level());
    return MainBattleCoopTicket::daily_buy_limit() + (benefits ? toInt32(benefits->daily_buy_ticket_limit) : 0);
}

// Makes the six digits for a <color=#...> tag and drops alpha. A part of 0.5 becomes 127.5, is
// rounded to 128 and written as "80", high digit first. The clamp keeps the index inside the 16
// digits.
std::string rgbDigits(Color color) {
    std::string digits;
    for (const float part : {color.r, color.g, color.b})
        for (const int shift : {4, 0})
            digits += "0123456789ABCDEF"[std::lround(std::clamp(part, 0.0f, 1.0f) * 255) >> shift & 15];
    return digits;
}

}  // namespace

int MainBattleCoopTicket::daily_chargable_max_ticket() {
    return RefCoopPvEConfig::GetValueInt(cfg_key_daily_chargable_ticket_count);
}

int MainBattleCoopTicket::daily_buy_limit() {
    return RefCoopPvEConfig::GetValueInt(cfg_key_daily_buy_limit);
}

int MainBattleCoopTicket::user_vip_benefit_daily_playable_count() {
    const auto benefits = RefDataManager::GetRefData<RefVIPBenefits>(userData().vip_manager()->vip_level());
    // nearbyint follows the current rounding mode, by default halves to even, so 2.5 gives 2.
    return benefits ? toInt32(std::nearbyint(benefits->coop_ticket_max)) : 0;
}

int MainBattleCoopTicket::remain_coop_ticket_count() {
    return userData().coin()->remain_ticket_count();
}

int MainBattleCoopTicket::remain_ticket_chargable_count() {
    return userData().coin()->coop_ticket_bought;
}

// A held ticket is enough, and so is a running free-play event when no ticket is left.
bool MainBattleCoopTicket::paysForWaves() {
    return remain_coop_ticket_count() > 0 ||
           BurningEventDataManager_Client::instance()->HasEventType(burning_free_play);
}

void MainBattleCoopTicket::GetPurchaseInfo(int& payment_type, int& amount) {
    // The price belongs to the player's current league, so it can change when the league does.
    const auto league = userData().league()->cur_ref_league();
    payment_type = league->coop_ticket_payment_type;
    amount = league->coop_ticket_payment_amount;
}

void MainBattleCoopTicket::onFrame() {
    if (!hasTicketRows()) return;
    // Goes before the count check, so that a redraw below already uses the new maximum.
    if (vip_revision != userData().vip_manager()->vip_level()) RefreshStaticInfo();
    if (_remain_count != remain_coop_ticket_count() || _remain_buyable_count != purchasesLeft()) Refresh();
    // The countdown moves without any count changing, so it is rewritten each frame while its
    // panel is active.
    if (root_empty_remain->active()) RefreshRemainTime();
}

void MainBattleCoopTicket::RefreshState() {
    if (!hasTicketRows()) return;
    // The event flag is read here and kept; the redraws that onFrame starts reuse it.
    has_burning_unlimnit_ticket = BurningEventDataManager_Client::instance()->HasEventType(burning_free_play);
    Refresh();
}

void MainBattleCoopTicket::Refresh() {
    if (!hasTicketRows()) return;
    // Stored directly, not through its setter, because the next call redraws with both counts in
    // place and one redraw is enough.
    _remain_count = remain_coop_ticket_count();
    set_remain_buyable_count(purchasesLeft());
}

void MainBattleCoopTicket::RefreshStateText() {
    // With 0 tickets and 0 purchases the countdown shows; with 0 and 2, the offer and the buy
    // button; with 5 and 0, just the count. During free play all three nodes are hidden.
    const bool used_up = _remain_count == 0 && _remain_buyable_count == 0;
    root_empty_remain->setActive(!has_burning_unlimnit_ticket && used_up);
    root_remain->setActive(!has_burning_unlimnit_ticket && (_remain_count >= 1 || _remain_buyable_count > 0));
    btn_buy->setActive(!has_burning_unlimnit_ticket && _remain_buyable_count > 0);
    if (used_up)
        RefreshRemainTime();
    else
        RefreshRemainPlayable();
}

void MainBattleCoopTicket::RefreshStaticInfo() {
    max_playable = static_max_playable_count();
    vip_revision = userData().vip_manager()->vip_level();
    if (_remain_count > 0) RefreshRemainPlayable();
}

void MainBattleCoopTicket::RefreshRemainPlayable() {
    // Reads the live count rather than _remain_count. Without a ticket the line tells the
    // purchases left and the daily total. Otherwise 12 held with a maximum of 10 reads "12/10",
    // the 12 in the over-limit colour.
    if (const int held = remain_coop_ticket_count(); held < 1)
        txt_remain_count->text =
            "<color=#ffffff>" + uiText("CO_OP_TICKET_CHARGE_DESC", _remain_buyable_count, purchasesADay()) + "</color>";
    else
        txt_remain_count->text = formatText(
            "<color=#{0}>{1}</color>/{2}",
            max_playable < held ? color_over_ticket_for_text() : color_remain_ticket_for_text(), held, max_playable);
}

void MainBattleCoopTicket::RefreshRemainTime() {
    // Held at zero, so the clock stays at 00:00:00 when the refill time has passed but new data
    // has not come yet.
    const TimeSpan left = std::max(
        timeUntil(userData().coop_pve_manager()->user_coop_pve->daily_ticket_next_update_remain_time), TimeSpan{});
    txt_remain_empty_charge_time->text =
        formatText("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds());
}

void MainBattleCoopTicket::OnBtnBuy() {
    int payment_type = 0, price = 0;
    GetPurchaseInfo(payment_type, price);
    PartialBuyItemManager_Client::BuyTicket(payment_type, price, {});
}

// The value lasts only as long as it agrees with the player's data: onFrame sees a difference and
// Refresh() writes the live count back.
void MainBattleCoopTicket::set_remain_count(int count) {
    _remain_count = count;
    RefreshStateText();
}

void MainBattleCoopTicket::set_remain_buyable_count(int count) {
    _remain_buyable_count = count;
    RefreshStateText();
}

std::string MainBattleCoopTicket::color_remain_ticket_for_text() const {
    return rgbDigits(color_remain_ticket);
}

std::string MainBattleCoopTicket::color_over_ticket_for_text() const {
    return rgbDigits(color_over_ticket);
}

}  // namespace tarnhold
