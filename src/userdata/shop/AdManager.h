/*
 * Keeps one row for each ad reward type and turns the wait that it brings into the moment when the
 * wait ends, from which remain_time counts down.
 */
#pragma once

#include <cstdint>

#include "core/util/Util.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// When the player may next watch an ad of one AdvertisementType for a reward. Without its row: now.
struct UserAd : MultiRowDataBase {
    int ad_reward_type = 0;
    std::int64_t ad_reward_type_tick = 0;
    int param1 = 0;
    COLUMNS(UserAd, ad_reward_type, ad_reward_type_tick, param1)

    int GetSlotId() const override { return ad_reward_type; }
    void Update(const UserAd& other) {
        UserDataBase::Update(other);
        UpdateNextWatchTime();
    }
    void UpdateNextWatchTime() {
        _next_watch_time = Util::FutureFromNow(ad_reward_type_tick);
        // Goes up even if the tick is the same as before, because the same wait counted from now
        // ends at another moment.
        ++revision;
    }
    DateTime next_watch_time() const { return _next_watch_time; }
    TimeSpan remain_time() const { return timeUntil(_next_watch_time); }

private:
    DateTime _next_watch_time;
};

class AdManager : public SyncHandler {
public:
    AdManager() { hold("/user/ad", dic_user_ad, &UserAd::UpdateNextWatchTime); }

    RowMap<UserAd> dic_user_ad;

    const auto& dic_ad() const { return dic_user_ad; }
};

}  // namespace tarnhold
