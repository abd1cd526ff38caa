/*
 * Holds the player's attendance boards with their slots and marks, as the server syncs them. The
 * constructor ties three maps to their paths in the sync tree, and slots and marks refer to their
 * board by attend_id. For boards it also hands over UpdateNextRemainTime, which turns the
 * remaining time that was sent into a moment on the client's clock.
 */
#pragma once

#include "core/util/Util.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The player's way along a board of daily rewards.
struct UserAttendance : MultiRowDataBase {
    int attend_id = 0;  // RefAttendance
    int attend_step = 0;
    int attend_cnt = 0;
    int status = 0;
    int seed = 0;  // GameConst::Attendance::Seed
    int max_step = 0;
    // Counts from the time of the answer, so it is out of date soon after. Read next_remain_time()
    // instead, which keeps running down.
    std::int64_t next_attend_remain_tick = 0;
    bool is_updated = false;
    COLUMNS(UserAttendance, attend_id, attend_step, attend_cnt, status, seed, max_step, next_attend_remain_tick,
            is_updated)

    int GetSlotId() const override { return attend_id; }
    void UpdateNextRemainTime() { _next_time = Util::FutureFromNow(next_attend_remain_tick); }
    TimeSpan next_remain_time() const { return timeUntil(_next_time); }
    DateTime next_remain_time_date() const { return _next_time; }

private:
    // Derived by UpdateNextRemainTime and not a column. Until that has run it holds no usable
    // moment.
    DateTime _next_time;
};

struct UserAttendanceSlot : MultiRowDataBase {
    // The row's key, while attend_id only names the board. Slots of all boards share one map, so
    // finding those of one board means filtering by attend_id.
    int slot_id = 0;
    int attend_id = 0;  // 0: an empty row
    int attend_step = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    int reward_status = 0;  // GameConst::Attendance::SlotStatus
    // Comes as a moment, not as remaining ticks, so it needs no conversion like the board's.
    DateTime reward_time;
    COLUMNS(UserAttendanceSlot, slot_id, attend_id, attend_step, reward_type, reward_ref_id, reward_amount,
            reward_status, reward_time)

    int GetSlotId() const override { return slot_id; }
};

struct UserAttendanceMark : MultiRowDataBase {
    int slot_id = 0;
    int attend_id = 0;  // 0: an empty row
    int attend_step = 0;
    int mark = 0;
    COLUMNS(UserAttendanceMark, slot_id, attend_id, attend_step, mark)

    int GetSlotId() const override { return slot_id; }
};

class AttendanceManager : public SyncHandler {
public:
    AttendanceManager() {
        hold("/user/attendance", dic_user_attendance, &UserAttendance::UpdateNextRemainTime);
        hold("/user/attendance/slot", dic_user_attendance_slot);
        hold("/user/attendance/mark", dic_user_attendance_mark);
    }

    const RowMap<UserAttendance>& dic_attendance() const { return dic_user_attendance; }
    const RowMap<UserAttendanceSlot>& dic_attendance_slot() const { return dic_user_attendance_slot; }
    const RowMap<UserAttendanceMark>& dic_attendance_mark() const { return dic_user_attendance_mark; }

    RowMap<UserAttendance> dic_user_attendance;
    RowMap<UserAttendanceSlot> dic_user_attendance_slot;
    RowMap<UserAttendanceMark> dic_user_attendance_mark;
};

}  // namespace tarnhold
