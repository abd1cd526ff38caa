/*
 * Declares the rows behind skins and emoticons: the User rows say what one player owns and wears,
 * the Client rows when things are sold and what is discounted. SkinManager holds the player's rows
 * and fills them by sync path. The season in UserSkinSystem links the two groups, as its year and
 * number form the key under which a ClientDiscount is found.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The season of discounts that the player has last been told of.
struct UserSkinSystem : UserDataBase {
    int season_year = 0;
    int season_seq = 0;
    COLUMNS(UserSkinSystem, season_year, season_seq)
};

struct UserSkin : MultiRowDataBase {
    int slot_id = 0;
    int skin_id = 0;
    COLUMNS(UserSkin, slot_id, skin_id)

    int GetSlotId() const override { return slot_id; }
};

// The skin that an actor wears.
struct UserSkinSlot : MultiRowDataBase {
    int slot_id = 0;
    // ChangeBasicSkin sets this and skin_id to 0 to mark a slot as unused, without removing the
    // row.
    int target_actor = 0;
    int skin_id = 0;
    COLUMNS(UserSkinSlot, slot_id, target_actor, skin_id)

    int GetSlotId() const override { return slot_id; }
};

struct UserEmoticon : MultiRowDataBase {
    int slot_id = 0;
    int emoticon_id = 0;
    COLUMNS(UserEmoticon, slot_id, emoticon_id)

    int GetSlotId() const override { return slot_id; }
};

struct UserEmoticonSlot : MultiRowDataBase {
    int slot_id = 0;
    int emoticon_id = 0;
    COLUMNS(UserEmoticonSlot, slot_id, emoticon_id)

    int GetSlotId() const override { return slot_id; }
};

// When something is sold for money ("outgame") and for the game's currencies, in milliseconds from the answer.
struct ClientPromotion : SharedDataBase {
    // These are offsets, not dates: CosmeticOffer::SetupTime adds them to the current time. Equal
    // begin and end mean that there is no sale.
    std::int64_t outgame_promotion_begin_tick = 0;
    std::int64_t outgame_promotion_end_tick = 0;
    std::int64_t ingame_promotion_begin_tick = 0;
    std::int64_t ingame_promotion_end_tick = 0;
    FIELDS(ClientPromotion, outgame_promotion_begin_tick, outgame_promotion_end_tick, ingame_promotion_begin_tick,
           ingame_promotion_end_tick)
};

struct ClientSkin : ClientPromotion {
    int skin_id = 0;
    FIELDS_OF(ClientSkin, ClientPromotion, skin_id)

    int getKey() const override { return skin_id; }
};

struct ClientEmoticon : ClientPromotion {
    int emoticon_id = 0;
    FIELDS_OF(ClientEmoticon, ClientPromotion, emoticon_id)

    int getKey() const override { return emoticon_id; }
};

// What is cheaper in one season.
struct ClientDiscount : SharedDataBase {
    int season_year = 0;
    int season_seq = 0;
    FIELDS(ClientDiscount, season_year, season_seq)

    static constexpr int makeKey(int year, int seq) { return year + seq * 10000; }
    // Year 2024 with number 3 gives 2024 + 3 * 10000 = 32024. Keys stay distinct while the year is
    // below 10000. Lookups must build theirs with makeKey too.
    int getKey() const override { return makeKey(season_year, season_seq); }
};

struct ClientSkinDiscount : ClientDiscount {
    std::vector<int> discount_hero_skin_id;
    std::vector<int> discount_castle_skin_id;
    FIELDS_OF(ClientSkinDiscount, ClientDiscount, discount_hero_skin_id, discount_castle_skin_id)
};

struct ClientEmoticonDiscount : ClientDiscount {
    std::vector<int> discount_emoticon_id;
    FIELDS_OF(ClientEmoticonDiscount, ClientDiscount, discount_emoticon_id)
};

// The skins and emoticons that the player owns and wears.
class SkinManager : public SyncHandler {
public:
    SkinManager();

    // Searches the rows one by one, since they are keyed by slot and not by emoticon.
    bool HasEmoticon(int id) const { return rowWith(dic_user_emoticon, &UserEmoticon::emoticon_id, id) != nullptr; }

    const Shared<UserSkinSystem>& skin_system() const { return user_skin_system; }
    const RowMap<UserSkin>& dic_skin() const { return dic_user_skin; }
    const RowMap<UserSkinSlot>& dic_skin_slot() const { return dic_user_skin_slot; }
    const RowMap<UserEmoticon>& dic_emoticon() const { return dic_user_emoticon; }
    const RowMap<UserEmoticonSlot>& dic_emoticon_slot() const { return dic_user_emoticon_slot; }

    // May be null, so readers such as current_season_year test it and fall back to 0.
    Shared<UserSkinSystem> user_skin_system;
    RowMap<UserSkin> dic_user_skin;
    RowMap<UserSkinSlot> dic_user_skin_slot;
    RowMap<UserEmoticon> dic_user_emoticon;
    RowMap<UserEmoticonSlot> dic_user_emoticon_slot;
};

}  // namespace tarnhold
