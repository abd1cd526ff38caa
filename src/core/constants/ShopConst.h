/*
 * Names the numbers that stand for rewards, payments, products, statuses and account skills. Under
 * GameConst the plain enums sit in namespaces of their own, so short names such as gold or free
 * can repeat without clashing, and their values convert to int without a cast. The enums under
 * Const share one scope, which their prefixed enumerators keep free of clashes. The two halves
 * number things separately, so compare a value with names from its own enum.
 */
#pragma once

#include <cstdint>

namespace tarnhold {
namespace GameConst {

// Rewards, payments and products

namespace RewardType {
// The league variants have no fixed offset from the plain ones: gold 10 goes with 11, but card 90
// goes with 94, and 91 is unpack_card_pack. Name the variant instead of adding to the plain value.
enum Enum : int {
    none = 0,
    gold = 10,
    gold_by_league = 11,
    event_coin = 20,
    event_treasure = 21,
    cash = 30,
    cash_by_league = 31,
    item = 50,
    castle_exp = 80,
    card_ticket = 89,
    card = 90,
    unpack_card_pack = 91,
    card_by_league = 94,
    card_by_rarity = 96,
    honor_player_icon = 100,
    attendance = 110,
    card_piece = 120,
    card_piece_by_league = 121,
    skin = 130,
    emoticon = 131,
    buff = 140,
    skill_point = 150,
    penalty_guard = 160,
    vip_package_piece = 170,
    vip_package_piece_mail = 171,
    battle_pass_point = 180,
    season_point = 190,
    vip_point = 200,
    coop_ticket = 210,
    legend_card_probability = 230,
    guild_token = 240,
    rune_box = 250,
    rune = 251
};
}
// Each number equals the reward type of the same currency.
namespace PaymentType {
enum Enum : int {
    none = 0,
    gold = 10,
    event_coin = 20,
    cash = 30,
    item = 50,
    skill_point = 150,
    battle_pass_point = 180,
    season_point = 190,
    legend_card_probability = 230,
    guild_token = 240,
    rune = 251
};
}
namespace Purchase::ProductType {
// From 26 up to 33 the numbers equal those of Const::ShopItemType. Below that they differ, as
// CrownPackage is 8 here and 3 there, so a cast between the two holds for the upper part only. 5,
// 23 and 25 have no name.
enum Enum : int {
    Normal = 1,
    LeaguePackage = 2,
    ScheduledPackage = 3,
    EventCoinShop = 4,
    CommonShopPackage = 6,
    MonthlyAmount = 7,
    CrownPackage = 8,
    SeasonPackage = 9,
    Skin_InGame = 10,
    Skin_InGameDiscount = 11,
    Skin_OutGame = 12,
    Skin_OutGameDiscount = 13,
    Emoticon_InGame = 14,
    Emoticon_InGameDiscount = 15,
    Emoticon_OutGame = 16,
    Emoticon_OutGameDiscount = 17,
    BeginnerPackage = 18,
    PartialOf = 19,
    VIP_Package = 20,
    Runtime_Schedule_Package = 21,
    BattlePass = 22,
    DailyPackage = 24,
    Membership_Ruby = 26,
    StepupPackage = 27,
    CommonPackage = 28,
    LegendStarterPackage = 29,
    SeasonalPackage_Krakan = 30,
    SeasonalPackage_Saint = 31,
    SeasonalPackage_Legend = 32,
    SeasonalPackage_Legend_StepUp = 33
};
}
namespace Purchase::CommonPackage {
// An id in another number range than ProductType, where BeginnerPackage is 18.
inline constexpr int Beginner_Package = 2010;
}
namespace Discount::DiscountID {
enum Enum : int {
    shop_level_dc_buy_cardpack = 1,
    shop_level_dc_daily_card_normal = 2,
    shop_level_dc_daily_card_special = 3,
    shop_level_dc_card_change_regist = 4,
    unlock_card_dc_daily_card_noraml = 11
};
}
namespace Discount::DiscountEventType {
// Not interchangeable with DiscountID: a card pack purchase is event 301 here and id 1 there.
enum Enum : int {
    shop_buy_cardpack = 301,
    shop_daily_card_buy_normal = 801,
    shop_daily_card_buy_special = 802,
    card_change_regist_card = 1601
};
}
namespace CardMaking {
// Both enums live in one scope and use 0 and 1, so once they are plain ints, a swapped type and
// amount still compile.
enum Type : int { craft = 0, scrap = 1 };
enum Amount : int { once = 0, all = 1 };
}  // namespace CardMaking
namespace RecyclePack::status {
enum Enum : int { completed = 0, recycling = 1 };
}
namespace CircularPack::Status {
enum Enum : int { Closed = 0, Open = 1 };
}
namespace CircularPack::Slot::Status {
// A zeroed slot status reads as SoldOut, not as None, which has to be set as -1.
enum Enum : int { None = -1, SoldOut = 0, OnSale = 1 };
}
namespace BeginnerPackage::Status {
// time_out is below wait, so a comparison such as status > activated finds sold_out but misses
// time_out.
enum Enum : int { wait = 0, activated = 1, time_out = -1, sold_out = 2 };
}
namespace LegendStarterPackage::Status {
enum Enum : int { wait = 0, activated = 1, sold_out = 2 };
}
namespace AdvertisementType {
enum Enum : int {
    quest_reward_multiply = 2,
    random_reward_roulette = 3,
    quest_renew = 4,
    gacha_with_ad = 5,
    battle_pass_support_reward = 6
};
}
namespace QuestRenewPayType {
enum Enum : int { free = 0, ad = 1 };
}

// Card packs, skins, account buffs and the account skill tree

namespace CardPack::Type {
enum Enum : int { L1_trainee = 1, L2_pupil = 2, L3_summoner = 3, L4_wizard = 4, L5_sage = 5 };
}
namespace CardPack::Gacha::Type {
enum Enum : int { free = 1, quest = 2, cash_1 = 3, cash_2 = 4 };
}
namespace CardPack::Gacha::PaymentMethod {
enum Enum : int { by_league = 1, config_for_free_gacha = 10 };
}
namespace CardPack::BattleRewardCardPackSlotState {
enum Enum : int { ready = 0, in_release = 1 };
}
namespace CardPackSlot::SlotStatus {
enum Enum : int { wait = 0, progress = 1 };
}
namespace Skin::State {
enum Enum : int { available = 0, possession = 1, wearing = 2 };
}
namespace Skin::BasicSkin {
// 0 is a real skin id, so it can't double as a mark for no skin.
inline constexpr int id = 0;
}
namespace Skin::PromotionType {
enum Enum : int { common = 0, free = 1, content = 2 };
}
// the account's buffs, not a match's
namespace Buff::Type {
enum Enum : int { match_reward_bonus = 1, prevent_league_degrade = 2, unpack_card_pack_bonus = 4 };
}
namespace Buff::Role {
enum Enum : int { period = 1, permanent = 2, semi_permanent = 3, server_global = 1000 };
}
// the nodes of the account's skill tree
namespace Skill::ID {
// 12 has two names, so a switch can't have a case for both; 3 and 4 have none.
enum Enum : int {
    skill_id_match_card_pack = 1,
    skill_id_match_win_gold = 2,
    skill_id_connect_reward = 5,
    skill_id_lucky_spin = 6,
    skill_id_quest_reward = 7,
    skill_id_card_disassembly_reward = 8,
    skill_id_card_support_possible_count = 9,
    skill_id_card_support_reward = 10,
    skill_id_shop_discount = 11,
    skill_id_special_card_buy_count = 12,
    bse = 12
};
}
namespace Skill::State {
// Zero is the state that names a possible upgrade, so a plain truth test picks the other four.
enum Enum : int { possible_upgrade = 0, penalty = 1, MaxLevel = 2, missing_league_point = 3, missing_skill_point = 4 };
}

}  // namespace GameConst

namespace Const {

// Rewards, payments and products

enum ShopItemType : int {
    ShopItemType_Ruby = 1,
    ShopItemType_Gold = 2,
    ShopItemType_CrownPackage = 3,
    ShopItemType_CrownPackage_Free = 4,
    ShopItemType_SeasonPackage = 5,
    ShopItemType_PremiumPass = 6,
    ShopItemType_VipPackage = 7,
    ShopItemType_BeginnerPackage = 8,
    ShopItemType_Membership_Ruby = 26,
    ShopItemType_StepupPackage = 27,
    ShopItemType_CommonPackage = 28,
    ShopItemType_LegendStarterPackage = 29,
    ShopItemType_SeasonalPackage_Krakan = 30,
    ShopItemType_SeasonalPackage_Saint = 31,
    ShopItemType_SeasonalPackage_Legend = 32,
    ShopItemType_SeasonalPackage_Legend_StepUp = 33,
    ShopItemType_Patial_of_Gold = 101
};
// Separate from PaymentType, where cash is 30 rather than 1.
enum ShopPriceType : int { ShopPriceType_Cash = 1, ShopPriceType_Ruby = 2 };
enum ItemType : int { ItemType_SpeedUp = 1 };
enum UpgradeType : int { UpgradeType_Castle = 1, UpgradeType_GoldStorage = 2, UpgradeType_Card = 3 };
inline constexpr int Upgrade_SlotMax = 5;

// Card packs, skins, account buffs and the account skill tree

inline constexpr int Match_Reward_CardPack_RefId = 2;

}  // namespace Const

}  // namespace tarnhold
