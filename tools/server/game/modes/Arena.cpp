// The arena: a run of matches with a dealt deck, until ten are won or three are lost.
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefArena.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Status = GameConst::ArenaMatch::Status;

constexpr const char *run_path = "/user/arena", *deck = "/user/arena/deck", *record_path = "/user/arena/record",
                     *best_deck = "/user/arena/record/best/deck";
constexpr int lives = 3, most_wins = 10, free_entries_a_day = 1;

// Guards each step that belongs to one status of the run. The row comes back by reference, so what
// the caller sets on it changes the player's own data.
SyncRow& runIn(Player& player, int status) {
    SyncRow& run = player.rows.row(run_path);
    if (run.integer("status") != status) throw Refusal(INVALID_CONDITION);
    return run;
}

// Credit holds the lives left and win_id the wins so far. A run with 0 credit or 10 wins keeps its
// status until endRun, but takes no further match.
bool goesOn(const SyncRow& run) {
    return run.integer("status") != Status::beforeAdmission && run.integer("credit") > 0 &&
           run.integer("win_id") < most_wins;
}

// The count is set and not added to, so an unused free entry doesn't pile up: after three idle
// days there is still 1.
void renewFreeEntries(Dealing& dealing) {
    SyncRow& run = dealing.player.rows.row(run_path);
    run.set("daily_free_count", free_entries_a_day);
    run.countDown("daily_free_count_update_remain_time_tick", dealing.server.clock.nextDay());
}

// A hero in the first place.
void dealDeck(Dealing& dealing) {
    GameServer& server = dealing.server;
    std::vector<int> heroes, cards;
    // Heroes are kept apart from the other cards, because the deck needs exactly one of them and
    // drawArena is given the rest to draw from. Banned cards go into neither list.
    for (const auto& [card, rules] : server.rows<RefArenaCard>())
        if (!rules->player_ban) (server.isHero(card) ? heroes : cards).push_back(card);
    std::vector<int> dealt = ModeDecks::drawArena(server, std::move(cards));
    dealt.insert(dealt.begin(), heroes.at(server.luck.Next(static_cast<int>(heroes.size()))));
    // Slots count from 1, so the hero inserted at the front lands in slot 1. countResult relies on
    // that when it looks up the hero of a winning deck.
    for (int slot = 0; const int card : dealt) {
        ++slot;
        dealing.player.rows.add(deck, slot, rowOf({{"slot_id", slot}, {"card_ref_id", card}}));
    }
}

void enter(GameCall& call) {
    const auto& fee = call.server.row<RefArenaFee>(call.request.integer("fee_type"));
    SyncRow& run = runIn(call.player, Status::beforeAdmission);
    if (call.player.league() < fee.limit_league_id) throw Refusal(NOT_YET);
    // Status and league are checked before this, so a refused player has lost nothing. A fee of 0
    // draws on the daily free entry instead of a payment.
    if (fee.fee_value > 0)
        pay(call, fee.fee_type, fee.fee_value);
    else if (run.integer("daily_free_count") > 0)
        run.add("daily_free_count", -1);
    else
        throw Refusal(REACH_TO_LIMIT);
    run.set("status", Status::selectDeck);
    // Kept for the end of the run, where endRun picks the rewards by fee type as well as by wins.
    run.set("fee_type", fee.fee_type);
    run.set("credit", lives);
    run.set("reroll_id", 1);
    call.player.rows.row(record_path).add("play_count_acc", 1);
    dealDeck(call);
}

// The last price stays.
void dealAgain(GameCall& call) {
    SyncRow& run = runIn(call.player, Status::selectDeck);
    const auto& price = call.server.row<RefArenaReroll>(run.integer("reroll_id"));
    pay(call, price.reroll_payment_type, price.reroll_payment_amount, price.reroll_payment_ref_id);
    // The step up happens only if a next row exists. With prices 1 to 3, the rerolls of one run
    // cost 1, 2, 3, 3 and so on, by row id.
    if (call.server.find<RefArenaReroll>(price.id + 1)) run.add("reroll_id", 1);
    dealDeck(call);
}

// Between the deck and the matches, both ways.
void changeStatus(GameCall& call) {
    const int status = call.request.integer("status");
    if (status != Status::selectDeck && status != Status::main) throw Refusal(INVALID_PARAM);
    SyncRow& run = call.player.rows.row(run_path);
    // Without this check a player could move to the main status without passing through enter,
    // which takes the fee and deals the deck.
    if (run.integer("status") == Status::beforeAdmission) throw Refusal(INVALID_CONDITION);
    run.set("status", status);
}

// The main status alone isn't enough: a finished run stays in it until its reward is fetched.
void admitToArena(Dealing& dealing, const MsgPackMessage&) {
    if (!goesOn(runIn(dealing.player, Status::main))) throw Refusal(INVALID_CONDITION);
}

void countResult(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    SyncRows& rows = dealing.player.rows;
    SyncRow &run = rows.row(run_path), &record = rows.row(record_path);
    // This listener hears of matches of other types too. A run that had already ended before this
    // match counts nothing more.
    if (match.match_type != GameConst::MatchType::arena || !goesOn(run)) return;
    if (match.result == PlayedMatch::lost) run.add("credit", -1);
    // A result that is neither won nor lost costs no life and adds no win.
    if (match.result != PlayedMatch::won) return;
    run.add("win_id", 1);
    record.add("win_acc", 1);
    advanceMission(dealing, IconMission::arena_wins);
    // Only a strictly better run replaces the stored deck. With a best of 4, the fourth win
    // changes nothing and the fifth stores the deck and sets the best to 5.
    if (run.integer("win_id") <= record.integer("best_win")) return;
    record.set("best_win", run.integer("win_id"));
    const int hero = rows.row(deck, 1).integer("card_ref_id");
    for (const auto& [slot, place] : rows.table(deck))
        rows.add(best_deck, slot,
                 rowOf({{"slot_id", slot}, {"hero_ref_id", hero}, {"card_ref_id", place.integer("card_ref_id")}}));
}

// Also after giving up.
void endRun(GameCall& call) {
    SyncRow& run = runIn(call.player, Status::main);
    // Rewards are looked up by the run's wins and fee type, so this has to come before win_id is
    // set back to 0. Every matching row is granted.
    for (const auto& [id, row] : call.server.rows<RefArenaReward>())
        if (row->win_id == run.integer("win_id") && row->fee_type == run.integer("fee_type"))
            grant(call, {row->reward_type, row->reward_ref_id, row->reward_amount});
    run.set("status", Status::beforeAdmission);
    run.set("win_id", 0);
    run.set("credit", 0);
    // The slots stay in the table with card 0 until the next entry deals into the same slot
    // numbers.
    for (auto& [slot, place] : call.player.rows.table(deck)) place.set("card_ref_id", 0);
}

}  // namespace

void addArena(GameServer& server) {
    server.on_new_day.push_back(renewFreeEntries);
    server.on_match_request[GameConst::MatchType::arena] = admitToArena;
    server.on_match_end.push_back(countResult);
    server.on("Arena_Enter", enter);
    server.on("Arena_Deck_Reroll", dealAgain);
    server.on("Arena_Change_Status", changeStatus);
    server.on("Arena_Reward_Get", endRun);
}

}  // namespace tarnhold::server
