// The co-op mode: the card of the day, tickets, and what the waves bring.
#include <cmath>

#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/shop/RefVIP.h"
#include "server/game/Rewards.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace CoopConfig = GameConst::CoopPvE::Config;
namespace MatchType = GameConst::MatchType;
namespace RewardType = GameConst::RewardType;

// Keys of tables in the player's rows. One places table holds the slots of all decks, told apart
// by their deck_id column.
constexpr const char *coop_path = "/user/coop/pve", *decks = "/user/coop/pve/deck",
                     *places = "/user/coop/pve/deck/slot", *records = "/user/coop/pve/record",
                     *best_decks = "/user/coop/pve/record/best/deck";
// Holds the gold that co-op has paid out since the last renewal: renew sets it to 0 and payWaves
// adds to it.
constexpr const char* today = "/coop/today";  // a note
// The first setting serves twice: it is the base of the daily filling and the size of one
// purchase.
constexpr int tickets_per_charge = hash31("coop.pve.ticket.max"),
              charges_per_day = hash31("coop.pve.ticket.daily.buy.limit");

int coopSetting(const Dealing& dealing, int key) {
    return dealing.server.setting<RefCoopPvEConfig>(key);
}

// The benefit columns are floats, so the value is rounded to the nearest whole number. A VIP level
// without a row brings 0, which lets callers simply add the result to a base setting.
int vipBenefit(Dealing& dealing, float RefVIPBenefits::* benefit) {
    const auto* benefits =
        dealing.server.find<RefVIPBenefits>(dealing.player.rows.row("/user/vip").integer("vip_level"));
    return benefits ? static_cast<int>(std::nearbyint(benefits->*benefit)) : 0;
}

// Cards that are neither the player's own nor lent any more leave the decks.
void returnLentCards(Dealing& dealing) {
    SyncRows& rows = dealing.player.rows;
    // Must run after the co-op row has changed, because isLent reads the season and the card of
    // the day from there. A place is emptied by setting its card to 0, and its row stays.
    for (auto& [slot, place] : rows.table(places))
        if (const int card = place.integer("card_ref_id");
            card != 0 && !rows.find("/user/card", card) && !ModeDecks::isLent(dealing.server, dealing.player, card))
            place.set("card_ref_id", 0);
}

// Another one than those that are lent already.
void drawDailyCard(Dealing& dealing) {
    GameServer& server = dealing.server;
    SyncRows& rows = dealing.player.rows;
    std::vector<int> cards;
    // The old card of the day is still in the row here, so isLent leaves it out and the same card
    // can't come twice in a row.
    for (const auto& [card, rules] : server.rows<RefCoopPvECard>())
        if (!rules->player_ban && ModeDecks::isCollectable(server, card) &&
            !ModeDecks::isLent(server, dealing.player, card))
            cards.push_back(card);
    // From here on the old card is no longer lent by the day, so the decks are cleared of it next,
    // unless the player owns it or the season lends it.
    rows.row(coop_path).set("daily_free_play_card", cards.at(server.luck.Next(static_cast<int>(cards.size()))));
    returnLentCards(dealing);
}

// Bought tickets don't count when the day's are filled up.
void renew(Dealing& dealing) {
    // Runs at each new day. The season has to come before the draw, since isLent reads season_year
    // and season_seq from this row, and the draw must leave out what the new season lends.
    SyncRow& coop = dealing.player.rows.row(coop_path);
    enterRunningSeason(dealing.server, coop);  // with other lent cards
    drawDailyCard(dealing);
    const int held = dealing.player.rows.row("/user/coin").integer("coop_ticket_system");
    const int full = coopSetting(dealing, tickets_per_charge) + vipBenefit(dealing, &RefVIPBenefits::coop_ticket_max);
    // Fills up to the limit rather than adding a fixed number: with a limit of 3, a player holding
    // 1 gets 2, and one holding 5 gets 0 and loses none.
    grant(dealing, {RewardType::coop_ticket, 0, std::max(full - held, 0)});
    // The purchases that are left, as the ticket counter shows them.
    coop.set("daily_buy_ticket_count",
             coopSetting(dealing, charges_per_day) + vipBenefit(dealing, &RefVIPBenefits::daily_buy_ticket_limit));
    // Both countdowns end at the next day, as the card and the tickets are renewed together.
    for (const char* column :
         {"daily_free_card_next_update_remain_time_tick", "daily_ticket_next_update_remain_time_tick"})
        coop.countDown(column, dealing.server.clock.nextDay());
    dealing.player.notes.add(today, 0, rowOf({{"gold", 0}}));
}

// Draws by the same rules as the daily renewal, so the present card can't be drawn again and
// leaves the decks if nothing else keeps it there. Tickets and countdowns stay as they are.
void changeDailyCard(GameCall& call) {
    pay(call, coopSetting(call, CoopConfig::daily_free_card_change_payment_type),
        coopSetting(call, CoopConfig::daily_free_card_change_payment_amount),
        coopSetting(call, CoopConfig::daily_free_card_change_payment_ref_id));
    drawDailyCard(call);
}

void buyTickets(GameCall& call) {
    SyncRow& coop = call.player.rows.row(coop_path);
    // This column counts down from the number that renew sets, so 0 means that the day's purchases
    // are used up.
    if (coop.integer("daily_buy_ticket_count") < 1) throw Refusal(REACH_TO_LIMIT);
    // Price and currency depend on the league the player is in now. The number of tickets doesn't,
    // and it has no VIP extra.
    const auto& league = call.server.row<RefLeague>(call.player.league());
    pay(call, league.coop_ticket_payment_type, league.coop_ticket_payment_amount, league.coop_ticket_payment_refid);
    coop.add("daily_buy_ticket_count", -1);
    grant(call, {.type = RewardType::coop_ticket, .amount = coopSetting(call, tickets_per_charge), .bought = true});
}

void admitToCoop(Dealing& dealing, const MsgPackMessage& parameters) {
    SyncRows& rows = dealing.player.rows;
    // The deck has to be one of the player's own rows. All checks come before the write, so a
    // refused request leaves the chosen deck alone.
    if (!rows.find(decks, parameters.getLong("deck_id"))) throw Refusal(INVALID_PARAM);
    if (rows.row("/user/league").integer("total_season_max_point") <
        coopSetting(dealing, CoopConfig::unlock_league_point))
        throw Refusal(NOT_YET);
    // ModeDecks::dealCoop reads this column to pick the places of the deck, so it must be set
    // before the cards of the match are dealt.
    rows.row(coop_path).set("deck_id", parameters.getLong("deck_id"));
}

// A match that its players had left for good counts when it ends; how far they had come is only known afterwards.
void keepRecord(Dealing& dealing, const PlayedMatch& match, bool is_late) {
    SyncRows& rows = dealing.player.rows;
    // The hero is expected in the first place of the deck, and records are kept per hero.
    const int hero = match.own.array_deck.at(0)->ref_id;
    const bool first = !rows.find(records, hero);
    if (first)
        rows.add(records, hero,
                 rowOf({{"slot_id", hero},
                        {"hero_ref_id", hero},
                        {"play_count_acc", 0},
                        {"play_time_acc", 0},
                        {"play_wave_acc", 0}}));
    SyncRow& record = rows.row(records, hero);
    // A late report adds nothing but the waves. For 1800 frames and 12 waves, an ordinary end adds
    // 1, 1800 and 12, and a late one 0, 0 and 12.
    record.add("play_count_acc", is_late ? 0 : 1);
    record.add("play_time_acc", is_late ? 0 : match.frames);
    record.add("play_wave_acc", match.wave);
    // A new row has no best wave yet, so a first match is stored whatever it reached. After that a
    // tie keeps the older match: with a best of 12, another 12 changes nothing and 13 replaces it.
    if (!first && match.wave <= record.number("best_wave")) return;
    record.set("best_match_id", match.match_id);
    record.set("best_wave", match.wave);
    // The new deck may be shorter than the old one. Emptying all places of this hero first keeps
    // old cards from showing in those that it doesn't fill.
    for (auto& [slot, card] : rows.table(best_decks))
        if (card.integer("hero_ref_id") == hero) card.set("card_ref_id", 0);
    // Slots are numbered by hero, so that all heroes can share one table: hero 3 gets 301, 302 and
    // so on.
    int slot = hero * 100;
    for (const auto& card : match.own.array_deck) {
        // Leaves out the hero, which has no tier. The slot number goes up after this check, so the
        // numbers have no gaps.
        if (!ModeDecks::isCollectable(dealing.server, card->ref_id)) continue;
        ++slot;
        rows.add(best_decks, slot,
                 rowOf({{"slot_id", slot},
                        {"hero_ref_id", hero},
                        {"card_ref_id", card->ref_id},
                        {"card_level", card->level},
                        {"skin_ref_id", card->skin_id}}));
    }
}

// Of all waves up to this one: each row raises what a wave is worth from its own wave on.
std::int64_t pointsOf(const GameServer& server, int wave) {
    // Sorted by wave, which the sum below relies on. Rows of later waves are left out, so each
    // factor there is at least 1.
    std::map<int, std::int64_t> worth;
    for (const auto& [key, row] : server.rows<RefMatchRewardByWave>())
        if (row->match_type == MatchType::co_op_pve && row->wave <= wave)
            worth[row->wave] = toInt32(row->reward_cardpack_point);
    std::int64_t points = 0, before = 0;
    // Each row adds just its difference to the row before, for all waves from its own on. With 10
    // from wave 1 and 15 from wave 5, wave 6 gives 6 * 10 + 2 * 5 = 70, the same as four waves at
    // 10 and two at 15.
    for (const auto& [first, each] : worth) points += (wave - first + 1) * (each - std::exchange(before, each));
    return points;
}

// A ticket turns the waves into gold. Without one, or when the day has no gold left, one plays for the record.
void payWaves(Dealing& dealing, int wave) {
    const SyncRow& purse = dealing.player.rows.row("/user/coin");
    // Tickets of both kinds count together.
    if (purse.number("coop_ticket_system") + purse.number("coop_ticket_bought") < 1) return;
    SyncRow& taken = dealing.player.notes.row(today);
    for (const auto& [key, row] : dealing.server.rows<RefMatchRewardByDaily>()) {
        if (row->match_type != MatchType::co_op_pve || row->league_id != dealing.player.league()) continue;
        // The gold is cut to what the day has left in this league. With 70 points at 2 gold each,
        // a limit of 500 and 400 taken, it is min(140, 100) = 100.
        const int gold = std::min(toInt32(row->reward_gold_amount * static_cast<float>(pointsOf(dealing.server, wave))),
                                  row->daily_reward_gold_limit - taken.integer("gold"));
        // Has to come before the payment, so that a match that brings no gold costs no ticket.
        if (gold <= 0) return;
        pay(dealing, RewardType::coop_ticket, 1);
        taken.add("gold", gold);
        grant(dealing, {RewardType::gold, 0, gold});
    }
}

// Both ends of a match, ordinary and late, come through here. Guild co-op shares the records and
// tickets, and its waves are paid by the rows of co_op_pve.
void count(Dealing& dealing, const PlayedMatch& match, bool is_late) {
    if (match.match_type != MatchType::co_op_pve && match.match_type != MatchType::guild_coop_pve) return;
    keepRecord(dealing, match, is_late);
    payWaves(dealing, match.wave);
}

}  // namespace

void addCoop(GameServer& server) {
    server.on_new_day.push_back(renew);
    server.on_match_request[MatchType::co_op_pve] = admitToCoop;
    server.on_match_end.push_back(
        [](Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) { count(dealing, match, false); });
    server.on_late_report.push_back([](Dealing& dealing, const PlayedMatch& match) { count(dealing, match, true); });
    namespace Content = GameConst::TimeBasedContentType;
    // Both refreshes name the same rows, because a renewal touches the card of the day, the places
    // in the decks and the tickets at once.
    for (const auto content : {Content::coop_pve_ticket_refill, Content::coop_pve_daily_free_card})
        server.on_refresh[content] = tellAgain({coop_path, places, "/user/coin"});
    server.on("CoopPvE_DailyCardReset", changeDailyCard);
    server.on("CoopPvE_TicketBuy", buyTickets);
}

}  // namespace tarnhold::server
