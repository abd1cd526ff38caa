/*
 * Picks the 3v3 schedule out of the shared data and turns its relative times into points in time,
 * so that later calls can count down from the present. UpdateSchedule has to run after new
 * schedules have come; the getters work on what it stored.
 */
#include "userdata/matches/MatchScheduleManager.h"

#include "core/constants/MatchConst.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/SharedDataManager.h"

namespace tarnhold {

void MatchScheduleManager::UpdateSchedule() {
    match_schedule_3v3 = GetScheduleInfo(GameConst::MatchType::team_3v3);
    // The schedule must be set first, because GetRemainingTimeTicks reads it and gives -1 without
    // one.
    userData().remain_tick_to_matchSchedule = GetRemainingTimeTicks();
    userData().RenewMatchSchedule();
    RefreshMatchRemainTime();
}

void MatchScheduleManager::RefreshMatchRemainTime() {
    // Cleared before the null test, so that a missing schedule leaves no old windows behind.
    list_match_remain_time.clear();
    if (!match_schedule_3v3) return;
    // The ticks count from the answer: run ten seconds late, this puts the windows ten seconds too
    // late.
    for (const std::int64_t ticks : match_schedule_3v3->array_next_schedule_remain_time_tick)
        list_match_remain_time.push_back(Util::FutureFromNow(ticks));
}

Shared<ClientMatchSchedule> MatchScheduleManager::GetScheduleInfo(int match_type) {
    return userData().shared_data_manager()->dic_match_schedule().get(match_type);
}

std::int64_t MatchScheduleManager::GetRemainingTimeTicks() const {
    return match_schedule_3v3 ? match_schedule_3v3->next_refresh_remian_time_tick : -1;
}

std::string MatchScheduleManager::GetRemainingTime() const {
    return StringManager::FormatUIString(string_tag,
                                         StringManager::MakeTimeSpanString(userData().RemainMatchSchedule()));
}

std::vector<TimeSpan> MatchScheduleManager::GetMatchScheduleRemainTime() const {
    const DateTime now = DateTime::utcNow();
    std::vector<TimeSpan> spans;
    // A window that has already begun gives a negative span and stays in the list.
    for (const DateTime window : list_match_remain_time) spans.push_back(window - now);
    return spans;
}

}  // namespace tarnhold
