/*
 * Holds two kinds of bonus that arrive by different ways: the account's own buffs through the sync
 * tree, and the card pack schedules through Update with a full list. Own buffs get their end on
 * the client's clock by UpdateExpireRemainTime, while schedules keep the relative times they came
 * with.
 */
#pragma once

#include <vector>

#include "core/util/Util.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// An advantage of this account, for a time.
struct UserBuff : MultiRowDataBase {
    int slot_id = 0;
    int buff_id = 0;  // RefBuff
    std::int64_t expire_remain_time_tick = 0;
    COLUMNS(UserBuff, slot_id, buff_id, expire_remain_time_tick)

    int GetSlotId() const override { return slot_id; }
    void UpdateExpireRemainTime() { _expire_time = Util::FutureFromNow(expire_remain_time_tick); }
    TimeSpan expire_remain_time() const { return timeUntil(_expire_time); }

private:
    DateTime _expire_time;
};

// The periods in which some packs give more, in milliseconds from the answer.
struct ClientBuffCardPack : SharedDataBase {
    int id = 0;
    // Begin and end belong together by index.
    std::vector<std::int64_t> schedule_begin_time_ticks;
    std::vector<std::int64_t> schedule_end_time_ticks;
    std::vector<int> card_packs;
    FIELDS(ClientBuffCardPack, id, schedule_begin_time_ticks, schedule_end_time_ticks, card_packs)

    int getKey() const override { return id; }
};

class BuffManager : public SyncHandler {
public:
    BuffManager() { hold("/user/buff", dic_user_buff, &UserBuff::UpdateExpireRemainTime); }

    using SyncHandler::Update;
    void Update(const RowList<ClientBuffCardPack>& schedules) {
        SharedDataBase::Replace(dic_client_buff_card_pack, schedules);
        UpdateRevision();
    }
    // The schedules are not tied to a sync path by hold, so they are cleared here by hand.
    void Reset() override {
        SyncHandler::Reset();
        dic_client_buff_card_pack.clear();
    }

    // Searches by buff_id, which is not the key of the map; null if the account doesn't have that
    // buff.
    Shared<UserBuff> getUserBuff(int buff_id) const { return rowWith(dic_user_buff, &UserBuff::buff_id, buff_id); }
    const RowMap<UserBuff>& dic_buff() const { return dic_user_buff; }
    const RowMap<ClientBuffCardPack>& dic_global_buff_card_pack() const { return dic_client_buff_card_pack; }

    RowMap<UserBuff> dic_user_buff;
    RowMap<ClientBuffCardPack> dic_client_buff_card_pack;
};

}  // namespace tarnhold
