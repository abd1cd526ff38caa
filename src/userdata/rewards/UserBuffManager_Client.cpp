/*
 * Builds views of the card pack bonuses with periods in clock time, and sorts them by urgency.
 * RefreshBuff_CardPack makes the views anew from BuffManager's schedules; RefreshAllIndex later
 * moves them on to the period that is running or comes next. Since schedules count from the answer
 * that brought them, the views should be built as soon as it arrives: ten seconds of waiting would
 * shift the periods by ten seconds.
 */
#include "userdata/rewards/UserBuffManager_Client.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

// Below any real remaining time, so a check for more than zero fails here as it does for a period
// that has passed.
constexpr TimeSpan no_period{std::numeric_limits<std::int64_t>::min()};

// Running bonuses by their end, then coming ones by their begin, then those that are over.
auto urgency(const Shared<UserBuffInfo>& info) {
    const DateTime begin = info->current_begin_time(), end = info->current_end_time();
    // The tuples compare from the left, so the group decides first and the times only within it.
    // The buff id settles ties and keeps the order stable.
    if (info->is_active) return std::tuple(0, end, begin, info->buff_id());
    return std::tuple(info->is_set_index() ? 1 : 2, begin, end, info->buff_id());
}

}  // namespace

Shared<UserBuffInfo> UserBuffInfo::MakeBuffInfo(const Shared<ClientBuffCardPack>& schedule, DateTime now) {
    if (!schedule) return {};
    const auto info = makeShared<UserBuffInfo>();
    info->user_buff_cardpack = schedule;
    info->type_user_buff = userData().buff_manager()->getUserBuff(schedule->id) != nullptr;
    info->SetupEventTime(schedule->schedule_begin_time_ticks, schedule->schedule_end_time_ticks, now);
    return info;
}

void UserBuffInfo::SetupEventTime(const std::vector<std::int64_t>& begin_ticks,
                                  const std::vector<std::int64_t>& end_ticks, DateTime now) {
    schedule_begin_time.clear();
    schedule_end_time.clear();
    // Stops at the shorter list, so a begin without an end makes no period.
    for (std::size_t at = 0; at < std::min(begin_ticks.size(), end_ticks.size()); ++at) {
        schedule_begin_time.push_back(now + TimeSpan::fromMilliseconds(begin_ticks[at]));
        schedule_end_time.push_back(now + TimeSpan::fromMilliseconds(end_ticks[at]));
    }
    RefreshCurrentIndex();
}

// Finds the first period that has not ended, which requires them in order of time. With periods 0
// to 10 and 20 to 30, a now of 15 gives index 1, not active; 25 gives index 1, active; 30 gives
// -1, because the end itself no longer belongs to the period.
void UserBuffInfo::RefreshCurrentIndex() {
    const DateTime now = DateTime::utcNow();
    for (current_index = 0; hasPeriod(current_index); ++current_index) {
        is_active = schedule_begin_time[current_index] <= now;
        if (!is_active || schedule_end_time[current_index] > now) return;
    }
    current_index = -1;
    is_active = false;
}

TimeSpan UserBuffInfo::GetRemainBeginTime(int index) const {
    return hasPeriod(index) ? timeUntil(schedule_begin_time[index]) : no_period;
}

TimeSpan UserBuffInfo::GetRemainEndTime(int index) const {
    return hasPeriod(index) ? timeUntil(schedule_end_time[index]) : no_period;
}

// A period that is still to come is enough here; is_active tells whether it has begun.
bool UserBuffInfo::CheckEventCardPack(int pack_id) const {
    return is_set_index() && std::ranges::count(user_buff_cardpack->card_packs, pack_id) > 0;
}

std::vector<int> UserBuffInfo::EventBuffCardPack() const {
    return is_set_index() ? user_buff_cardpack->card_packs : std::vector<int>();
}

void UserBuffManager_Client::RefreshBuff_CardPack() {
    const DateTime now = DateTime::utcNow();  // one for all: bonuses that end together must compare equal
    RowList<UserBuffInfo> views;
    for (const auto& [id, schedule] : userData().buff_manager()->dic_global_buff_card_pack())
        views.push_back(UserBuffInfo::MakeBuffInfo(schedule, now));
    std::ranges::stable_sort(views, {}, urgency);

    // Emptied first, so that the views go in by their sorted order and ended schedules that were
    // dropped don't linger.
    dic_user_buff_info_cardpack.clear();
    for (const auto& view : views) dic_user_buff_info_cardpack.set(view->GetKey(), view);
}

// Renews the indexes but leaves the order of the map as it was, so that order may no longer match
// the urgency.
void UserBuffManager_Client::RefreshAllIndex() {
    for (const auto& [key, view] : dic_user_buff_info_cardpack) view->RefreshCurrentIndex();
}

// Compares urgency itself instead of taking the first match, because the map's order may be out of
// date. Gives a running bonus if there is one, otherwise the next to come, and null if all are
// over.
Shared<UserBuffInfo> UserBuffManager_Client::GetActiveInfo(int buff_type) const {
    Shared<UserBuffInfo> first;
    for (const auto& [key, view] : dic_user_buff_info_cardpack)
        if (view->buff_type == buff_type && view->is_set_index() && (!first || urgency(view) < urgency(first)))
            first = view;
    return first;
}

// Covers all periods of the matching views, not just the current one, and leaves out moments that
// have passed. Sorting comes last, since the views' periods can interleave.
std::vector<int> UserBuffManager_Client::GetLocalPushTimeList(int buff_type, bool end) const {
    std::vector<int> seconds;
    for (const auto& [key, view] : dic_user_buff_info_cardpack) {
        if (view->buff_type != buff_type) continue;
        for (const DateTime moment : end ? view->schedule_end_time : view->schedule_begin_time)
            if (const TimeSpan left = timeUntil(moment); left > TimeSpan())
                seconds.push_back(toInt32(left.totalSeconds()));
    }
    std::ranges::sort(seconds);
    return seconds;
}

}  // namespace tarnhold
