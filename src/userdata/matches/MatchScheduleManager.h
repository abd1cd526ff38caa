#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "userdata/sync/UserDataBase.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

// When a type of match is open, in milliseconds from the answer.
struct ClientMatchSchedule : SharedDataBase {
    int match_type = 0;
    int status = 0;  // -1 unavailable, 1 open for a time, 2 always open; else closed for now
    std::int64_t next_refresh_remian_time_tick = 0;
    std::vector<std::int64_t> array_next_schedule_remain_time_tick;
    FIELDS(ClientMatchSchedule, match_type, status, next_refresh_remian_time_tick, array_next_schedule_remain_time_tick)

    int getKey() const override { return match_type; }
};

// The opening times of matches of three against three.
class MatchScheduleManager : public UserDataKeeper {
public:
    static constexpr std::string_view string_tag = "TIME_STRING_REMAIN";

    // Right after the schedules have come.
    void UpdateSchedule();
    void RefreshMatchRemainTime();

    static Shared<ClientMatchSchedule> GetScheduleInfo(int match_type);
    // Until the schedule changes: as it was told, -1 without one; and as a text, from now.
    std::int64_t GetRemainingTimeTicks() const;
    std::string GetRemainingTime() const;
    // Until each coming window.
    std::vector<TimeSpan> GetMatchScheduleRemainTime() const;

    Shared<ClientMatchSchedule> match_schedule_3v3;
    std::vector<DateTime> list_match_remain_time;
};

}  // namespace tarnhold
