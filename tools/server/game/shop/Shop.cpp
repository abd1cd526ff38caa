// What is sold for the game's own currencies: gold, heroes, looks, and the wares of the day.
#include <algorithm>
#include <cmath>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/shop/RefVIP.h"
#include "server/game/player/Honors.h"
#include "server/game/player/Loot.h"
#include "server/game/player/Research.h"
#include "server/game/shop/Selling.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Product = GameConst::Purchase::ProductType;
namespace RewardType = GameConst::RewardType;

// ---- rows of the shop table

// The same rows as Product::Normal, on another screen.
constexpr int from_vip_point_shop = 25;

// Two things are called cash here: the price type is real money, the reward type is rubies. Price
// types other than Cash and Ruby are paid in gold. A price with a fraction is rounded up.
void payFor(GameCall& call, const RefShop& item) {
    if (item.price_type == Const::ShopPriceType_Cash) throw Refusal(INVALID_PARAM);  // only the store takes money
    pay(call, item.price_type == Const::ShopPriceType_Ruby ? RewardType::cash : RewardType::gold,
        static_cast<int>(std::ceil(item.price)));
}

void buyGoldOrHero(GameCall& call, const RefShop& item) {
    const bool hero = item.type == RefShop::shop_item_type_hero_card;
    if (!hero && item.type != Const::ShopItemType_Gold) throw Refusal(INVALID_PARAM);
    if (hero && call.player.rows.find("/user/card", item.ref_id)) throw Refusal(ALREADY_COMPLETED);
    payFor(call, item);
    grant(call, {hero ? RewardType::card : RewardType::gold, item.ref_id, item.amount});
}

// Between two packs, the gold that a ruby buys goes evenly from that of the smaller to that of the larger one.
int rubiesForGold(const GameServer& server, int gold) {
    // Maps the gold in a pack to the gold that one ruby buys there. The map is sorted by size, so
    // that lower_bound finds the neighbours of the amount.
    std::map<int, double> rates;
    for (const auto& [id, item] : server.rows<RefShop>())
        if (item->type == Const::ShopItemType_Gold) rates[item->amount] = item->amount / double{item->price};
    if (rates.empty()) throw Refusal(INVALID_PARAM);
    const auto above = rates.lower_bound(gold);
    // An amount up to the smallest pack has that pack's rate: at 1000 gold for 10 rubies, 500 gold
    // cost 5.
    if (above == rates.begin()) return static_cast<int>(std::ceil(gold / above->second));
    auto [amount, rate] = std::pair<int, double>(*std::prev(above));
    // With packs of 1000 gold for 10 rubies and 10000 for 50, the rates are 100 and 200. For 5500
    // gold, halfway between them, the rate is 150, and 5500 / 150 = 36.7 becomes 37 rubies. Above
    // the largest pack its own rate stays: 20000 gold cost 100.
    if (above != rates.end()) rate += (above->second - rate) * (gold - amount) / (above->first - amount);
    return static_cast<int>(std::ceil(gold / rate));
}

void buyMissingGold(GameCall& call) {
    // The client names the amount but not the price, which is worked out here. Amounts below 1 are
    // refused, since the price of a negative one would be negative too.
    const int gold = call.request.integer("product_count");
    if (call.request.integer("product_type") != Product::PartialOf || gold < 1 ||
        call.server.row<RefShop>(call.request.integer("shop_item_id")).type != Const::ShopItemType_Patial_of_Gold)
        throw Refusal(INVALID_PARAM);
    pay(call, RewardType::cash, rubiesForGold(call.server, gold));
    grant(call, {RewardType::gold, 0, gold});
}

void buyForEventCoins(GameCall& call, const RefEventCoinShop& ware) {
    const auto& event = call.server.row<RefEventPanelCoin>(ware.event_id);
    if (!isBetween(call.now(), event.time_shop_beg, event.time_shop_end)) throw Refusal(INVALID_CONDITION);
    pay(call, ware.payment_type, ware.payment_amount, ware.payment_ref_id);
    grant(call, rewardOf(ware));
}

// ---- skins and emoticons

// Every season discounts all that has a rate.
template <class Look>
bool isDiscounted(const GameServer& server, const RefPromotion& sale) {
    // A rate alone isn't enough: the look itself, which has the same key as its promotion, must be
    // of the common type.
    return sale.ingame_discount_rate > 0 &&
           server.row<Look>(sale.GetKey()).promotion_type == GameConst::Skin::PromotionType::common;
}

// The product type of the request says whether a discount is expected. It must agree with the
// tables, so a discounted look can't be bought at the full price, nor another one with a discount.
// Time and ownership are tested before the payment.
template <class Look>
void buyLook(GameCall& call, int reward_type, const RefPromotion& sale, bool with_discount) {
    if (with_discount != isDiscounted<Look>(call.server, sale)) throw Refusal(INVALID_PARAM);
    if (!isBetween(call.now(), sale.ingame_promotion_begin, sale.ingame_promotion_end))
        throw Refusal(INVALID_CONDITION);
    if (owns(call.player, reward_type, sale.GetKey())) throw Refusal(ALREADY_COMPLETED);
    // A rate of 0.25 leaves a share of 0.75. Of a price of 50 that is 37.5, which is rounded to
    // 38.
    const float share = with_discount ? 1 - sale.ingame_discount_rate : 1;
    pay(call, sale.ingame_payment_type, static_cast<int>(std::lround(share * sale.ingame_payment_amount)),
        sale.ingame_payment_id);
    grant(call, {reward_type, sale.GetKey(), 1});
}

// Puts the sale windows into the answer, and gives the ids of what is discounted.
template <class Look, class Promotion>
std::vector<int> tellSales(GameCall& call, const char* key, const char* id_column) {
    // The time left from now. It is negative for a moment that has passed, and sales that are over
    // are listed as well.
    const auto until = [&](DateTime time) { return momentOf(time) - call.now(); };
    std::vector<JsonObject> windows;
    std::vector<int> discounted;
    for (const auto& [id, sale] : call.server.rows<Promotion>()) {
        windows.push_back(rowOf({{id_column, id},
                                 {"outgame_promotion_begin_tick", until(sale->outgame_promotion_begin)},
                                 {"outgame_promotion_end_tick", until(sale->outgame_promotion_end)},
                                 {"ingame_promotion_begin_tick", until(sale->ingame_promotion_begin)},
                                 {"ingame_promotion_end_tick", until(sale->ingame_promotion_end)}}));
        if (isDiscounted<Look>(call.server, *sale)) discounted.push_back(id);
    }
    call.answer.put(key, tableText(windows));
    return discounted;
}

void tellLooksOnSale(GameCall& call) {
    SyncRow& season = call.player.rows.row("/user/skin/system");
    // Comes before the year and the number are read, since it can move the row on to another
    // season, and the answer has to name the running one.
    enterRunningSeason(call.server, season);
    const int year = season.integer("season_year"), seq = season.integer("season_seq");
    std::vector<int> of_heroes, of_castles;
    // The call also writes the windows into the answer. The ids that it returns are split by who
    // wears the skin, as castles and heroes have separate lists.
    for (const int id : tellSales<RefSkin, RefSkinPromotion>(call, "client_skin", "skin_id"))
        (call.server.row<RefSkin>(id).target_actor == Const::ActorID_TownHall ? of_castles : of_heroes).push_back(id);
    call.answer.put("client_skin_discount", tableText({rowOf({{"season_year", year},
                                                              {"season_seq", seq},
                                                              {"discount_hero_skin_id", of_heroes},
                                                              {"discount_castle_skin_id", of_castles}})}));
    const auto cheaper = tellSales<RefEmoticon, RefEmoticonPromotion>(call, "client_emoticon", "emoticon_id");
    call.answer.put(
        "client_emoticon_discount",
        tableText({rowOf({{"season_year", year}, {"season_seq", seq}, {"discount_emoticon_id", cheaper}})}));
}

void buy(GameCall& call) {
    const GameServer& server = call.server;
    // What shop_item_id refers to depends on the product type: it is a row of RefShop, of
    // RefEventCoinShop or of one of the two promotion tables.
    const int type = call.request.integer("product_type"), id = call.request.integer("shop_item_id");
    switch (type) {
        case Product::Normal:
        case from_vip_point_shop:
            return buyGoldOrHero(call, server.row<RefShop>(id));
        case Product::EventCoinShop:
            return buyForEventCoins(call, server.row<RefEventCoinShop>(id));
        case Product::Skin_InGame:
        case Product::Skin_InGameDiscount:
            return buyLook<RefSkin>(call, RewardType::skin, server.row<RefSkinPromotion>(id),
                                    type != Product::Skin_InGame);
        case Product::Emoticon_InGame:
        case Product::Emoticon_InGameDiscount:
            return buyLook<RefEmoticon>(call, RewardType::emoticon, server.row<RefEmoticonPromotion>(id),
                                        type != Product::Emoticon_InGame);
        case Product::SeasonalPackage_Krakan:
        case Product::SeasonalPackage_Saint:
        case Product::SeasonalPackage_Legend:
        case Product::SeasonalPackage_Legend_StepUp:
            // One id serves twice: as a row of RefShop it gives the price, and as the ref_id of
            // the package the contents. The package isn't passed as paid, so its limits apply.
            payFor(call, server.row<RefShop>(id));
            return deliverPackage(call, type, id);
        default:
            throw Refusal(INVALID_PARAM);
    }
}

// ---- the wares of the day

constexpr const char* daily_slots = "/user/shop/dailyproduct/slot";
constexpr const char* guild_slots = "/user/shop/guildproduct/slot";
constexpr const char* cards_bought = "/shop/cards";  // today, by slot, in the player's notes

// Takes one out of them, by its weight.
template <class Ware>
const Ware& drawFrom(std::vector<const Ware*>& wares, PrivateRandom& luck) {
    // There must be at least one ware to draw. The vector holds pointers, so the returned
    // reference stays valid after the entry is erased: the ware belongs to the design table.
    std::vector<double> weights;
    for (const Ware* ware : wares) weights.push_back(ware->weight_value);
    const auto drawn = wares.begin() + drawPlace(luck, weights);
    const Ware& ware = **drawn;
    wares.erase(drawn);
    return ware;
}

// Copies price and reward into the player's row, from which sell later takes them. What was
// offered is thus what is bought, without another look at the table.
template <class Ware>
SyncRow& offer(Player& player, const char* path, int slot, const Ware& ware) {
    return player.rows.add(path, slot,
                           rowOf({{"slot_id", slot},
                                  {"pid", ware.pid},
                                  {"payment_type", ware.payment_type},
                                  {"payment_amount", ware.payment_amount},
                                  {"reward_type", ware.reward_type},
                                  {"reward_ref_id", ware.reward_ref_id},
                                  {"reward_amount", ware.reward_amount}}));
}

// Cards without room for the whole amount aren't offered: with room for 3, a ware of 5 is left
// out.
bool isOfUse(Dealing& dealing, const RefDailyProductShop& ware) {
    return ware.reward_type != RewardType::card || roomForCard(dealing, ware.reward_ref_id) >= ware.reward_amount;
}

// What the places that open last are opened for, as their locks say.
bool belongsIn(int place, const RefActor& card) {
    return place == 3   ? card.tier == 2
           : place == 4 ? card.tier == 3
           : place == 5 ? card.rarity == GameConst::RefActor::Rarity::unique
                        : true;
}

// A gift, and then different wares of the player's league, as many as their VIP level allows. Unlocked slots stay so.
// When too few wares are of use, the other slots stay empty.
void stockDailyShop(Dealing& dealing) {
    std::vector<const RefDailyProductShop*> gifts, priced;
    for (const auto& [id, ware] : dealing.server.rows<RefDailyProductShop>())
        if (ware->league_ref_id <= dealing.player.league() && isOfUse(dealing, *ware))
            (ware->payment_amount == 0 ? gifts : priced).push_back(ware.get());
    // First every place is closed, then those filled below are opened again. So a place beyond the
    // size, or one for which no ware is left, doesn't keep yesterday's ware. The unlock flag isn't
    // touched here.
    for (auto& [id, slot] : dealing.player.rows.table(daily_slots)) {
        slot.set("sold_out", true);
        slot.set("reward_amount", 0);  // hides it
    }
    // Yesterday's purchases no longer count against the number that research allows.
    dealing.player.notes.table(cards_bought).clear();
    const int size = static_cast<int>(dealing.server.row<RefVIPBenefits>(vipLevel(dealing.player)).daily_product_slot);
    for (int id = 0; id < size; ++id) {
        // There is one gift at most: place 0 takes it, and a second one isn't offered that day. If
        // there is none, place 0 gets a priced ware like the others.
        auto& wares = id == 0 && !gifts.empty() ? gifts : priced;
        if (wares.empty()) break;
        // Has to be read before offer writes the row, since the fields given there don't include
        // the flag. It is set again further down.
        const SyncRow* before = dealing.player.rows.find(daily_slots, id);
        const bool unlocked = before && before->flag("is_unlock");
        // A copy, from which the cards that don't belong in this place are removed; wares other
        // than cards fit anywhere. If nothing is left, the draw is from the whole list instead.
        auto fitting = wares;
        std::erase_if(fitting, [&](const auto* ware) {
            return ware->reward_type == RewardType::card &&
                   !belongsIn(id, dealing.server.row<RefActor>(ware->reward_ref_id));
        });
        const auto& ware = drawFrom(fitting.empty() ? wares : fitting, dealing.server.luck);
        // drawFrom may have taken the ware out of the copy only. Without this line a later place
        // could offer it again.
        std::erase(wares, &ware);
        SyncRow& slot = offer(dealing.player, daily_slots, id, ware);
        slot.set("sold_out", false);
        slot.set("is_unlock", unlocked);
    }
}

// Nobody needs a second one. Nor another skin for an actor who wears one: it would take that one's place for good.
bool hasLook(Dealing& dealing, int reward_type, int id) {
    if (reward_type == RewardType::skin)
        if (const SyncRow* worn =
                dealing.player.rows.find("/user/skin/skin_slot", dealing.server.row<RefSkin>(id).target_actor);
            worn && worn->integer("target_actor") != 0)
            return true;
    return (reward_type == RewardType::skin || reward_type == RewardType::emoticon ||
            reward_type == RewardType::honor_player_icon) &&
           owns(dealing.player, reward_type, id);
}

void stockGuildShop(Dealing& dealing) {
    // Here the table itself assigns the wares to slots. One is drawn for each slot, from those
    // that the castle level allows and that hasLook doesn't rule out.
    std::map<int, std::vector<const RefGuildProductShop*>> by_slot;
    for (const auto& [id, ware] : dealing.server.rows<RefGuildProductShop>())
        if (ware->castle_level <= dealing.player.game().integer("castle_level") &&
            !hasLook(dealing, ware->reward_type, ware->reward_ref_id))
            by_slot[ware->slot_id].push_back(ware.get());
    for (auto& [id, slot] : dealing.player.rows.table(guild_slots)) {
        if (by_slot.contains(static_cast<int>(id))) continue;
        slot.set("remain_purchase_count", 0);
        slot.set("purchase_count", -1);  // hides it
    }
    // No list here is empty, as an entry arises with its first ware, so drawFrom has something to
    // draw.
    for (auto& [id, wares] : by_slot) {
        const RefGuildProductShop& ware = drawFrom(wares, dealing.server.luck);
        SyncRow& slot = offer(dealing.player, guild_slots, id, ware);
        slot.set("remain_purchase_count", ware.purchase_count);
        slot.set("purchase_count", ware.purchase_count);  // how many may be bought, despite its name
    }
}

void restock(Dealing& dealing) {
    stockDailyShop(dealing);
    stockGuildShop(dealing);
    SyncRows& rows = dealing.player.rows;
    const std::int64_t tomorrow = dealing.server.clock.nextDay();
    rows.add("/user/shop/dailyproduct", 0, {}).countDown("remain_next_event_tick", tomorrow);
    rows.add("/user/shop/guildproduct", 0, {}).countDown("remain_next_event_tick", tomorrow);
    // No table has daily packages, but the lobby watches the time of this row.
    rows.add("/user/shop/dailypackage", 0, rowOf({{"package_id", 0}}))
        .countDown("next_update_remain_time_tick", tomorrow);
}

bool isLocked(GameCall& call, int id) {
    // A place is locked if the table has a lock for it, the castle is too low and the player
    // hasn't opened it by payment. With a lock at level 10, a castle of level 10 opens it for
    // nothing.
    const auto* lock = call.server.find<RefDailyProductShopUnlockSlot>(id);
    return lock && call.player.game().integer("castle_level") < lock->castle_level &&
           !askedRow(call.player, daily_slots, id).flag("is_unlock");
}

void sell(GameCall& call, const SyncRow& slot) {
    pay(call, slot.integer("payment_type"), slot.integer("payment_amount"));
    grant(call, rewardOf(slot));
}

void buyDailyWare(GameCall& call) {
    const int id = call.request.integer("slot_id");
    SyncRow& slot = askedRow(call.player, daily_slots, id);
    if (isLocked(call, id)) throw Refusal(INVALID_CONDITION);
    // This also refuses the places that stockDailyShop left closed, as they carry the same flag.
    // For a card the flag is decided anew at the end.
    takeOnce(slot, "sold_out");
    sell(call, slot);
    if (slot.integer("payment_type") == RewardType::cash) advanceMission(call, IconMission::ruby_wares);
    if (slot.integer("reward_type") != RewardType::card) return;
    // Research lets the player buy it again.
    const SyncRow* before = call.player.notes.find(cards_bought, id);
    const int bought = before ? before->integer("count") + 1 : 1;
    call.player.notes.add(cards_bought, id, rowOf({{"count", bought}}));
    // If research gives 2, the counts 1 and 2 leave the slot open and the third purchase closes
    // it. With 0, the first one does.
    slot.set("sold_out", bought > researchValue(call, GameConst::Skill::ID::skill_id_special_card_buy_count));
}

// One after the other.
void unlockDailySlot(GameCall& call) {
    const int id = call.request.integer("slot_id");
    const auto& lock = call.server.row<RefDailyProductShopUnlockSlot>(id);
    if (!isLocked(call, id)) throw Refusal(ALREADY_COMPLETED);
    // To open place 4, place 3 must be open, by payment or by castle level. A place without a lock
    // counts as open, so there is somewhere to begin.
    if (isLocked(call, id - 1)) throw Refusal(INVALID_CONDITION);
    pay(call, lock.payment_type, lock.payment_amount);
    askedRow(call.player, daily_slots, id).set("is_unlock", true);
}

void buyGuildWare(GameCall& call) {
    SyncRow& slot = askedRow(call.player, guild_slots, call.request.number("slot_id"));
    if (slot.integer("remain_purchase_count") < 1) throw Refusal(REACH_TO_LIMIT);
    // The look was missing when the shop was stocked, but the player may have got it since.
    if (hasLook(call, slot.integer("reward_type"), slot.integer("reward_ref_id"))) throw Refusal(ALREADY_COMPLETED);
    slot.add("remain_purchase_count", -1);
    sell(call, slot);
}

}  // namespace

void addShop(GameServer& server) {
    server.on_new_day.push_back(restock);
    // Told at login and again when the season is refreshed, so that a player who stays online
    // learns of the new discounts.
    server.on_login.push_back(tellLooksOnSale);
    server.on_refresh[GameConst::TimeBasedContentType::skin_discount_season_seq] = tellLooksOnSale;
    server.on("Shop_Buy", buy);
    server.on("Shop_Buy_Count", buyMissingGold);
    server.on("Shop_DailyProduct_BuySpecial", buyDailyWare);
    server.on("Shop_DailyProduct_SlotUnlock", unlockDailySlot);
    server.on("Shop_GuildProduct_Buy", buyGuildWare);

    // The wares change with the day, and not before.
    server.on("Shop_DailyProduct_RefreshSlot", [](GameCall&) { throw Refusal(NOT_YET); });
    // There is no shop of single cards, and there are no crown packages and no recycled packs.
    server.on({"Shop_DailyCard_BuyNormal", "Shop_DailyCard_BuySpecial", "CrownPackageFree", "RecyclePack_Complete",
               "RecyclePack_ChangeAll"},
              [](GameCall&) { throw Refusal(INVALID_PARAM); });
}

}  // namespace tarnhold::server
