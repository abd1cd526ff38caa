#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefGuildMemberAuthority : RefDataItem {
    int grade = 0;         // GameConst::Guild::UserGrade
    int authority_id = 0;  // GameConst::Guild::MemberAuthority
    bool authority = false;
    FIELDS(RefGuildMemberAuthority, grade, authority_id, authority)

    static constexpr int MakeKey(int grade, int authority_id) { return authority_id + grade * 100000; }
    int GetKey() const override { return MakeKey(grade, authority_id); }

    // A right is denied unless a row grants it.
    static bool GetAuthority(int grade, int authority_id) { return GetAuthority(MakeKey(grade, authority_id)); }
    static bool GetAuthority(int key);
};

// A part of guild emblems.
struct RefGuildImage : RefDataItem {
    int image_type = 0;  // GameConst::Guild::ImageType
    int image_id = 0;
    std::string image;
    FIELDS(RefGuildImage, image_type, image_id, image)

    static constexpr int MakeKey(int image_type, int image_id) { return image_id + image_type * 10000; }
    static constexpr int GetKey_Guild_Symbol(int image_id) { return MakeKey(1, image_id); }
    static constexpr int GetKey_Guild_Back(int image_id) { return MakeKey(2, image_id); }
    int GetKey() const override { return MakeKey(image_type, image_id); }
};

struct RefGuildProductShop : RefDataItem {
    int pid = 0;
    int slot_id = 0;
    int castle_level = 0;
    float weight_value = 0;
    float owned_weight_value = 0;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_amount = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    int purchase_count = 0;
    FIELDS(RefGuildProductShop, pid, slot_id, castle_level, weight_value, owned_weight_value, payment_type,
           payment_ref_id, payment_amount, reward_type, reward_ref_id, reward_amount, purchase_count)

    int GetKey() const override { return pid; }
};

// What the members get when one of them buys.
struct RefGuildPurchaseGift : RefDataItem {
    int gift_id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    int expire_time = 0;
    FIELDS(RefGuildPurchaseGift, gift_id, reward_type, reward_ref_id, reward_amount, expire_time)

    int GetKey() const override { return gift_id; }
};

struct RefGuildSupportPack : RefDataItem {
    int member_count = 0;
    int match_count_goal = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    float reward_bonus_ratio = 0;
    FIELDS(RefGuildSupportPack, member_count, match_count_goal, reward_type, reward_ref_id, reward_amount,
           reward_bonus_ratio)

    int GetKey() const override { return member_count; }
};

// How many cards a member may ask for, and give at once.
struct RefGuildCardSupportLeague : RefDataItem {
    int league_id = 0;
    int normal_request = 0;
    int rare_request = 0;
    int unique_request = 0;
    int legend_request = 0;
    int hero_request = 0;
    int normal_response = 0;
    int rare_response = 0;
    int unique_response = 0;
    int legend_response = 0;
    int hero_response = 0;
    int daily_max_response = 0;
    FIELDS(RefGuildCardSupportLeague, league_id, normal_request, rare_request, unique_request, legend_request,
           hero_request, normal_response, rare_response, unique_response, legend_response, hero_response,
           daily_max_response)

    int GetKey() const override { return league_id; }

    int GetRarityResponse(int rarity) const;
};

// The days on which cards of a rarity can be asked for, and the giver's reward.
struct RefGuildCardSupportRarity : RefDataItem {
    int card_rarity = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    int statistics_type = 0;
    int statistics_point = 0;
    bool sunday = false;
    bool monday = false;
    bool tuesday = false;
    bool wednesday = false;
    bool thursday = false;
    bool friday = false;
    bool saturday = false;
    FIELDS(RefGuildCardSupportRarity, card_rarity, reward_type, reward_ref_id, reward_amount, statistics_type,
           statistics_point, sunday, monday, tuesday, wednesday, thursday, friday, saturday)

    int GetKey() const override { return card_rarity; }

    // today, in UTC
    bool is_available_day() const;

    static int GetStaticPoint(int rarity);
};

}  // namespace tarnhold
