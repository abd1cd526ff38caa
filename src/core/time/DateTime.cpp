/*
 * Tells the time from a clock that can be moved and stopped, and turns moments into calendar parts
 * and text and back. Moments are counts of ticks from the start of the year one, so most work is
 * division by the ticks of a day or a second. ToString and parse both read their pattern through
 * walk and so agree on what its letters mean. The clock's two settings are shared by the whole
 * process.
 */
#include "core/time/DateTime.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <ctime>

#include "core/time/StoppedClock.h"

namespace tarnhold {
namespace {

std::atomic<std::int64_t> moved_ticks = 0, stopped_at = 0;  // 0: the clock runs

using Days = std::chrono::days;
constexpr std::int64_t ticks_per_day = TimeSpan::ticks_per_second * 86400;
constexpr std::chrono::sys_days year_one{std::chrono::year{1} / 1 / 1};

std::int64_t machineTicks() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TimeSpan::ticks_per_second>>;
    // In ticks first: the clock's nanoseconds don't reach back to the year one.
    return (std::chrono::time_point_cast<Ticks>(std::chrono::system_clock::now()) - year_one).count();
}

std::chrono::year_month_day dateOf(std::int64_t ticks) {
    return year_one + Days(ticks / ticks_per_day);
}

// The parts of a date in a pattern, by letter.
constexpr std::string_view part_letters = "yMdHmsf";

// Calls part(index of the letter, digits) and text(character) from left to right.
template <class Part, class Text>
void walk(std::string_view pattern, Part&& part, Text&& text) {
    // A run of the same letter is one part: "yyyy-MM" calls part(0, 4), text('-') and part(1, 2).
    // Case counts, as M is the month and m the minute.
    for (std::size_t at = 0, end; at < pattern.size(); at = end) {
        const std::size_t letter = part_letters.find(pattern[at]);
        end = at + 1;
        if (letter == std::string_view::npos) {
            text(pattern[at]);
            continue;
        }
        while (end < pattern.size() && pattern[end] == pattern[at]) ++end;
        part(letter, end - at);
    }
}

// What one unit of the last fraction digit is worth: 1,000,000 ticks for "f", 10,000 for "fff".
// From eight digits on the division gives 0, and the lower bound of 1 keeps ToString from dividing
// by zero.
std::int64_t ticksOfFraction(std::size_t digits) {
    std::int64_t ticks = TimeSpan::ticks_per_second;
    for (; digits > 0; --digits) ticks /= 10;
    return std::max<std::int64_t>(ticks, 1);
}

}  // namespace

DateTime DateTime::utcNow() {
    // Read once, so that a clock set running by another thread between the test and the use can't
    // give a zero here.
    const std::int64_t stopped = stopped_at;
    return {(stopped ? stopped : machineTicks()) + moved_ticks};
}

void DateTime::moveClock(TimeSpan by) {
    // Moves add up until resetClock, and they shift a stopped clock as well.
    moved_ticks += by.ticks;
}

void DateTime::resetClock() {
    moved_ticks = 0;
}

StoppedClock::StoppedClock() {
    // Without moved_ticks, because utcNow adds them itself.
    stopped_at = machineTicks();
}

StoppedClock::~StoppedClock() {
    // Only lets the clock run again; moves made in the meantime stay.
    stopped_at = 0;
}

DateTime DateTime::localNow() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // The offset, daylight saving included, is the one for the machine's own present time; the
    // moment itself comes from utcNow and follows a moved or stopped clock.
    return utcNow() + TimeSpan{local.tm_gmtoff * TimeSpan::ticks_per_second};
}

DateTime DateTime::of(int year, int month, int day, int hour, int minute, int second, int ms) {
    const std::chrono::year_month_day date{std::chrono::year{year}, std::chrono::month(month), std::chrono::day(day)};
    const std::int64_t days = (std::chrono::sys_days(date) - year_one).count();
    // Times beyond their range carry over: hour 24 is midnight of the next day.
    const std::int64_t seconds = (hour * 60 + minute) * 60 + second;
    return {days * ticks_per_day + seconds * TimeSpan::ticks_per_second + ms * TimeSpan::ticks_per_millisecond};
}

std::string DateTime::ToString(std::string_view pattern) const {
    std::string text;
    walk(
        pattern,
        [&](std::size_t letter, std::size_t digits) {
            // Cut off, not rounded: 1,234,567 ticks into a second are 12 for "ff".
            const std::int64_t fraction = ticks % TimeSpan::ticks_per_second / ticksOfFraction(digits);
            const std::int64_t parts[] = {year(), month(), day(), hour(), minute(), second(), fraction};
            const std::string number = std::to_string(parts[letter]);
            // Fills up with zeros but never shortens: the year 2024 by "yy" is still 2024.
            text.append(digits - std::min(digits, number.size()), '0').append(number);
        },
        [&](char c) { text += c; });
    return text;
}

std::optional<DateTime> DateTime::parse(std::string_view text, std::string_view pattern) {
    // In the order of part_letters. Parts that the pattern lacks keep these values, so a time
    // alone falls on the first day of the year one.
    std::array<int, 7> parts{1, 1, 1, 0, 0, 0, 0};
    std::int64_t fraction = 0;
    std::size_t at = 0;
    bool fits = true;
    walk(
        pattern,
        [&](std::size_t letter, std::size_t digits) {
            int number = 0;
            for (std::size_t i = 0; i < digits; ++i, ++at) {
                // The '?' stands for the end of the text and fails the digit test.
                const char c = at < text.size() ? text[at] : '?';
                // Seven digits reach down to a single tick and always fit into an int.
                if (c < '0' || c > '9' || digits > 7) {
                    fits = false;
                    // Leaves only this part; walk goes on, but fits stays false.
                    return;
                }
                number = number * 10 + (c - '0');
            }
            parts[letter] = number;
            // "25" for "ff" is 25 times 100,000 ticks, a quarter of a second.
            if (part_letters[letter] == 'f') fraction = number * ticksOfFraction(digits);
        },
        [&](char c) { fits = fits && at < text.size() && text[at++] == c; });
    const auto [year, month, day, hour, minute, second, unused] = parts;
    const std::chrono::year_month_day date{std::chrono::year{year}, std::chrono::month(month), std::chrono::day(day)};
    // Only digits were read, so no part is negative and upper bounds suffice for the time. The
    // calendar check refuses dates such as 30 February, and text left over behind the pattern is
    // refused too.
    if (!fits || at != text.size() || year < 1 || !date.ok() || hour > 23 || minute > 59 || second > 59) return {};
    return of(year, month, day, hour, minute, second) + TimeSpan{fraction};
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
    // Day 0, the first of January of the year one, is a Monday, hence the 1.
    return static_cast<int>((ticks / ticks_per_day + 1) % 7);
}

}  // namespace tarnhold
