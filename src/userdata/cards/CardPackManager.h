#pragma once

#include "core/constants/ShopConst.h"
#include "core/util/Util.h"
#include "refdata/shop/RefCardPack.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserCardPack : UserDataBase {
    int user_id = 0;
    int free_gacha_remain_tick = 0;
    COLUMNS(UserCardPack, user_id, free_gacha_remain_tick)

    DateTime free_gacha_renew_time;

    void UpdateRenewTime() { free_gacha_renew_time = Util::FutureFromNow(free_gacha_remain_tick); }
    TimeSpan free_gacha_remain_time() const { return timeUntil(free_gacha_renew_time); }

    using UserDataBase::Update;
    void Update(const UserCardPack& other) {
        free_gacha_remain_tick = other.free_gacha_remain_tick;
        ++revision;
        UpdateRenewTime();
    }
};

// The pack that an offer of the shop sells now.
struct UserCardPackGacha : MultiRowDataBase {
    int gacha_ref_id = 0;
    int card_pack_ref_id = 0;
    COLUMNS(UserCardPackGacha, gacha_ref_id, card_pack_ref_id)

    int GetSlotId() const override { return gacha_ref_id; }
};

// A pack that was won, and takes time to unlock.
struct UserCardPackSlot : MultiRowDataBase {
    int slot_id = 0;
    int slot_sequence = 0;  // its place on the screen
    int slot_status = 0;    // GameConst::CardPackSlot::SlotStatus
    int reward_type = 0;
    int cardpack_ref_id = 0;
    int league_ref_id = 0;  // in which it was won
    std::int64_t end_time_remain_tick = 0;
    COLUMNS(UserCardPackSlot, slot_id, slot_sequence, slot_status, reward_type, cardpack_ref_id, league_ref_id,
            end_time_remain_tick)

    DateTime end_datetime;

    int GetSlotId() const override { return slot_id; }
    void UpdateEndTimes() { end_datetime = Util::FutureFromNow(end_time_remain_tick); }
    TimeSpan remain_end_duration() const { return timeUntil(end_datetime); }
    bool is_open() const {
        return slot_status == GameConst::CardPackSlot::SlotStatus::progress && remain_end_duration() <= TimeSpan();
    }
};

// How often the player has bought an offer.
struct UserCardPackGachaACCBuy : MultiRowDataBase {
    int slot_id = 0;
    int gacha_ref_id = 0;
    int acc_buy = 0;
    COLUMNS(UserCardPackGachaACCBuy, slot_id, gacha_ref_id, acc_buy)

    int GetSlotId() const override { return slot_id; }
};

// A number of purchases whose reward the player has taken.
struct UserCardPackGachaACCBuyReward : MultiRowDataBase {
    int slot_id = 0;
    int gacha_ref_id = 0;
    int acc_buy = 0;
    COLUMNS(UserCardPackGachaACCBuyReward, slot_id, gacha_ref_id, acc_buy)

    int GetSlotId() const override { return slot_id; }
};

// What a pack yields, by the design tables or by a trial of the server's.
using ICardPackResult = RefCardPackResult;

struct ClientABCardPackResult : ICardPackResult, SharedDataBase {
    int key = 0;
    int ab_id = 0;
    FIELDS_OF(ClientABCardPackResult, RefCardPackResult, key, ab_id)

    int getKey() const override { return key; }
};

class CardPackManager : public SyncHandler {
public:
    CardPackManager();

    using SyncHandler::Update;
    void Update(const RowList<ClientABCardPackResult>& results);
    void Reset() override;
    void ForgetAccount() override;

    const Shared<UserCardPack>& card_pack() const { return user_card_pack; }
    // The slot that is unlocking: one at a time.
    Shared<UserCardPackSlot> in_release_slot_data() const;
    bool has_in_release() const { return in_release_slot_data() != nullptr; }
    Row<ICardPackResult> trialResult(int pack_id, int league_id) const;

    Shared<UserCardPack> user_card_pack;
    RowMap<UserCardPackGacha> dic_gacha;
    RowMap<UserCardPackSlot> dic_cardpack_slot;
    RowMap<UserCardPackGachaACCBuy> dic_cardpack_gacha_acc_buy;
    RowMap<UserCardPackGachaACCBuyReward> dic_cardpack_gacha_acc_buy_reward;
    RowMap<ClientABCardPackResult> dic_client_ab_cardpack_result;

private:
    // By pack and league. An account stays with the first result that it was told.
    RowMap<ClientABCardPackResult> dic_runtime_cardpack_result;
};

namespace ClientCardPackResultSearcher {
// Returns none without a row; an error for the packs that keep their contents in RefCardPackResult2.
Row<ICardPackResult> FindCardPackResult(const RefCardPack& pack, int league_id);
}  // namespace ClientCardPackResultSearcher

// Of a rarity's share, the whole part is the cards that every pack gives, the fraction the chance of one more.
namespace CardPackResultExtention {
int getMaxObtainableRarity(const ICardPackResult& result);
int getMinObtainableRarity(const ICardPackResult& result);
// With the skill for packs at that level, or without.
float getResultValue(const ICardPackResult& result, int rarity, bool with_skill = false, int skill_level = 0);
int getTotalFixedValue(const ICardPackResult& result, bool with_skill, int skill_level);
inline int getFixedTotalCount(const ICardPackResult& result) {
    return getTotalFixedValue(result, false, 0);
}
}  // namespace CardPackResultExtention

}  // namespace tarnhold
