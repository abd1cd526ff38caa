// Luck for sale: the card packs of the shop, and the wheel.
#include <cmath>

#include "core/constants/GameConst.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefRoulette.h"
#include "refdata/store/RefConfig.h"
#include "server/game/player/Research.h"
#include "server/game/shop/Selling.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Gacha = GameConst::CardPack::Gacha;

// ---- card packs

constexpr const char* packs_bought = "/user/cardpack/gacha/acc/buy";
// One row for each count whose reward has been taken.
constexpr const char* counts_rewarded = "/user/cardpack/gacha/acc/buy/reward";
constexpr int most_packs_at_once = 10;

void offerPacks(Dealing& dealing) {
    SyncRows& rows = dealing.player.rows;
    // The wait ends at this very moment, so a new player's first free draw is ready at once.
    rows.add("/user/cardpack", 0, rowOf({{"user_id", dealing.player.user_id}}))
        .countDown("free_gacha_remain_tick", dealing.now());
    // Every pack gets its row now, also those that drawPacks will refuse to sell, so later code
    // can rely on the counter being there.
    for (const auto& [id, gacha] : dealing.server.rows<RefCardPackGacha>()) {
        rows.add("/user/cardpack/gacha", id,
                 rowOf({{"gacha_ref_id", id}, {"card_pack_ref_id", gacha->card_pack_ref_id}}));
        rows.add(packs_bought, id, rowOf({{"slot_id", id}, {"gacha_ref_id", id}, {"acc_buy", 0}}));
    }
}

void useFreeDraw(GameCall& call) {
    SyncRow& packs = call.player.rows.row("/user/cardpack");
    // The column holds the moment of the next free draw, so it is compared with the time now.
    if (call.now() < packs.number("free_gacha_remain_tick")) throw Refusal(NOT_YET);
    const int minutes = call.server.setting<RefCardPackGachaConfig>(Gacha::Config::free_gacha_interval_min);
    // The wait runs from this draw, not from when it became free; unused time isn't saved up for a
    // second one.
    packs.countDown("free_gacha_remain_tick", call.now() + minutes * Clock::minute);
}

void payForDraw(GameCall& call, int gacha) {
    const auto& price = call.server.row<RefCardPackGachaPaymentLeague>(
        RefCardPackGachaPaymentLeague::MakeKey(gacha, call.player.league()));
    // The value is added to 1, so it has to be negative to lower the price, and without the skill
    // the full price stays. With -0.25 a price of 101 becomes 75.75, rounded up to 76.
    const float share = 1 + researchValue(call, GameConst::Skill::ID::skill_id_shop_discount);
    pay(call, price.payment_type, static_cast<int>(std::ceil(share * price.payment_value)));
}

void drawPacks(GameCall& call) {
    const auto& gacha = call.server.row<RefCardPackGacha>(call.request.integer("ref_id"));
    const int count = call.request.integer("count");
    // A view_seq of -1 marks a pack that can't be bought. The limits on count matter because the
    // loop below pays once for each pack, and a count below 1 would pay nothing.
    if (gacha.view_seq == -1 || count < 1 || count > most_packs_at_once) throw Refusal(INVALID_PARAM);
    requireReached(call.player, gacha.need_league_ref_id, gacha.need_castle_level);
    // Each pack is paid for by itself, so rounding applies to each: at 37.5, four packs cost 4
    // times 38, or 152. A free draw starts its wait again, so while the interval is above 0 a
    // second one in the same request is refused.
    for (int i = 0; i < count; ++i)
        gacha.payment_method == Gacha::PaymentMethod::config_for_free_gacha ? useFreeDraw(call)
                                                                            : payForDraw(call, gacha.id);
    // This total counts free and paid packs alike, and takeCountReward measures against it.
    call.player.rows.row(packs_bought, gacha.id).add("acc_buy", count);
    grant(call, {GameConst::RewardType::unpack_card_pack, gacha.card_pack_ref_id, count});
}

void takeCountReward(GameCall& call) {
    const int gacha = call.request.integer("ref_id"), count = call.request.integer("acc_buy");
    // The request names a threshold, not the player's total: with 12 bought, the reward for 10 can
    // be taken.
    if (askedRow(call.player, packs_bought, gacha).integer("acc_buy") < count) throw Refusal(NOT_YET);
    const SyncRows::Table& taken = call.player.rows.table(counts_rewarded);
    // A reward is known by pack and threshold together, so the rows are searched for the pair;
    // their slots say nothing about it.
    for (const auto& [slot, row] : taken)
        if (row.integer("gacha_ref_id") == gacha && row.integer("acc_buy") == count) throw Refusal(ALREADY_COMPLETED);
    grantAll<RefCardPackGachaACCBuyReward>(
        call, [&](const auto& reward) { return reward.gacha_ref_id == gacha && reward.acc_buy == count; });
    // Rows are added here and not removed, so the size plus one is a free slot: with two rows the
    // next one is 3.
    const std::int64_t slot = std::ssize(taken) + 1;
    call.player.rows.add(counts_rewarded, slot,
                         rowOf({{"slot_id", slot}, {"gacha_ref_id", gacha}, {"acc_buy", count}}));
}

// ---- the wheel: it stands among a new player's rows, with its prizes

constexpr const char* wheels = "/user/roulette";
// The moment from which the next turn for an ad is allowed, kept in the wheel's row.
constexpr const char* wheel_wait = "roulette_available_remain_time_tick";

// Free turns and those for an ad are counted apart; only the latter have a wait between them.
void useTurn(GameCall& call, const RefRoulette& rules, SyncRow& wheel, bool free) {
    // The chosen column is raised below and set back to 0 by renewTurns, so its name has to be the
    // same there.
    const char* count = free ? "daily_free_roulette_count" : "daily_roulette_count";
    if (wheel.integer(count) >= (free ? rules.daily_roulette_count_free : rules.daily_roulette_count))
        throw Refusal(REACH_TO_LIMIT);
    wheel.add(count, 1);
    if (free) return;
    if (call.now() < wheel.number(wheel_wait)) throw Refusal(NOT_YET);
    // The wait starts with the turn just taken. A free turn has returned above and leaves it as it
    // was.
    wheel.countDown(wheel_wait, call.now() + rules.times_roulette_interval_time_sec * Clock::second);
}

// Every so many turns bring the next bonus; after the last comes the first.
void countTowardBonus(GameCall& call, const RefRoulette& rules, SyncRow& wheel) {
    wheel.add("bonus_roulette_count", 1);
    if (wheel.integer("bonus_roulette_count") < rules.bonus_roulette_interval) return;
    // The counter starts again even if the wheel has no bonuses, in which case the next lines end
    // without a grant.
    wheel.set("bonus_roulette_count", 0);
    std::vector<Reward> bonuses;
    for (const auto& [key, bonus] : call.server.rows<RefRouletteBonus>())
        if (bonus->roulette_id == rules.roulette_id) bonuses.push_back(rewardOf(*bonus));
    // Without this, the remainder below would divide by zero.
    if (bonuses.empty()) return;
    // The sequence is the number of the last bonus given, which is also the index of the next.
    // With three bonuses, 0, 1 and 2 give the first, second and third; then 3 % 3 is 0 and the
    // first comes again, stored as 1.
    const std::size_t next = wheel.integer("bonus_roulette_sequence") % bonuses.size();
    wheel.set("bonus_roulette_sequence", next + 1);
    grant(call, bonuses[next]);
}

void turn(GameCall& call, int id, bool free) {
    const auto& rules = call.server.row<RefRoulette>(id);
    SyncRow& wheel = askedRow(call.player, wheels, id);
    // The turn is counted before the prize is drawn, so one that is refused grants nothing.
    useTurn(call, rules, wheel, free);
    std::vector<Reward> prizes;
    // Prizes come from the player's own rows, not from the reference tables. The list is gathered
    // for this wheel, and the random number is an index into it.
    for (const auto& [key, slot] : call.player.rows.table("/user/roulette/slot"))
        if (slot.integer("roulette_id") == id) prizes.push_back(rewardOf(slot));
    grant(call, prizes.at(call.server.luck.Next(static_cast<int>(prizes.size()))));
    countTowardBonus(call, rules, wheel);
}

// The draw for an ad is a turn of the first wheel.
void drawForAd(GameCall& call) {
    constexpr int wheel = 1, kind = GameConst::AdvertisementType::gacha_with_ad;
    // The turn has to come first: it sets the wait that is copied below, so that the ad's row and
    // the wheel show the same moment.
    turn(call, wheel, false);
    call.player.rows.add("/user/ad", kind, rowOf({{"ad_reward_type", kind}, {"param1", 0}}))
        .countDown("ad_reward_type_tick", call.player.rows.row(wheels, wheel).number(wheel_wait));
}

void renewTurns(Dealing& dealing) {
    // The wait after an ad and the progress toward the next bonus aren't touched, so both carry
    // over into the new day.
    for (auto& [id, wheel] : dealing.player.rows.table(wheels))
        for (const char* count : {"daily_free_roulette_count", "daily_roulette_count"}) wheel.set(count, 0);
}

}  // namespace

void addDraws(GameServer& server) {
    server.on_new_player.push_back(offerPacks);
    server.on_new_day.push_back(renewTurns);
    server.on("CardPackGacha_Buy", drawPacks);
    server.on("CardPackGacha_ACC_Buy_Reward_Receive", takeCountReward);
    server.on("RouletteConsume", [](GameCall& call) {
        turn(call, call.request.integer("roulette_id"), call.request.flag("free_roulette_consume"));
    });
    server.on("AdGachaConsume", drawForAd);
}

}  // namespace tarnhold::server
