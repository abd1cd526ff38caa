/*
 * Holds a time as ticks since the start of year 1 and finds the date by whole days counted from
 * there. The calendar of std::chrono turns days into year, month and day and back; the time of day
 * is plain arithmetic.
 */
#include "core/DateTime.h"

#include <chrono>
#include <ctime>

namespace tarnhold {
namespace {

using Days = std::chrono::days;
constexpr std::int64_t ticks_per_day = TimeSpan::ticks_per_second * 86400;
constexpr std::chrono::sys_days year_one{std::chrono::year{1} / 1 / 1};

std::chrono::year_month_day dateOf(std::int64_t ticks) {
    return year_one + Days(ticks / ticks_per_day);
}

}  // namespace

DateTime DateTime::utcNow() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TimeSpan::ticks_per_second>>;
    const auto now = std::chrono::system_clock::now() - year_one;
    return {std::chrono::duration_cast<Ticks>(now).count()};
}

DateTime DateTime::localNow() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // tm_gmtoff is in seconds east of UTC, with summer time included: two hours ahead adds 7200
    // seconds.
    return utcNow() + TimeSpan{local.tm_gmtoff * TimeSpan::ticks_per_second};
}

// Parts that are too large run on: April 31 becomes May 1, and hour 25 is 1 o'clock on the next
// day.
DateTime DateTime::of(int year, int month, int day, int hour, int minute, int second, int ms) {
    const std::chrono::year_month_day date{std::chrono::year{year}, std::chrono::month(month), std::chrono::day(day)};
    const std::int64_t days = (std::chrono::sys_days(date) - year_one).count();
    const std::int64_t seconds = (hour * 60 + minute) * 60 + second;
    return {days * ticks_per_day + seconds * TimeSpan::ticks_per_second + ms * TimeSpan::ticks_per_millisecond};
}

int DateTime::year() const {
    return static_cast<int>(dateOf(ticks).year());
}
int DateTime::month() const {
    return static_cast<int>(static_cast<unsigned>(dateOf(ticks).month()));
}
int DateTime::day() const {
    return static_cast<int>(static_cast<unsigned>(dateOf(ticks).day()));
}
int DateTime::dayOfWeek() const {
    // Sunday is 0. Day 0, the first of year 1, is a Monday and gives 1; day 6 gives 7 % 7 = 0.
    return static_cast<int>((ticks / ticks_per_day + 1) % 7);
}

}  // namespace tarnhold
