// The coins and tokens of events, and the board whose tiles are turned for tokens.
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/shop/RefEvent.h"
#include "server/game/player/Research.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace RewardType = GameConst::RewardType;
namespace TileStatus = GameConst::EventToken::Status;

// The tokens and coins have one row per event, keyed by its number. The tiles and the stock use
// slotOf, and the picks use the key of the prize.
constexpr const char *tokens = "/user/event/token", *tiles = "/user/event/token/metrix",
                     *stock = "/user/event/token/reward", *picks = "/user/event/token/reward/pick",
                     *coins = "/user/event/coin";
// The board has 5 * 5 = 25 tiles: the 24 of the fillings and one for the prize. A change of side
// needs other fillings too.
constexpr int side = 5, boards_in_cycle = 10, next_board_price = 3;
// Only shown on the turned tile. What is granted has the prize's own reward type.
constexpr int prize_tile = 22;  // in place of a reward type
constexpr int tokens_per_victory = 2, coins_per_victory = 10;

// What lies under all tiles but the prize's.
struct Filling {
    // The amount before research raises it in coverBoard, and the number of tiles that hide this
    // reward.
    Reward reward;
    int tiles;
};
// The tiles add up to 12 + 6 + 4 + 2 = 24. With fewer, uncover would run out of rewards before all
// tiles are turned.
constexpr Filling fillings[] = {{{RewardType::gold, 0, 20}, 12},
                                {{RewardType::gold, 0, 60}, 6},
                                {{RewardType::cash, 0, 2}, 4},
                                {{RewardType::unpack_card_pack, 1, 1}, 2}};

// Rows of all events share their tables.
std::int64_t slotOf(int event, int number) {
    // Column 3 in row 2 is tile 13, so for event 12 the key is 1213. The 64-bit factor keeps large
    // event numbers from overflowing. Numbers must stay below 100.
    return event * std::int64_t{100} + number;
}

// A beginning that has passed is told as such: the client wants it below 0.
template <class Panel>
void setTimes(Dealing& dealing, SyncRow& row, const Panel& panel) {
    const auto window = [&](const std::string& name, DateTime begin, DateTime end) {
        // The beginning is stored as a plain difference, so it stands still until the next call,
        // and a beginning 500 ago is stored as -500. The end is kept as a moment and counted down
        // when told.
        row.set(name + "_remain_time_tick_beg", Util::UnixTimestampFromDateTime(begin) - dealing.now());
        row.countDown(name + "_remain_time_tick_end", Util::UnixTimestampFromDateTime(end));
    };
    window("event_shop", panel.time_shop_beg, panel.time_shop_end);
    window("event_drop", panel.time_drop_beg, panel.time_drop_end);
}

// The beginning belongs to the window, the end does not.
bool isBetween(const Dealing& dealing, DateTime begin, DateTime end) {
    return Util::UnixTimestampFromDateTime(begin) <= dealing.now() &&
           dealing.now() < Util::UnixTimestampFromDateTime(end);
}

// Lays out a board with all tiles covered and no prize chosen. It serves both the first board of a
// round and each next one.
void coverBoard(Dealing& dealing, int event, int board) {
    Player& player = dealing.player;
    SyncRow& own = player.rows.row(tokens, event);
    own.set("pick_sequence", board);
    own.set("pick_reward_ref_id", 0);
    own.set("status", TileStatus::Pick);
    // The turned tiles stay as rows but belong to event 0, which turnTile takes as covered. Since
    // the rows have changed, tellChanges also reports them.
    for (auto& [slot, tile] : player.rows.table(tiles))
        if (tile.integer("event_id") == event) tile.set("event_id", 0);
    int number = 0;
    for (const auto& [filling, count] : fillings) {
        // Research is applied when the board is laid out, so the amounts in stock hold until the
        // next board.
        const Reward reward = raisedByResearch(dealing, GameConst::Skill::ID::skill_id_lucky_spin, filling);
        const auto slot = slotOf(event, ++number);
        player.rows.add(stock, slot,
                        rowOf({{"slot_id", slot},
                               {"event_id", event},
                               {"level_id", number},
                               {"reward_type", reward.type},
                               {"reward_ref_id", reward.ref_id},
                               {"reward_amount", reward.amount},
                               {"reward_count_cur", 0},
                               {"reward_count_max", count}}));
    }
}

// The end of 0 makes renewEvents see a new window the first time it sets a real one, and that
// begins the player's first round.
void joinEvents(Dealing& dealing) {
    const auto join = [&](const char* path, int event) {
        dealing.player.rows.add(
            path, event,
            rowOf({{"slot_id", event}, {"event_id", event}, {"count", 0}, {"event_shop_remain_time_tick_end", 0}}));
    };
    for (const auto& [event, panel] : dealing.server.rows<RefEventPanelCoin>()) join(coins, event);
    for (const auto& [event, panel] : dealing.server.rows<RefEventPanelToken>()) join(tokens, event);
}

// The player keeps the tokens that are left.
void beginRound(Dealing& dealing, int event) {
    coverBoard(dealing, event, 1);
    // The limits on prizes hold for one round, so their counts start over here.
    for (auto& [slot, pick] : dealing.player.rows.table(picks))
        if (pick.integer("event_id") == event) pick.set("pick_reward_count", 0);
}

// Refreshes the windows and the daily allowance. It looks up rows that joinEvents has made, and a
// missing one is an error.
void renewEvents(Dealing& dealing) {
    for (const auto& [event, panel] : dealing.server.rows<RefEventPanelCoin>())
        setTimes(dealing, dealing.player.rows.row(coins, event), *panel);
    for (const auto& [event, panel] : dealing.server.rows<RefEventPanelToken>()) {
        SyncRow& own = dealing.player.rows.row(tokens, event);
        // Must be read before setTimes overwrites it. The cell holds the moment itself, not the
        // time left, so it differs only when the event has been given a new end.
        const std::int64_t last_end = own.number("event_shop_remain_time_tick_end");
        setTimes(dealing, own, *panel);
        if (own.number("event_shop_remain_time_tick_end") != last_end) beginRound(dealing, event);
        own.set("count_today", 0);
        own.countDown("next_update_remain_time_tick", dealing.server.clock.nextDay());
    }
}

void dropForVictory(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    if (match.match_type != GameConst::MatchType::ranked || match.result != PlayedMatch::won) return;
    // Coins have no daily limit, unlike the tokens below.
    for (const auto& [event, panel] : dealing.server.rows<RefEventPanelCoin>())
        if (isBetween(dealing, panel->time_drop_beg, panel->time_drop_end))
            grant(dealing, {RewardType::event_coin, event, coins_per_victory});
    for (const auto& [event, panel] : dealing.server.rows<RefEventPanelToken>()) {
        SyncRow& own = dealing.player.rows.row(tokens, event);
        const int left = dealing.server.row<RefEventToken>(event).daily_gain_limit - own.integer("count_today");
        // With a limit of 5 and 4 gained today, only 1 token drops. Once the limit is reached the
        // result is 0 or less, and the event is skipped.
        const int dropped = std::min(tokens_per_victory, left);
        if (dropped <= 0 || !isBetween(dealing, panel->time_drop_beg, panel->time_drop_end)) continue;
        own.add("count_today", dropped);
        grant(dealing, {RewardType::event_treasure, event, dropped});
    }
}

// The common entry of the three requests: each works only while the event's shop is open, no
// matter whether tokens still drop.
SyncRow& askedBoard(GameCall& call) {
    const auto& panel = call.server.row<RefEventPanelToken>(call.request.integer("event_id"));
    if (!isBetween(call, panel.time_shop_beg, panel.time_shop_end)) throw Refusal(INVALID_CONDITION);
    return call.player.rows.row(tokens, panel.id);
}

// Only one of the list of the player's board: the last list that begins at its place in the cycle, or before.
const RefEventTokenPick& prizeOf(const GameServer& server, const SyncRow& own, int ref_id) {
    // Boards count from 1 and go on beyond the cycle: board 10 has place 10, board 11 has place 1
    // and board 23 has place 3.
    const int place = (own.integer("pick_sequence") - 1) % boards_in_cycle + 1;
    const RefEventTokenPick* prize = nullptr;
    int list = 0;
    // If lists begin at 1, 4 and 7, place 5 uses list 4. Of several rows with the same reward the
    // last one read is kept, so a reward that returns in a later list needs rows in rising order.
    for (const auto& [key, row] : server.rows<RefEventTokenPick>()) {
        if (row->event_id != own.integer("event_id") || row->pick_sequence > place) continue;
        list = std::max(list, row->pick_sequence);
        if (row->pick_reward_ref_id == ref_id) prize = row.get();
    }
    // A reward that is only in an earlier list is refused as well, since its list is no longer the
    // current one.
    if (!prize || prize->pick_sequence != list) throw Refusal(INVALID_PARAM);
    return *prize;
}

void pickPrize(GameCall& call) {
    SyncRow& own = askedBoard(call);
    if (own.integer("status") != TileStatus::Pick) throw Refusal(ALREADY_COMPLETED);
    const RefEventTokenPick& prize = prizeOf(call.server, own, call.request.integer("ref_id"));
    const SyncRow* before = call.player.rows.find(picks, prize.key);
    // The count rises when a prize is chosen, not when it is found.
    const int times = before ? before->integer("pick_reward_count") + 1 : 1;
    if (times > prize.pick_reward_count) throw Refusal(REACH_TO_LIMIT);
    // Replaces the row that before points to, so before must not be used from here on.
    call.player.rows.add(picks, prize.key,
                         rowOf({{"slot_id", prize.key},
                                {"event_id", prize.event_id},
                                {"pick_reward_ref_id", prize.pick_reward_ref_id},
                                {"pick_reward_count", times}}));
    own.set("pick_reward_ref_id", prize.pick_reward_ref_id);
    // From now on tiles can be turned, and uncover puts the prize among them.
    own.set("status", TileStatus::Open);
}

// Each of the tiles that are still covered is as likely. Grants what is found, and gives what the tile shows.
Reward uncover(Dealing& dealing, SyncRow& own) {
    // Holds one entry for each covered tile, so a reward is as likely as the number of its tiles
    // left. On a fresh board that is 12 + 6 + 4 + 2 entries and one for the prize, which gives the
    // prize 1 chance in 25.
    std::vector<SyncRow*> covered;
    for (auto& [slot, row] : dealing.player.rows.table(stock))
        if (row.integer("event_id") == own.integer("event_id"))
            covered.insert(covered.end(), row.integer("reward_count_max") - row.integer("reward_count_cur"), &row);
    if (own.integer("status") == TileStatus::Open) covered.push_back(nullptr);  // the prize

    // A null entry stands for the prize and goes on to the part below.
    if (SyncRow* found = covered.at(dealing.server.luck.Next(static_cast<int>(covered.size())))) {
        const Reward reward{found->integer("reward_type"), found->integer("reward_ref_id"),
                            found->integer("reward_amount")};
        found->add("reward_count_cur", 1);
        grant(dealing, reward);
        return reward;
    }
    // The list is looked up again from the choice stored on the board. pick_sequence has not
    // changed since pickPrize, so the same list applies.
    const RefEventTokenPick& prize = prizeOf(dealing.server, own, own.integer("pick_reward_ref_id"));
    // Takes the prize out of later draws and opens the way to the next board.
    own.set("status", TileStatus::Find);
    grant(dealing, {prize.reward_type, prize.reward_ref_id, prize.reward_amount});
    return {prize_tile, prize.pick_reward_ref_id, prize.reward_amount};
}

void turnTile(GameCall& call) {
    SyncRow& own = askedBoard(call);
    const int event = own.integer("event_id"), x = call.request.integer("pos_x"), y = call.request.integer("pos_y");
    // Has to come before the key is built: x = 5 in row 0 would otherwise mean the first tile of
    // row 1.
    if (x < 0 || x >= side || y < 0 || y >= side) throw Refusal(INVALID_PARAM);
    // Turning goes on after the prize is found, for the rewards that are still covered.
    if (own.integer("status") == TileStatus::Pick) throw Refusal(NOT_YET);
    const auto slot = slotOf(event, y * side + x);
    // A row left from an earlier board belongs to event 0 and does not count as turned.
    if (const SyncRow* tile = call.player.rows.find(tiles, slot); tile && tile->integer("event_id") == event)
        throw Refusal(ALREADY_COMPLETED);
    const auto& price = call.server.row<RefEventToken>(event);
    // Payment comes before the draw, so if it throws, no reward is drawn and the tile stays
    // covered.
    pay(call, price.payment_type, price.payment_amount, price.payment_ref_id);
    // The position has no influence on what is found. It only decides where the result is shown.
    const Reward shown = uncover(call, own);
    call.player.rows.add(tiles, slot,
                         rowOf({{"slot_id", slot},
                                {"event_id", event},
                                {"pos_x", x},
                                {"pos_y", y},
                                {"reward_type", shown.type},
                                {"reward_ref_id", shown.ref_id},
                                {"reward_amount", shown.amount}}));
}

void goToNextBoard(GameCall& call) {
    SyncRow& own = askedBoard(call);
    // Finding the prize is enough; the other tiles may still be covered, and their rewards are
    // given up.
    if (own.integer("status") != TileStatus::Find) throw Refusal(NOT_YET);
    pay(call, RewardType::event_treasure, next_board_price, own.integer("event_id"));
    // The board number keeps rising, and prizeOf brings it back into the cycle.
    coverBoard(call, own.integer("event_id"), own.integer("pick_sequence") + 1);
}

}  // namespace

// joinEvents must have run for a player before the other two hooks, because they look up the rows
// it makes.
void addTokenBoard(GameServer& server) {
    server.on_new_player.push_back(joinEvents);
    server.on_new_day.push_back(renewEvents);
    server.on_match_end.push_back(dropForVictory);
    server.on_refresh[GameConst::TimeBasedContentType::event_token_daily_reset] = tellAgain({tokens});
    server.on("Event_Token_Pick_Reward", pickPrize);
    server.on("Event_Token_Get_Reward", turnTile);
    server.on("Event_Token_Go_To_Next", goToNextBoard);
}

}  // namespace tarnhold::server
