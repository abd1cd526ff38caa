#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace tarnhold {

// A duration in ticks of 100 nanoseconds. Whole parts are truncated toward zero.
struct TimeSpan {
    static constexpr std::int64_t ticks_per_millisecond = 10'000;
    static constexpr std::int64_t ticks_per_second = 10'000'000;

    std::int64_t ticks = 0;

    static constexpr TimeSpan fromMilliseconds(std::int64_t ms) { return {ms * ticks_per_millisecond}; }
    static constexpr TimeSpan fromSeconds(double s) { return {static_cast<std::int64_t>(s * ticks_per_second)}; }

    constexpr int days() const { return static_cast<int>(ticks / (ticks_per_second * 86400)); }
    constexpr int hours() const { return static_cast<int>(ticks / (ticks_per_second * 3600) % 24); }
    constexpr int minutes() const { return static_cast<int>(ticks / (ticks_per_second * 60) % 60); }
    constexpr int seconds() const { return static_cast<int>(ticks / ticks_per_second % 60); }
    constexpr int milliseconds() const { return static_cast<int>(ticks / ticks_per_millisecond % 1000); }
    constexpr double totalDays() const { return totalSeconds() / 86400; }
    constexpr double totalHours() const { return totalSeconds() / 3600; }
    constexpr double totalMinutes() const { return totalSeconds() / 60; }
    constexpr double totalSeconds() const { return static_cast<double>(ticks) / ticks_per_second; }

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a) { return {-a.ticks}; }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
};

// A moment: ticks of 100 nanoseconds since 0001-01-01 00:00 of the proleptic Gregorian calendar, with
// no time zone attached.
struct DateTime {
    std::int64_t ticks = 0;

    static DateTime utcNow();
    static DateTime localNow();
    // Tests don't wait: the clock of the whole process, the local servers' too, runs on from that much later.
    static void moveClock(TimeSpan by);
    static void resetClock();
    static DateTime of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int ms = 0);

    // "yyyy-MM-dd HH:mm:ss.f" and the like: each run of one of these letters is that part with as many
    // digits (f tenths, ff hundredths ...); everything else stands for itself.
    std::string ToString(std::string_view pattern) const;
    // The opposite; none for a text that isn't exactly so, or no date.
    static std::optional<DateTime> parse(std::string_view text, std::string_view pattern);

    int year() const;
    int month() const;
    int day() const;
    int dayOfWeek() const;  // 0 Sunday to 6 Saturday
    int hour() const { return TimeSpan{ticks}.hours(); }
    int minute() const { return TimeSpan{ticks}.minutes(); }
    int second() const { return TimeSpan{ticks}.seconds(); }
    DateTime date() const { return {ticks - ticks % (TimeSpan::ticks_per_second * 86400)}; }

    friend constexpr DateTime operator+(DateTime a, TimeSpan b) { return {a.ticks + b.ticks}; }
    friend constexpr DateTime operator-(DateTime a, TimeSpan b) { return {a.ticks - b.ticks}; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
    friend constexpr auto operator<=>(DateTime, DateTime) = default;
};

// Negative once the moment has passed.
inline TimeSpan timeUntil(DateTime utc) {
    return utc - DateTime::utcNow();
}

}  // namespace tarnhold
