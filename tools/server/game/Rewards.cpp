/*
 * Gives players their rewards and takes their payments. grant() first adapts a reward to the
 * player's league, then sends it by type to a purse, an ornament, a card or a draw; it changes the
 * player's rows and notes for the screens what was given. Points may raise levels in the same
 * call, and the pieces of a package come back to grant() one by one. pay() takes from the same
 * purses. A Refusal may come after some rows have changed, so whoever catches it must not keep
 * them.
 */
#include "server/game/Rewards.h"

#include <algorithm>
#include <limits>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefBuff.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefItem.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefConfig.h"
#include "server/game/player/Loot.h"
#include "server/game/player/Mail.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Type = GameConst::RewardType;

// The most that put() lets a purse hold, and the most that one grant() may promise.
constexpr std::int64_t most = std::numeric_limits<std::int32_t>::max();
constexpr int most_boxes = 1000;  // each is opened and shown

// ---- what is counted

struct Currency {
    int type;
    const char* path;
    const char* column;
    // Null keeps a currency out of the rewards that are shown, as for card_piece.
    const char* shown = nullptr;   // its column among the rewards
    const char* bought = nullptr;  // spent last
};
constexpr Currency currencies[] = {
    {Type::gold, "/user/game", "gold", "reward_gold"},
    {Type::cash, "/user/game", "cash_system", "reward_cash", "cash_bought"},
    {Type::castle_exp, "/user/game", "castle_exp", "reward_castle_exp"},
    {Type::card_piece, "/user/coin", "card_piece"},
    {Type::skill_point, "/user/coin", "skill_point"},
    {Type::penalty_guard, "/user/coin", "penalty_guard"},
    {Type::season_point, "/user/coin", "season_point", "reward_season_point"},
    {Type::coop_ticket, "/user/coin", "coop_ticket_system", "reward_coop_pve_ticket", "coop_ticket_bought"},
    {Type::guild_token, "/user/coin", "guild_token", "reward_guild_token"},
    {Type::battle_pass_point, "/user/battlepass", "point", "reward_battle_pass_point"},
    {Type::vip_point, "/user/vip", "vip_point", "reward_vip_point"},
};

const Currency& currencyOf(int type) {
    const auto found = std::ranges::find(currencies, type, &Currency::type);
    if (found == std::end(currencies)) throw Refusal(INVALID_PARAM);
    return *found;
}

void put(SyncRow& purse, const char* column, std::int64_t amount) {
    // Compares by subtraction, so that the sum is not formed before it is known to fit: with an
    // amount of 50, a purse above 2147483597 is refused.
    if (purse.number(column) > most - amount) throw Refusal(REACH_TO_LIMIT);
    purse.add(column, amount);
}

void take(SyncRow* purse, const char* column, std::int64_t amount, int lack = INVALID_CONDITION) {
    // No purse counts as lacking even an amount of 0, as with a card that the player doesn't have.
    if (!purse || purse->number(column) < amount) throw Refusal(lack);
    purse->add(column, -amount);
}

// The player's coins or tokens of an event.
SyncRow& eventPurse(Dealing& dealing, int type, int event) {
    const bool coins = type == Type::event_coin;
    const char* path = coins ? "/user/event/coin" : "/user/event/token";
    for (auto& [slot, purse] : dealing.player.rows.table(path))
        if (purse.integer("event_id") == event) return purse;
    // Asked after the search, so a purse that exists can still be used when its event has left the
    // tables. A new one needs the event.
    if (coins ? !dealing.server.find<RefEventCoin>(event) : !dealing.server.find<RefEventToken>(event))
        throw Refusal(INVALID_PARAM);
    return dealing.player.rows.add(path, event, rowOf({{"slot_id", event}, {"event_id", event}, {"count", 0}}));
}

// The client has no rows for items.
SyncRow& itemPurse(Dealing& dealing, int item) {
    // The first use makes the purse with a count of 0, also when pay() asks for it.
    SyncRow* purse = dealing.player.notes.find("/items", dealing.server.row<RefItem>(item).id);
    return purse ? *purse : dealing.player.notes.add("/items", item, rowOf({{"count", 0}}));
}

// Pieces of cards of one rarity. Those without a rarity are counted with the coins.
SyncRow& essencePurse(Player& player, int rarity) {
    return askedRow(player, "/user/coin/rarity", rarity);
}

// Amounts of it are hundredths.
void addLegendChance(Player& player, std::int64_t amount) {
    SyncRow& coin = player.rows.row("/user/coin");
    // An amount of 250 adds 2.5. Taking 0.1 from 0.3 three times leaves about -3e-17 instead of 0,
    // so a tiny minus is let through and then raised to 0.
    const double chance = coin.real("legend_card_probability") + static_cast<double>(amount) / 100;
    if (chance < -1e-6) throw Refusal(INVALID_CONDITION);
    coin.set("legend_card_probability", std::max(chance, 0.0));
}

// ---- what follows from points

// Experience counts within a level.
void raiseCastle(Dealing& dealing) {
    SyncRow& game = dealing.player.game();
    // Several levels may come at once. At level 4 with 130 points, a next level that costs 100
    // leaves 30 at level 5, and the loop asks for level 6. After the last level the points just
    // gather.
    while (const auto* next = dealing.server.find<RefCastleLevel>(game.integer("castle_level") + 1)) {
        if (game.number("castle_exp") < next->exp) return;
        game.add("castle_exp", -next->exp);
        game.set("castle_level", next->level);
        // Runs once for each level gained, when the new level is already in the row.
        for (const auto& field : dealing.server.on_castle_level) field(dealing);
    }
}

void raiseVip(Dealing& dealing) {
    SyncRow& vip = dealing.player.rows.row("/user/vip");
    // Unlike the castle's, these points are not used up. With steps at 100 and 300, 150 points
    // pass the first and set its level, then stop with 300 as the next one. Past the last step,
    // the next level stays the last.
    for (const auto& [level, step] : dealing.server.rows<RefVIP>()) {
        vip.set("next_vip_level", level);
        vip.set("next_vip_point", step->point);
        if (vip.number("vip_point") < step->point) return;
        vip.set("vip_level", level);
    }
}

void grantCurrency(Dealing& dealing, const Reward& reward) {
    const Currency& currency = currencyOf(reward.type);
    // Comes after currencyOf(), so an unknown type is refused even when the amount is 0.
    if (reward.amount == 0) return;
    SyncRow& purse = dealing.player.rows.row(currency.path);
    std::int64_t amount = reward.amount;
    if (reward.type == Type::penalty_guard) {
        const int limit =
            dealing.server.setting<RefCommonConfig>(GameConst::ConfigKey::penalty_guard_max_possession_count);
        // Cut to the room that is left instead of refused: with a limit of 5 and 4 in the purse, 3
        // become 1, and that is also what the player is shown.
        amount = std::min(amount, limit - purse.number(currency.column));
    }
    // A currency without a column for what is bought takes bought amounts into its ordinary one.
    put(purse, reward.bought && currency.bought ? currency.bought : currency.column, amount);
    if (currency.shown) dealing.rewards.add(currency.shown, amount);
    // The points must be in the purse by now, as the levels are worked out from the rows.
    if (reward.type == Type::castle_exp) raiseCastle(dealing);
    if (reward.type == Type::vip_point) raiseVip(dealing);
    if (reward.type == Type::battle_pass_point) followPassPoints(dealing);
}

// ---- what is had once

struct Ornament {
    int type;
    const char* path;  // its rows have their id as key
    const char* column;
    const char* shown;
    bool (*exists)(const GameServer&, int id);
};
template <class T>
bool isIn(const GameServer& server, int id) {
    return server.find<T>(id);
}
constexpr Ornament ornaments[] = {
    {Type::skin, "/user/skin/skin", "skin_id", "array_skin", isIn<RefSkin>},
    {Type::emoticon, "/user/skin/emoticon", "emoticon_id", "array_emoticon", isIn<RefEmoticon>},
    {Type::honor_player_icon, "/user/honor/player/icon", "player_icon_ref_id", "array_icon", isIn<RefHonorPlayerIcon>},
};

const Ornament& ornamentOf(int type) {
    const auto found = std::ranges::find(ornaments, type, &Ornament::type);
    if (found == std::end(ornaments)) throw Refusal(INVALID_PARAM);
    return *found;
}

// There is no wardrobe in which the player could choose it.
void putOn(Dealing& dealing, int skin) {
    // The actor is the key, so the new skin replaces the one that this actor wore.
    const int actor = dealing.server.row<RefSkin>(skin).target_actor;
    dealing.player.rows.add("/user/skin/skin_slot", actor,
                            rowOf({{"slot_id", actor}, {"target_actor", actor}, {"skin_id", skin}}));
}

void grantOrnament(Dealing& dealing, int type, int id) {
    const Ornament& ornament = ornamentOf(type);
    if (!ornament.exists(dealing.server, id)) throw Refusal(INVALID_PARAM);
    SyncRow& owned = dealing.player.rows.add(ornament.path, id, rowOf({{ornament.column, id}}));
    // Icons have no such column, and all rows of a table must have the same ones.
    if (type != Type::honor_player_icon) owned.set("slot_id", id);
    dealing.rewards.add(ornament.shown, rowOf({{"ref_id", id}}));
    if (type == Type::skin) putOn(dealing, id);
}

// ---- the rest

void grantCard(Dealing& dealing, int id, std::int64_t copies) {
    GameServer& server = dealing.server;
    const auto& rarity = server.row<RefActorRarity>(server.row<RefActor>(id).rarity);
    if (copies == 0) return;
    // Gives no copies yet, but the row that the lines below count on; how many fit is worked out
    // next.
    server.addCard(dealing.player, id, 0);
    // With a limit of 100, a count of 95 and 8 copies, 5 are kept and 3 turned into gold, which at
    // 10 each makes 30. Before the last level all are kept.
    const std::int64_t kept = std::min(copies, roomForCard(dealing, id));
    const std::int64_t gold = (copies - kept) * rarity.surplus_convert_gold;
    put(dealing.player.rows.row("/user/card", id), "count", kept);
    if (gold > 0) put(dealing.player.game(), "gold", gold);
    dealing.rewards.add("array_reward_card_item",
                        rowOf({{"ref_id", id}, {"original_count", copies}, {"actual_count", kept}, {"gold", gold}}));
}

// One that still runs lasts longer.
void grantBuff(Dealing& dealing, int id) {
    const std::int64_t time = dealing.server.row<RefBuff>(id).role_period_duration_time_minutes * Clock::minute;
    const SyncRow* running = dealing.player.rows.find("/user/buff", id);
    // A buff that runs until 5000 and lasts 600 more ends at 5600; at the time 1000, one that
    // ended at 400 gets 1600. Worked out before add() replaces the row that running points to.
    const std::int64_t from = std::max(dealing.now(), running ? running->number("expire_remain_time_tick") : 0);
    dealing.player.rows.add("/user/buff", id, rowOf({{"slot_id", id}, {"buff_id", id}}))
        .countDown("expire_remain_time_tick", from + time);
}

void grantDayOfPiece(Dealing& dealing, int piece) {
    dealing.server.row<RefVIPPackagePiece>(piece);
    // Each item goes through grant() by itself, so the league may change its amount too.
    for (const auto& [key, item] : dealing.server.rows<RefVIPPackagePieceItem>())
        if (item->id == piece) grant(dealing, {item->reward_type, item->reward_ref_id, item->reward_amount});
}

}  // namespace

Reward forLeagueOf(Dealing& dealing, const Reward& reward) {
    const auto* growth =
        dealing.server.find<RefLeagueGrowth>(RefLeagueGrowth::makeKey(reward.type, dealing.player.league()));
    if (!growth) return reward;
    // The fraction is cut off: a ratio of 1.5 makes 7 of 5. The growth row may also change the
    // type; the ref_id and whether it was bought stay.
    const float amount = growth->growh_ratio * static_cast<float>(reward.amount);
    return {growth->reward_type, reward.ref_id, static_cast<std::int64_t>(amount), reward.bought};
}

void grant(Dealing& dealing, const Reward& promised) {
    if (promised.amount < 0 || promised.amount > most) throw Refusal(INVALID_PARAM);
    const Reward reward = forLeagueOf(dealing, promised);
    const int id = reward.ref_id;
    // For what is given piece by piece. The limit is checked before the first, so too many give
    // none at all, and an amount of 0 opens nothing.
    const auto each = [&](const auto& open) {
        if (reward.amount > most_boxes) throw Refusal(REACH_TO_LIMIT);
        for (int box = 0; box < reward.amount; ++box) open();
    };
    switch (reward.type) {
        case Type::none:
            return;
        case Type::card:
            return grantCard(dealing, id, reward.amount);
        case Type::unpack_card_pack:
            return each([&] { openPack(dealing, id, dealing.player.league()); });
        case Type::card_by_rarity:
            return drawCards(dealing, static_cast<int>(reward.amount), dealing.player.league(), id);
        case Type::card_ticket:
            return each([&] { openTicket(dealing, id); });
        case Type::rune_box:
            return each([&] { openRuneBox(dealing, id, dealing.player.league()); });
        case Type::rune:
            return each([&] { makeRune(dealing, id); });
        case Type::skin:
        case Type::emoticon:
        case Type::honor_player_icon:
            return grantOrnament(dealing, reward.type, id);
        case Type::buff:
            return each([&] { grantBuff(dealing, id); });
        case Type::vip_package_piece:
            return each([&] { mailPieceDaily(dealing, id); });
        case Type::vip_package_piece_mail:
            return each([&] { grantDayOfPiece(dealing, id); });
        case Type::item:
            return put(itemPurse(dealing, id), "count", reward.amount);
        case Type::event_coin:
        case Type::event_treasure:
            put(eventPurse(dealing, reward.type, id), "count", reward.amount);
            return dealing.rewards.add(
                reward.type == Type::event_coin ? "array_reward_event_coin" : "array_reward_event_token",
                rowOf({{"ref_id", id}, {"count", reward.amount}}));
        case Type::legend_card_probability:
            addLegendChance(dealing.player, reward.amount);
            return dealing.rewards.add("array_legend_card_probability",
                                       rowOf({{"legend_card_probability", static_cast<double>(reward.amount) / 100}}));
        case Type::card_piece:
            // Without an id these are the plain pieces among the coins; otherwise the id is a
            // rarity with a purse of its own.
            if (id == 0) return grantCurrency(dealing, reward);
            put(essencePurse(dealing.player, id), "mystic_essence", reward.amount);
            return dealing.rewards.add("array_reward_mystic_essence",
                                       rowOf({{"rarity", id}, {"count", reward.amount}}));
        // A type that isn't among the currencies either is refused in currencyOf().
        default:
            return grantCurrency(dealing, reward);
    }
}

void pay(Dealing& dealing, int type, std::int64_t amount, int ref_id) {
    if (amount < 0) throw Refusal(INVALID_PARAM);
    switch (type) {
        case Type::none:
            return;
        case Type::card:
            return take(dealing.player.rows.find("/user/card", ref_id), "count", amount);
        case Type::item:
            return take(&itemPurse(dealing, ref_id), "count", amount);
        case Type::event_coin:
        case Type::event_treasure:
            return take(&eventPurse(dealing, type, ref_id), "count", amount);
        case Type::legend_card_probability:
            // Shares the check for a chance that is too small with grant(), by a negative amount.
            return addLegendChance(dealing.player, -amount);
        case Type::card_piece:
            // Without a ref_id it leaves the switch and is paid like any currency below.
            if (ref_id != 0) return take(&essencePurse(dealing.player, ref_id), "mystic_essence", amount);
    }
    const Currency& currency = currencyOf(type);
    SyncRow& purse = dealing.player.rows.row(currency.path);
    const int lack = type == Type::gold ? NOT_ENOUGH_GOLD : type == Type::cash ? NOT_ENOUGH_CASH : INVALID_CONDITION;
    // With 30 given and 50 bought, a price of 70 takes 30 and 40. The bought part is taken first,
    // so when it doesn't suffice the given one is still untouched. Without a bought column given
    // equals amount, and the next line takes nothing.
    const std::int64_t given = currency.bought ? std::min(amount, purse.number(currency.column)) : amount;
    if (given < amount) take(&purse, currency.bought, amount - given, lack);
    take(&purse, currency.column, given, lack);
}

// Without limit, as long as they bring a further level.
std::int64_t roomForCard(Dealing& dealing, int id) {
    const GameServer& server = dealing.server;
    const SyncRow* card = dealing.player.rows.find("/user/card", id);
    const auto& rarity = server.row<RefActorRarity>(server.row<RefActor>(id).rarity);
    // A card not yet owned has room without limit. An owned hero, or a card with no upgrade row
    // for its next level, has what the limit leaves: 5 at 95 of 100, and 0 when the count is
    // already above it.
    const bool grows = !card || (!server.isHero(id) && server.find<RefActorUpgrade>(RefActorUpgrade::MakeKey(
                                                           rarity.rarity, card->integer("level") + 1)));
    return grows ? std::numeric_limits<std::int64_t>::max()
                 : std::max<std::int64_t>(rarity.max_level_card_limit - card->number("count"), 0);
}

// Just for the types among the ornaments; others are refused instead of answered with false.
bool owns(Player& player, int type, int ref_id) {
    return player.rows.find(ornamentOf(type).path, ref_id);
}

void addRewards(GameServer& server) {
    server.on_new_player.push_back([](Dealing& dealing) {
        // The row must be there before raiseVip(), which adds the columns for the next level, so
        // that a new player already sees his first goal.
        dealing.player.rows.add("/user/vip", 0, rowOf({{"vip_level", 0}, {"vip_point", 0}}));
        raiseVip(dealing);
    });
}

}  // namespace tarnhold::server
