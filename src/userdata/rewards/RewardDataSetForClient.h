/*
 * Plain data that describes what was granted, with sums as numbers and single grants as lists.
 * Tickets, rune boxes and opened packs contain further sets of the same type, so a set is a tree,
 * and a screen that shows all of it has to descend into those. FIELDS names the members for the
 * code that reads them, so a new member has to be added there as well.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/base/Fields.h"

namespace tarnhold {

// What an operation has granted, for the screens that show it. The player's rows change by the sync tree beside it.

struct RewardMysticEssenceInfo {
    // There is no ref_id here: the rarity alone tells which essence was granted.
    int rarity = 0;
    int count = 0;
    FIELDS(RewardMysticEssenceInfo, rarity, count)
};

struct RewardCardItemInfo {
    int ref_id = 0;
    // May differ from actual_count, so a screen that shows what arrived must not use this one.
    int original_count = 0;
    int actual_count = 0;  // what the player received
    int gold = 0;
    FIELDS(RewardCardItemInfo, ref_id, original_count, actual_count, gold)
};

struct RewardGoldItemInfo {
    int count = 0;
    FIELDS(RewardGoldItemInfo, count)
};

struct RewardItemInfo {
    // Used for event coins and for event tokens alike. The entry doesn't say which it is; only the
    // list that holds it does.
    int ref_id = 0;
    int count = 0;
    FIELDS(RewardItemInfo, ref_id, count)
};

struct RewardBonusByBuff {
    int buff_id = 0;
    int bonus_amount = 0;
    FIELDS(RewardBonusByBuff, buff_id, bonus_amount)
};

struct RTCBurningBonus {
    int event_id = 0;
    int bonus_amount = 0;
    float bonus_ratio = 0;
    FIELDS(RTCBurningBonus, event_id, bonus_amount, bonus_ratio)
};

struct RewardPlayerIconInfo {
    int ref_id = 0;
    FIELDS(RewardPlayerIconInfo, ref_id)
};

struct RewardSkinInfo {
    int ref_id = 0;
    FIELDS(RewardSkinInfo, ref_id)
};

struct RewardEmoticonInfo {
    int ref_id = 0;
    FIELDS(RewardEmoticonInfo, ref_id)
};

struct RewardLegendCardProbabilityInfo {
    float legend_card_probability = 0;
    FIELDS(RewardLegendCardProbabilityInfo, legend_card_probability)
};

struct RewardRuneInfo {
    // A slot, where icons, skins and emoticons give a ref_id. The two kinds of number must not be
    // mixed.
    int slot_id = 0;
    FIELDS(RewardRuneInfo, slot_id)
};

struct RewardDataSetForClient {
    // These hold sets of their own.
    struct RewardCardTicketInfo {
        int ticket_id = 0;
        // Held by pointer, because a set can't contain itself by value. It is null until filled,
        // so check it before descending.
        Shared<RewardDataSetForClient> reward_data_set;
        FIELDS(RewardCardTicketInfo, ticket_id, reward_data_set)
    };

    struct RewardRuneBoxInfo {
        int rune_box_id = 0;
        Shared<RewardDataSetForClient> reward_data_set;
        FIELDS(RewardRuneBoxInfo, rune_box_id, reward_data_set)
    };

    struct CardPackUnpackResultForClient {
        int card_pack_ref_id = 0;
        // Keeps the packs apart. The total of all packs takes a walk over these sets, whose
        // entries are pointers too.
        std::vector<Shared<RewardDataSetForClient>> array_reward_data_set;  // one for each pack that was opened
        FIELDS(CardPackUnpackResultForClient, card_pack_ref_id, array_reward_data_set)
    };

    // The first three sums have 64 bits, the rest are int. Gold in the lists below is int as well,
    // so add it up in 64 bits.
    std::int64_t reward_gold = 0;
    std::int64_t reward_cash = 0;
    std::int64_t reward_consumed_cardpack_point = 0;
    int reward_castle_exp = 0;
    int reward_battle_pass_point = 0;
    int reward_season_point = 0;
    int reward_vip_point = 0;
    int reward_coop_pve_ticket = 0;
    int reward_guild_token = 0;
    std::vector<RewardMysticEssenceInfo> array_reward_mystic_essence;
    std::vector<RewardCardItemInfo> array_reward_card_item;
    std::vector<RewardGoldItemInfo> array_reward_gold_item;
    std::vector<RewardItemInfo> array_reward_event_coin;
    std::vector<RewardItemInfo> array_reward_event_token;
    // Has one entry for a card_pack_ref_id with the sets of its packs inside, so its size is not
    // the number of opened packs.
    std::vector<CardPackUnpackResultForClient> array_card_pack_unpack_result;
    std::vector<RewardBonusByBuff> array_bonus_by_buff;
    std::vector<RewardPlayerIconInfo> array_icon;
    std::vector<RewardSkinInfo> array_skin;
    std::vector<RewardEmoticonInfo> array_emoticon;
    std::vector<RTCBurningBonus> array_burning_event_bonus;
    std::vector<RewardCardTicketInfo> array_card_ticket;
    std::vector<RewardLegendCardProbabilityInfo> array_legend_card_probability;
    std::vector<RewardRuneBoxInfo> array_rune_box;
    std::vector<RewardRuneInfo> array_rune;
    FIELDS(RewardDataSetForClient, reward_gold, reward_cash, reward_consumed_cardpack_point, reward_castle_exp,
           reward_battle_pass_point, reward_season_point, reward_vip_point, reward_coop_pve_ticket, reward_guild_token,
           array_reward_mystic_essence, array_reward_card_item, array_reward_gold_item, array_reward_event_coin,
           array_reward_event_token, array_card_pack_unpack_result, array_bonus_by_buff, array_icon, array_skin,
           array_emoticon, array_burning_event_bonus, array_card_ticket, array_legend_card_probability, array_rune_box,
           array_rune)
};

using RewardCardTicketInfo = RewardDataSetForClient::RewardCardTicketInfo;
using RewardRuneBoxInfo = RewardDataSetForClient::RewardRuneBoxInfo;
using CardPackUnpackResultForClient = RewardDataSetForClient::CardPackUnpackResultForClient;

// Under "common_output" of an answer, and in the end of a match.
struct ExchangeResult {
    // Null by default, which differs from a set that is there but empty.
    Shared<RewardDataSetForClient> reward_data_set;
    FIELDS(ExchangeResult, reward_data_set)
};

}  // namespace tarnhold
