#pragma once

// What the .cpp files of the attendance boards share.

#include "refdata/lobby/RefQuest.h"
#include "ui/events/EventKit.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "userdata/rewards/AttendanceManager.h"

namespace tarnhold::events {

namespace DayStatus = GameConst::Attendance::SlotStatus;
namespace BoardKind = GameConst::Attendance::OptCondition;

inline constexpr int days_of_a_week = 7;
inline constexpr const char* board_without_event =
    "Invalid Call Exception : Call  whit void Show(RefEventPanelAttendance)";

inline int countDays(int att_id, int status) {
    return static_cast<int>(std::ranges::count(UIEventReward2::getAttendanceReward(att_id), status,
                                               [](const auto& day) { return day->reward_status; }));
}

// -1 for a reward that is none.
inline int packIdOf(int reward_type, int ref_id) {
    return reward_type == Reward::unpack_card_pack || reward_type == Reward::card_by_rarity ? ref_id : -1;
}

}  // namespace tarnhold::events
