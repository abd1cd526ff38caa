// What UIEventReward2 knows of all attendance boards.

#include "ui/events/attendance/AttendanceKit.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/panel/UIEventPanel.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

void UIEventReward2::showBoard(const Row<RefEventPanelAttendance>& event) {
    isMonthly(event->id) ? UIEventAttendanceReward::instance()->Show(event) : instance()->Show(event);
}

void UIEventReward2::closeBoards() {
    if (UIEventAttendanceReward::isShown()) UIEventAttendanceReward::instance()->OnBtnClose();
    if (isShown()) instance()->OnBtnClose();
}

bool UIEventReward2::isMonthly(int att_id) {
    const auto board = GetRefAttendance(att_id);
    return board && board->option_condition == events::BoardKind::common;
}

std::string_view UIEventReward2::titleKey(int att_id) {
    const auto board = GetRefAttendance(att_id);
    switch (board ? board->option_condition : events::BoardKind::None) {
        case events::BoardKind::newbie:
            return "ATTENDANCE_ROOKIE_TITLE";
        case events::BoardKind::cameback:
            return "ATTENDANCE_RETURN_TITLE";
        case events::BoardKind::common:
            return "ATTENDANCE_RELAY_TITLE";
        default:
            return "ATTENDANCE_CHAIN_TITLE";
    }
}

bool UIEventReward2::hasClaimableDay(int att_id) {
    return events::countDays(att_id, events::DayStatus::reserve) > 0;
}

Rows<RefEventPanelAttendance> UIEventReward2::FindActivatedAttendances() {
    Rows<RefEventPanelAttendance> boards;
    for (const auto& [id, board] : allRows<RefEventPanelAttendance>())
        if (CheckAndGetActiveRefAttendance(board)) boards.push_back(board);
    return boards;
}

Row<RefAttendance> UIEventReward2::CheckAndGetActiveRefAttendance(const Row<RefEventPanelAttendance>& ref_event) {
    const bool runs = ref_event && UIEventPanel::IsActiveAttendance(ref_event->id);
    return runs && ref_event->id != GameConst::Attendance::ID::vip_daily_point ? GetRefAttendance(ref_event->id)
                                                                               : nullptr;
}

Row<RefAttendance> UIEventReward2::GetRefAttendance(int id) {
    return RefDataManager::GetRefData<RefAttendance>(id);
}

Shared<UserAttendance> UIEventReward2::getUserAttendance(int id) {
    return userData().attendance_manager()->dic_user_attendance.get(id);
}

Shared<UserAttendance> UIEventReward2::getUserAttendance_Type(int type) {
    const auto boards = rowsWhere<RefAttendance>([&](const auto& board) { return board.type == type; });
    return boards.empty() ? nullptr : getUserAttendance(boards.back()->id);
}

UIEventReward2::Slots UIEventReward2::getAttendanceReward(int att_id) {
    Slots days = rowsIn(userData().attendance_manager()->dic_user_attendance_slot);
    std::erase_if(days, [&](const auto& day) { return day->attend_id != att_id; });
    std::ranges::stable_sort(days, {}, [](const auto& day) { return day->attend_step; });
    return days;
}

Shared<UserAttendanceSlot> UIEventReward2::getAttendanceReward_Step(int att_id, int step) {
    for (const auto& day : getAttendanceReward(att_id))
        if (day->attend_step == step) return day;
    return nullptr;
}

Rows<RefAttendanceRewards> UIEventReward2::getRefattendanceReward(const Row<RefAttendance>& ref_att) {
    return rowsWhere<RefAttendanceRewards>([&](const auto& reward) { return ref_att && reward.id == ref_att->id; });
}

Rows<RefAttendanceRewards> UIEventReward2::getRefAttendanceReward_From_Type(int type) {
    return getRefattendanceReward(firstRow<RefAttendance>([&](const auto& board) { return board.type == type; }));
}

Rows<RefAttendanceRewards> UIEventReward2::getRefAttendanceReward(int id, int type) {
    const auto board = GetRefAttendance(id);
    return getRefattendanceReward(board && board->type == type ? board : nullptr);
}

bool UIEventReward2::CheckMarkComBackAttendance(int att_id, int att_step) {
    return std::ranges::none_of(
        rowsIn(userData().attendance_manager()->dic_user_attendance_mark),
        [&](const auto& mark) { return mark->attend_id == att_id && mark->attend_step == att_step; });
}

bool UIEventReward2::IsRemainRewardable(const Row<RefEventPanelAttendance>& ref_attendance_panel) {
    const int id = ref_attendance_panel->id;
    return hasClaimableDay(id) || events::countDays(id, events::DayStatus::future) > 0;
}

std::string UIEventReward2::getRewardString(const Shared<UserAttendanceSlot>& slot) {
    using namespace GameConst::RewardType;
    if (!slot) return {};
    const int type = slot->reward_type;
    if (type == skin) {
        const auto info = SkinManager_Client::instance()->GetSkinInfoToID(slot->reward_ref_id);
        return info ? info->str_skin_name() : "";
    }
    const std::string name = StringManager::GetRewardString(type, slot->reward_ref_id);
    return type == card || type == unpack_card_pack || type == card_by_league ? name
                                                                              : grouped(slot->reward_amount) + name;
}

std::string UIEventReward2::nextDayText(const UserAttendance& attendance) {
    if (hasClaimableDay(attendance.attend_id)) return uiText("ATTENDANCE_REWARD_WAITS");
    const auto board = GetRefAttendance(attendance.attend_id);
    if (attendance.attend_step >= attendance.max_step && board && board->option_repeat == 0)
        return uiText("ATTENDANCE_REWARD_ALL");
    return uiText("ATTENDANCE_REWARD_TIME") + " " + StringManager::MakeTimeSpanString(attendance.next_remain_time());
}

// ---- notifications

double UIEventReward2::secondsUntilPush(DateTime local_time) {
    constexpr int first_hour = 10, last_hour = 21;
    const auto at = [&](int hour) { return local_time.date() + TimeSpan::fromSeconds(hour * 3600); };
    const DateTime push = local_time.hour() > last_hour ? at(24 + first_hour) : std::max(local_time, at(first_hour));
    return (push - DateTime::localNow()).totalSeconds();
}

double UIEventReward2::PushUseLocalSecond(const Shared<UserAttendance>& user_att) {
    return user_att ? secondsUntilPush(inLocalTime(user_att->next_remain_time_date())) : 0;
}

double UIEventReward2::PushUseTurnOffLocalSecond(int days) {
    return secondsUntilPush(access_time + TimeSpan::fromSeconds(days * 86400.0));
}

std::vector<int> UIEventReward2::monthlyBoardPushSeconds() {
    constexpr int monthly = 5;
    const auto own = getUserAttendance_Type(monthly);
    std::vector<int> seconds;
    for (int day = 0; own && own->attend_step + day < own->max_step; ++day)
        seconds.push_back(toInt32(PushUseLocalSecond(own) + day * 86400.0));
    return seconds;
}

}  // namespace tarnhold
