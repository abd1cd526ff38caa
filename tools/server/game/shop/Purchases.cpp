// Purchases for money, and the events that reward them. There is no store to ask: any receipt counts, once.
#include <array>
#include <cmath>
#include <set>

#include "core/constants/GameConst.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "server/game/shop/Selling.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace RewardType = GameConst::RewardType;

// The slot of an event's row is the id of the event, that of a receipt's row the id of the product.
constexpr const char* ruby_events = "/user/event/ruby";
constexpr const char* first_events = "/user/event/iap/first";
constexpr const char* sum_events = "/user/event/iap/acc";
// One row for a step already taken. Its slot is a running number from 1, as one event can have
// several steps.
constexpr const char* sums_rewarded = "/user/event/iap/acc/reward";
constexpr const char* receipt_slots = "/user/purchase/recv";

// These are the rows 1 to 6 of RefShop. The number has to match the six columns in the arrays of
// takeRubyBonus, which are indexed by it.
constexpr int ruby_packs = 6;
constexpr int vip_points_for_a_coin = 20;  // of the store's money, for each one begun

// ---- payment events

template <class Schedule>
void joinRunning(Dealing& dealing, const char* path, const JsonObject& start) {
    // Gives the player a row for each event that runs now. The begin belongs to its time, the end
    // doesn't.
    for (const auto& [id, event] : dealing.server.rows<Schedule>()) {
        if (!isBetween(dealing.now(), event->event_begin, event->event_end)) continue;
        SyncRow& row = dealing.player.rows.add(path, id, start);
        row.set("slot_id", id);
        row.set("event_id", id);
        row.countDown("event_begin_remain_time_tick", momentOf(event->event_begin));
        row.countDown("event_end_remain_time_tick", momentOf(event->event_end));
    }
}

void joinEvents(Dealing& dealing) {
    joinRunning<RefEventIAPFirstSchedule>(dealing, first_events, rowOf({{"complete", 0}, {"received", 0}}));
    joinRunning<RefEventIAPACCSchedule>(dealing, sum_events, rowOf({{"acc_price", 0.0}}));
}

// Each round has its own limits.
void renewRubyEvents(Dealing& dealing) {
    // The end of a round tells it from the next one: with the same end the row and its counts
    // stay, with another they start again, even if the round hasn't begun yet.
    for (const auto& [id, event] : dealing.server.rows<RefEventPanelRuby>()) {
        const std::int64_t end = momentOf(event->time_event_end);
        const SyncRow* own = dealing.player.rows.find(ruby_events, id);
        if (own && own->number("event_remain_time_tick_end") == end) continue;
        SyncRow& row = dealing.player.rows.add(ruby_events, id, rowOf({{"slot_id", id}, {"event_id", id}}));
        for (int pack = 1; pack <= ruby_packs; ++pack) row.set("purchase_count_" + std::to_string(pack), 0);
        row.countDown("event_remain_time_tick_beg", momentOf(event->time_event_beg));
        row.countDown("event_remain_time_tick_end", end);
    }
}

// What the first running ruby event adds to the pack; the purchase counts toward its limit.
int takeRubyBonus(Dealing& dealing, const RefShop& pack) {
    // The id less one is the index into the arrays below, so no other id may get past this line.
    if (pack.id < 1 || pack.id > ruby_packs) return 0;
    for (const auto& [id, panel] : dealing.server.rows<RefEventPanelRuby>()) {
        const RefEventPanelRuby& e = *panel;
        SyncRow* row = dealing.player.rows.find(ruby_events, id);
        // The client promises the bonus by this row, which follows the table only with the next day.
        if (!row || dealing.now() < row->number("event_remain_time_tick_beg") ||
            dealing.now() >= row->number("event_remain_time_tick_end"))
            continue;
        const std::array limits{e.purchase_limit_1, e.purchase_limit_2, e.purchase_limit_3,
                                e.purchase_limit_4, e.purchase_limit_5, e.purchase_limit_6};
        const std::array bonuses{e.bonus_ruby_ratio_1, e.bonus_ruby_ratio_2, e.bonus_ruby_ratio_3,
                                 e.bonus_ruby_ratio_4, e.bonus_ruby_ratio_5, e.bonus_ruby_ratio_6};
        const std::array is_ratio{e.is_ratio_1, e.is_ratio_2, e.is_ratio_3, e.is_ratio_4, e.is_ratio_5, e.is_ratio_6};
        const std::string count = "purchase_count_" + std::to_string(pack.id);
        // A pack at its limit ends the search, even if a second event runs. With a limit of 2, the
        // purchases that find the counts 0 and 1 get the bonus.
        if (row->integer(count) >= limits[pack.id - 1]) return 0;
        row->add(count, 1);
        // A ratio is a share of the pack: 0.5 of 500 rubies adds 250. Otherwise the bonus is a
        // plain number of rubies. A fraction is cut off, so 0.25 of 50 adds 12.
        return static_cast<int>(bonuses[pack.id - 1] * (is_ratio[pack.id - 1] ? pack.amount : 1));
    }
    return 0;
}

void countPayment(Dealing& dealing, float price) {
    // Rows stay when their event is over, so the end is compared here. The begin needs no test, as
    // joinRunning makes rows for running events only.
    const auto runs = [&](const SyncRow& event) { return dealing.now() < event.number("event_end_remain_time_tick"); };
    for (auto& [id, event] : dealing.player.rows.table(first_events))
        if (runs(event)) event.set("complete", 1);
    for (auto& [id, event] : dealing.player.rows.table(sum_events))  // in whole cents, or a sum may miss its step
        if (runs(event)) event.set("acc_price", std::round((event.real("acc_price") + price) * 100) / 100);
    // A price of 4.10 counts as 5 and gives 100 points, not 82: it is rounded up before it is
    // multiplied.
    grant(dealing, {RewardType::vip_point, 0, static_cast<int>(std::ceil(price)) * vip_points_for_a_coin});
}

// The end of the event isn't looked at: what a payment completed in time can still be taken later,
// but once.
void takeFirstReward(GameCall& call) {
    const int id = call.request.integer("event_id");
    SyncRow& event = askedRow(call.player, first_events, id);
    if (event.integer("complete") == 0) throw Refusal(NOT_YET);
    if (event.integer("received") != 0) throw Refusal(ALREADY_COMPLETED);
    event.set("received", 1);
    grantAll<RefEventIAPFirstReward>(call, [&](const auto& reward) { return reward.event_id == id; });
}

void takeSumReward(GameCall& call) {
    const int id = call.request.integer("event_id");
    const float step = call.request.get("acc_price").get(0.0f);
    // The sum is a double, the step a float. Without the cast, a sum of 0.1 would fall short of a
    // step of 0.1, since that float is slightly larger than the double.
    if (static_cast<float>(askedRow(call.player, sum_events, id).real("acc_price")) < step) throw Refusal(NOT_YET);
    const SyncRows::Table& taken = call.player.rows.table(sums_rewarded);
    for (const auto& [slot, row] : taken)
        if (row.integer("event_id") == id && row.real("acc_price") == step) throw Refusal(ALREADY_COMPLETED);
    grantAll<RefEventIAPACCReward>(
        call, [&](const auto& reward) { return reward.event_id == id && reward.acc_price == step; });
    // Rows are added here and not removed, so the size plus one is free: after two rewards the
    // next slot is 3.
    const std::int64_t slot = std::ssize(taken) + 1;
    call.player.rows.add(sums_rewarded, slot,
                         rowOf({{"slot_id", slot}, {"event_id", id}, {"acc_price", double{step}}}));
}

// ---- the purchase

// Of any store, unless one is named.
const RefPurchaseInfo& productOf(const GameServer& server, const std::string& key, const std::string* store = nullptr) {
    for (const auto& [id, product] : server.rows<RefPurchaseInfo>())
        if (product->purchase_key == key && (!store || product->platform == *store)) return *product;
    throw Refusal(INVALID_PARAM, "no such product");
}

// Serves the trial and the purchase alike; paid matters to packages only. League and castle level
// are tested first, paid or not, before anything is granted.
void deliver(Dealing& dealing, const RefPurchaseInfo& product, bool paid) {
    requireReached(dealing.player, product.need_league_ref_id, product.need_castle_level);
    if (product.product_type != GameConst::Purchase::ProductType::Normal)
        return deliverPackage(dealing, product.product_type, product.product_ref_id, paid);
    const RefShop& pack = dealing.server.row<RefShop>(product.product_ref_id);
    // There are two grants because only the pack's own amount is marked as bought. The bonus may
    // be 0.
    grant(dealing, {.type = RewardType::cash, .amount = pack.amount, .bought = true});
    grant(dealing, {RewardType::cash, 0, takeRubyBonus(dealing, pack)});
}

// Leaves no trace: it is with a copy of the player, and the luck that it draws on is put back.
struct Trial {
    // Only the luck of the server is put back, also when a refusal is thrown. If a delivery came
    // to change something else in the server, that would have to be put back as well.
    GameServer& server;
    Player player;
    const PrivateRandom luck = server.luck;
    Dealing dealing{server, player};

    ~Trial() { server.luck = luck; }
};

// Tried out, so that nobody pays for what they are then refused.
void checkPurchase(GameCall& call) {
    Trial trial{call.server, call.player};
    try {
        // Not passed as paid, so that a package can still refuse at its limit. That refusal
        // becomes result 1 below, and the others are passed on.
        deliver(trial.dealing, productOf(call.server, call.request.text("purchase_key")), false);
        call.answer.put("check_result", 0);
    } catch (const Refusal& refusal) {
        if (refusal.error_code != REACH_TO_LIMIT) throw;
        call.answer.put("check_result", 1);
    }
}

void purchase(GameCall& call) {
    // Kept by the server and not by the player, so a receipt that one player has used is used up
    // for the others too.
    std::set<std::string>& used_receipts = call.server.used_receipts;
    const std::string store = call.request.text("platform"), receipt = call.request.text("receipt");
    const RefPurchaseInfo& product = productOf(call.server, call.request.text("purchase_key"), &store);
    if (receipt.empty()) throw Refusal(INVALID_PARAM, "no receipt");
    if (used_receipts.contains(receipt)) throw Refusal(ALREADY_COMPLETED);
    // Comes before the payment is counted: a player below the needed league is refused here, with
    // no event completed and no VIP points given.
    deliver(call, product, true);
    countPayment(call, product.price);
    // A purchase works without a slot acquired beforehand. Where there is one, "recv" makes a
    // later Shop_Purchase_Recv answer ALREADY_COMPLETED instead of NOT_YET.
    if (SyncRow* slot = call.player.rows.find(receipt_slots, product.id))
        for (const char* flag : {"callback", "recv"}) slot->set(flag, true);
    giveGuildGift(call, product.purchase_key, product.price);
    used_receipts.insert(receipt);  // last: a refused purchase doesn't use it up
}

void acquireReceiptSlot(GameCall& call) {
    // The slot has the id of the product, by which purchase finds it again. Both flags stay false
    // until then.
    const RefPurchaseInfo& product = productOf(call.server, call.request.text("data"));
    call.player.rows.add(receipt_slots, product.id,
                         rowOf({{"slot_id", product.id},
                                {"purchase_key", product.purchase_key},
                                {"client_seq", 0},
                                {"callback", false},
                                {"recv", false}}));
}

SyncRow& askedReceiptSlot(GameCall& call) {
    return askedRow(call.player, receipt_slots, call.request.number("slot_id"));
}

}  // namespace

void addPurchases(GameServer& server) {
    server.on_new_player.push_back(joinEvents);
    server.on_new_day.push_back(renewRubyEvents);
    server.on("Shop_CheckPrePurchase", checkPurchase);
    server.on("Shop_Purchase", purchase);
    server.on("Event_IAP_First_Receive", takeFirstReward);
    server.on("Event_IAP_ACC_Receive", takeSumReward);

    server.on("Shop_Purchase_Recv_AcquireSlot", acquireReceiptSlot);
    server.on("Shop_Purchase_Recv_SetSeq",
              [](GameCall& call) { askedReceiptSlot(call).set("client_seq", call.request.number("seq")); });
    server.on("Shop_CheckPrePurchase_Recv", tellAgain({receipt_slots}));
    // No store reports a purchase by itself: the goods come with the receipt, and are never left waiting.
    server.on("Shop_Purchase_Recv",
              [](GameCall& call) { throw Refusal(askedReceiptSlot(call).flag("recv") ? ALREADY_COMPLETED : NOT_YET); });
}

}  // namespace tarnhold::server
