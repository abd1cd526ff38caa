/*
 * Describes card packs and the tables around them: what a pack yields, how long it waits, which
 * pack it stands in for, and the offers and tickets that go with it. Rows refer to each other by
 * id, and a pack's drop_type tells which of two result tables to read. One result table is keyed
 * by pack and league together, so PostLink_Static adds a map from the pack alone to one of its
 * rows.
 */
#pragma once

#include <string>

#include "core/base/OrderedMap.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// A loot box.
struct RefCardPack : RefDataItem {
    int id = 0;
    int pack_type = 0;  // GameConst::CardPack::Type
    int drop_type = 0;
    int drop_count = 0;
    std::string icon;
    // isRankingPack compares this text with a marker, so an edit here can change what kind of pack
    // it is.
    std::string effect_string;
    int duplicated_type = 0;
    int role_type = 0;
    int tier_type = 0;
    int forced_unlock = 0;
    FIELDS(RefCardPack, id, pack_type, drop_type, drop_count, icon, effect_string, duplicated_type, role_type,
           tier_type, forced_unlock)

    int GetKey() const override { return id; }

    // the rarity that the icon stands for, 0 for any other icon
    int GetRandomCardRarityKey() const;
    // The pack's contents stand in RefCardPackResult2, not in RefCardPackResult.
    bool use_result2() const { return drop_type == 4 || drop_type == 5; }
    // The whole text must match, case included; an empty string is no ranking pack.
    bool isRankingPack() const { return effect_string == "ranking_pack"; }
    bool use_skill_reward() const { return false; }
};

// What a pack yields to a player of a league: gold and cards by rarity. The fraction of a count is the
// chance of one more card.
struct RefCardPackResult : RefDataItem {
    int card_pack_ref_id = 0;
    int league_ref_id = 0;
    int gold_min = 0;
    int gold_max = 0;
    // A rare_count of 2.25 means two cards and a 25 percent chance of a third. getFixedCardCount
    // covers all five rarities, getBounusCount all but normal.
    float normal_count = 0;
    float rare_count = 0;
    float unique_count = 0;
    float legend_count = 0;
    float hero_count = 0;
    FIELDS(RefCardPackResult, card_pack_ref_id, league_ref_id, gold_min, gold_max, normal_count, rare_count,
           unique_count, legend_count, hero_count)

    static constexpr int MakeKey(int card_pack_ref_id, int league_ref_id) {
        // Pack 12, league 3 gives 1203. League ids must stay below 100, or a row takes a key of
        // the next pack: pack 11, league 103 is 1203 too.
        return league_ref_id + card_pack_ref_id * 100;
    }
    int GetKey() const override { return MakeKey(card_pack_ref_id, league_ref_id); }
    void PostLink_Static() override;

    // This is the pack's id and not the row's key: rows of one pack in different leagues share it.
    int id() const { return card_pack_ref_id; }
    int league() const { return league_ref_id; }
    int GoldMin() const { return gold_min; }
    int GoldMax() const { return gold_max; }
    float Normal() const { return normal_count; }
    float Rare() const { return rare_count; }
    float Unique() const { return unique_count; }
    float Legend() const { return legend_count; }
    float Hero() const { return hero_count; }

    // By rarity: the whole cards, and the chances of one more.
    void getFixedCardCount(OrderedMap<int, int>& dic_out) const;
    // Both methods add to dic_out without clearing it, so pass an empty map to get the yield of
    // one row alone.
    void getBounusCount(OrderedMap<int, float>& dic_out) const;

    // the key of a pack's first row, -1 without one
    static int getResultKey_from_RefID(int cardpack_id) { return _dic_result_key.get(cardpack_id, -1); }

    // Maps a pack id to a full row key, such as 12 to 1203. It keeps one row for each pack, the
    // first met, so finding the row of a given league takes MakeKey instead. Until PostLink_Static
    // has run, lookups give -1.
    static inline OrderedMap<int, int> _dic_result_key;
    LINKED(_dic_result_key)
};

// The contents of packs for which use_result2 holds. Gold and card counts come as pairs of a
// minimum and a maximum, and the key is the pack alone, with no league.
struct RefCardPackResult2 : RefDataItem {
    int card_pack_ref_id = 0;
    float gold_min = 0;
    float gold_max = 0;
    float normal_count_min = 0;
    float normal_count_max = 0;
    float rare_count_min = 0;
    float rare_count_max = 0;
    float unique_count_min = 0;
    float unique_count_max = 0;
    float legend_count_min = 0;
    float legend_count_max = 0;
    float hero_count_min = 0;
    float hero_count_max = 0;
    float param1 = 0;
    float param2 = 0;
    float param3 = 0;
    float param4 = 0;
    float param5 = 0;
    float param6 = 0;
    float param7 = 0;
    FIELDS(RefCardPackResult2, card_pack_ref_id, gold_min, gold_max, normal_count_min, normal_count_max, rare_count_min,
           rare_count_max, unique_count_min, unique_count_max, legend_count_min, legend_count_max, hero_count_min,
           hero_count_max, param1, param2, param3, param4, param5, param6, param7)

    int GetKey() const override { return card_pack_ref_id; }
};

// How long a pack waits in its slot, and the price of opening it sooner.
struct RefCardPackSlot : RefDataItem {
    // This is also the row's key, so a pack has one waiting time and one price, whatever the
    // league.
    int cardpack_ref_id = 0;
    int weight = 0;
    int wait_time_sec = 0;
    int use_payment_type = 0;
    int use_payment_ref_id = 0;
    int use_payment_amount = 0;
    int use_payment_interval = 0;
    FIELDS(RefCardPackSlot, cardpack_ref_id, weight, wait_time_sec, use_payment_type, use_payment_ref_id,
           use_payment_amount, use_payment_interval)

    int GetKey() const override { return cardpack_ref_id; }

    // These accessors return the stored columns as they are: neither payment_cost nor
    // full_wait_time_sec takes anything off for time already waited.
    int payment_type() const { return use_payment_type; }
    int payment_ref_id() const { return use_payment_ref_id; }
    int payment_cost() const { return use_payment_amount; }
    int full_wait_time_sec() const { return wait_time_sec; }
    int cost_interval() const { return use_payment_interval; }
};

// A pack that is shown in place of another.
struct RefCardPackVirtual : RefDataItem {
    int card_pack_ref_id = 0;
    int original_card_pack_ref_id = 0;
    int league_ref_id = 0;
    FIELDS(RefCardPackVirtual, card_pack_ref_id, original_card_pack_ref_id, league_ref_id)

    int GetKey() const override { return card_pack_ref_id; }
};

// An offer of a card pack. card_pack_ref_id names the pack; prices by league and rewards for
// repeated purchases stand in tables of their own, which point back through gacha_ref_id.
struct RefCardPackGacha : RefDataItem {
    int id = 0;
    std::string image;
    int view_seq = 0;
    int payment_method = 0;  // GameConst::CardPack::Gacha::PaymentMethod
    int card_pack_ref_id = 0;
    int need_league_ref_id = 0;
    int need_castle_level = 0;
    int bundle_size = 0;
    int bundle_bonus = 0;
    FIELDS(RefCardPackGacha, id, image, view_seq, payment_method, card_pack_ref_id, need_league_ref_id,
           need_castle_level, bundle_size, bundle_bonus)

    int GetKey() const override { return id; }
};

// A reward for the purchases of an offer so far.
struct RefCardPackGachaACCBuyReward : RefDataItem {
    // A key apart from gacha_ref_id lets one offer have several rewards.
    int key = 0;
    int gacha_ref_id = 0;
    int acc_buy = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefCardPackGachaACCBuyReward, key, gacha_ref_id, acc_buy, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// The price of an offer for one league, hence a key made of both ids.
struct RefCardPackGachaPaymentLeague : RefDataItem {
    int gacha_ref_id = 0;
    int league_ref_id = 0;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_value = 0;
    FIELDS(RefCardPackGachaPaymentLeague, gacha_ref_id, league_ref_id, payment_type, payment_ref_id, payment_value)

    static constexpr int MakeKey(int gacha_ref_id, int league_ref_id) { return league_ref_id + gacha_ref_id * 1000; }
    // Offer 7, league 3 gives 7003. The factor is 1000 here but 100 in RefCardPackResult, so build
    // each key with its own type's MakeKey.
    int GetKey() const override { return MakeKey(gacha_ref_id, league_ref_id); }
};

struct RefCardTicket : RefDataItem {
    int ticket_id = 0;
    int tier = 0;
    int role_type = 0;
    int forced_unlock = 0;
    float rarity_1 = 0;  // odds by rarity
    float rarity_2 = 0;
    float rarity_3 = 0;
    float rarity_4 = 0;
    float rarity_5 = 0;
    std::string custom_thumbnail;
    FIELDS(RefCardTicket, ticket_id, tier, role_type, forced_unlock, rarity_1, rarity_2, rarity_3, rarity_4, rarity_5,
           custom_thumbnail)

    int GetKey() const override { return ticket_id; }
};

struct RefCardPickStatConfig : RefDataItem {
    int config_id = 0;
    int min_use_cnt = 0;
    int min_actor_type = 0;
    int min_hero_type = 0;
    FIELDS(RefCardPickStatConfig, config_id, min_use_cnt, min_actor_type, min_hero_type)

    int GetKey() const override { return config_id; }
};

}  // namespace tarnhold
