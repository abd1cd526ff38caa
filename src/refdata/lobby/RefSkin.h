/*
 * Holds the tables for skins and emoticons and the terms on which they are sold. The cosmetic and
 * its promotion are separate rows that share the same id as key, so a promotion is looked up with
 * the skin's or emoticon's own id. RefPromotion carries the common columns, and two derived types
 * add the id that identifies the cosmetic.
 */
#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefSkin : RefDataItem {
    int skin_id = 0;
    std::string skin_name;
    int rarity = 0;
    int target_actor = 0;
    int promotion_type = 0;  // GameConst::Skin::PromotionType
    int view_sequence = 0;
    bool team_color = false;
    // General text columns whose meaning is given by the accessors below; param4 has none.
    std::string param1;
    std::string param2;
    std::string param3;
    std::string param4;
    std::string json_param;
    FIELDS(RefSkin, skin_id, skin_name, rarity, target_actor, promotion_type, view_sequence, team_color, param1, param2,
           param3, param4, json_param)

    int GetKey() const override { return skin_id; }

    // Reads the same cell as castle_name. The row doesn't check which reading applies, so the
    // caller has to know what kind of skin it holds.
    const std::string& actor_data() const { return param1; }
    const std::string& castle_name() const { return param1; }
    const std::string& portrait() const { return param2; }
    const std::string& icon() const { return param3; }
};

struct RefEmoticon : RefDataItem {
    int emoticon_id = 0;
    std::string emoticon_name;
    int promotion_type = 0;
    int view_sequence = 0;
    std::string param1;
    std::string param2;
    std::string json_param;
    FIELDS(RefEmoticon, emoticon_id, emoticon_name, promotion_type, view_sequence, param1, param2, json_param)

    int GetKey() const override { return emoticon_id; }
};

// When a cosmetic is sold, where, and for what.
struct RefPromotion : RefDataItem {
    // A base for the two promotion types below. It defines no key of its own, and each derived
    // type supplies one.
    int protocol_date = 0;
    DateTime outgame_promotion_begin;
    DateTime outgame_promotion_end;
    int outgame_product_id = 0;
    DateTime ingame_promotion_begin;
    DateTime ingame_promotion_end;
    int ingame_payment_type = 0;
    int ingame_payment_id = 0;
    int ingame_payment_amount = 0;
    float ingame_discount_rate = 0;
    std::string json_param;
    FIELDS(RefPromotion, protocol_date, outgame_promotion_begin, outgame_promotion_end, outgame_product_id,
           ingame_promotion_begin, ingame_promotion_end, ingame_payment_type, ingame_payment_id, ingame_payment_amount,
           ingame_discount_rate, json_param)
};

struct RefSkinPromotion : RefPromotion {
    int skin_id = 0;
    // Adds skin_id to the columns of RefPromotion, so the common ones aren't listed again.
    FIELDS_OF(RefSkinPromotion, RefPromotion, skin_id)

    int GetKey() const override { return skin_id; }
};

// A type separate from RefSkinPromotion, so a skin and an emoticon with the same id don't compete
// for one key.
struct RefEmoticonPromotion : RefPromotion {
    int emoticon_id = 0;
    FIELDS_OF(RefEmoticonPromotion, RefPromotion, emoticon_id)

    int GetKey() const override { return emoticon_id; }
};

}  // namespace tarnhold
