#pragma once

#include <vector>

#include "core/constants/ShopConst.h"
#include "userdata/rewards/BuffManager.h"

namespace tarnhold {

// A schedule of a pack bonus that knows its current period: the first one that is not over.
class UserBuffInfo {
public:
    static constexpr int buff_state_before_event = 0, buff_state_proceeding_event = 1;

    // none of none
    static Shared<UserBuffInfo> MakeBuffInfo(const Shared<ClientBuffCardPack>& schedule,
                                             DateTime now = DateTime::utcNow());
    // Only the periods that both lists have.
    void SetupEventTime(const std::vector<std::int64_t>& begin_ticks, const std::vector<std::int64_t>& end_ticks,
                        DateTime now = DateTime::utcNow());
    // The period doesn't move on by itself.
    void RefreshCurrentIndex();

    int buff_id() const { return user_buff_cardpack->id; }
    int GetKey() const { return buff_type + buff_id() * 100; }
    bool is_set_index() const { return hasPeriod(current_index); }
    // Without such a period: the earliest moment, and the most negative span.
    DateTime current_begin_time() const { return is_set_index() ? schedule_begin_time[current_index] : DateTime(); }
    DateTime current_end_time() const { return is_set_index() ? schedule_end_time[current_index] : DateTime(); }
    TimeSpan current_remain_begin_time() const { return GetRemainBeginTime(current_index); }
    TimeSpan current_remain_end_time() const { return GetRemainEndTime(current_index); }
    TimeSpan GetRemainBeginTime(int index) const;
    TimeSpan GetRemainEndTime(int index) const;

    bool CheckEventCardPack(int pack_id) const;
    std::vector<int> EventBuffCardPack() const;

    int buff_type = GameConst::Buff::Type::unpack_card_pack_bonus;
    bool type_user_buff = false;  // the player has this buff as their own
    Shared<ClientBuffCardPack> user_buff_cardpack;
    std::vector<DateTime> schedule_begin_time;
    std::vector<DateTime> schedule_end_time;
    bool is_active = false;  // the current period has begun
    int current_index = -1;

private:
    bool hasPeriod(int index) const { return index >= 0 && index < std::ssize(schedule_begin_time); }
};

class UserBuffManager_Client : public UserDataKeeper {
public:
    void Init() { RefreshBuff_CardPack(); }
    void RefreshBuff_CardPack();
    void RefreshAllIndex();

    // The running bonus that ends first, else the coming one that begins first, else none.
    Shared<UserBuffInfo> GetActiveInfo(int buff_type) const;
    Shared<UserBuffInfo> current_buff_cardpack_info() const {
        return GetActiveInfo(GameConst::Buff::Type::unpack_card_pack_bonus);
    }
    // In how many seconds the coming periods begin, or end; ascending.
    std::vector<int> GetLocalPushTimeList(int buff_type, bool end) const;
    const RowMap<UserBuffInfo>& dic_buf_cardpack() const { return dic_user_buff_info_cardpack; }

private:
    RowMap<UserBuffInfo> dic_user_buff_info_cardpack;
};

}  // namespace tarnhold
