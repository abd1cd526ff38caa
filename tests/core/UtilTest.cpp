/*
 * Covers hashes, base64, time, random numbers, disguised bytes, zip archives and UTF-16, by round
 * trips and by comparison with fixed values. The random generator, the clock and the log sink are
 * reached through static or free functions and outlive a single test, so the tests that use them
 * seed, stop or reset them.
 */
#include "core/util/Util.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>

#include "core/base/Error.h"
#include "core/base/Log.h"
#include "core/math/Random.h"
#include "core/text/Text.h"
#include "core/time/StoppedClock.h"
#include "support/TemporaryFolder.h"

namespace tarnhold {
namespace {

TEST(Util, NamesTextsByTheirHash) {
    EXPECT_EQ(Util::MakeHashCode(""), 0);
    // Each step multiplies by 31 and adds a UTF-16 unit: (97 * 31 + 98) * 31 + 99 = 96354. A
    // character beyond 16 bits therefore counts as two units.
    EXPECT_EQ(Util::MakeHashCode("abc"), 96354);
    EXPECT_EQ(Util::MakeHashCode("\xf0\x9f\x98\x80"), 0xd83d * 31 + 0xde00);
    EXPECT_EQ(Util::ComputeHash(std::string_view("abc")), "qZkbNkcGgWq6PiVxeFDCbJzQ2J0c");
    EXPECT_EQ(Util::ComputeHash(std::string_view("")), "2jmj7l5rSw0yVbavlWAYkKaYBwkc");
    for (std::string_view text : {"", "a", "ab", "abc", "\xff\x00z"})
        EXPECT_EQ(Util::fromBase64(Util::toBase64(text)), text);
    // In turn: an incomplete group, padding before the end, nothing but padding, and a character
    // outside the alphabet.
    for (std::string_view wrong : {"a", "ab=c", "====", "a*bc"})
        EXPECT_THROW(Util::fromBase64(wrong), FormatError) << wrong;
}

TEST(Util, WireTimeIsFlooredAndHasNoZone) {
    for (std::int64_t ms : {0ll, -1ll, 1583020800123ll, 253402300799999ll})
        EXPECT_EQ(Util::UnixTimestampFromDateTime(Util::DateTimeFromUnixTimestamp(ms)), ms);
    // This is less than a millisecond before the origin, so flooring gives -1 where truncation
    // would give 0.
    EXPECT_EQ(Util::UnixTimestampFromDateTime(Util::timestamp_origin - TimeSpan{5000}), -1);
    EXPECT_EQ(Util::DateTimeFromUnixTimestamp(951825600000).ToString("yyyy-MM-dd HH:mm:ss.f"), "2000-02-29 12:00:00.0");
}

TEST(DateTime, NowIsTheTimeOfTheMachine) {
    using namespace std::chrono;
    // Floored to milliseconds like the wire time; a finer reading taken first could exceed a
    // later, floored one.
    const auto machine = [] { return floor<milliseconds>(system_clock::now()).time_since_epoch().count(); };
    const std::int64_t before = machine(), now = Util::UnixTimestampFromDateTime(DateTime::utcNow());
    EXPECT_LE(before, now);
    EXPECT_LE(now, machine());
}

TEST(DateTime, AStoppedClockMovesOnlyWhenItIsMoved) {
    const StoppedClock clock;
    const DateTime stopped = DateTime::utcNow();
    const auto start = std::chrono::system_clock::now();
    // Waits until the real clock has visibly moved, since otherwise the next check would prove
    // nothing.
    while (std::chrono::system_clock::now() == start) {
    }
    EXPECT_EQ(DateTime::utcNow(), stopped);
    DateTime::moveClock({5});
    EXPECT_EQ(DateTime::utcNow() - stopped, TimeSpan{5});
    DateTime::resetClock();
}

TEST(DateTime, ReadsExactlyWhatItsPatternSays) {
    constexpr std::string_view pattern = "yyyy-MM-dd HH:mm:ss.f";
    const auto date = DateTime::parse("2020-02-29 23:59:58.7", pattern);
    ASSERT_TRUE(date);
    EXPECT_EQ(date->ToString("yyyy_MM_dd_HH_mm_ss_fff"), "2020_02_29_23_59_58_700");
    // In turn: no leap year, hour 24, no fraction, a month of one digit, a digit too many, an
    // empty text, and the year 0.
    for (std::string_view wrong : {"2019-02-29 23:59:58.7", "2020-02-29 24:00:00.0", "2020-02-29 23:59:58",
                                   "2020-2-29 23:59:58.7", "2020-02-29 23:59:58.70", "", "0000-01-01 00:00:00.0"})
        EXPECT_FALSE(DateTime::parse(wrong, pattern)) << wrong;
}

TEST(Util, RandomFunctionsStayInTheirRange) {
    Random::seed(5);
    std::array<int, 4> drawn{};
    for (int i = 0; i < 4000; ++i) {
        // Both ends are included here, and at() throws for a number outside 0 to 3. Random::Range
        // below excludes its upper end.
        ++drawn.at(Util::IntRandom(0, 3));
        // The third argument is a value to avoid, which leaves just 2.
        EXPECT_NE(Util::IntRandom(1, 2, 1), 1);
        EXPECT_LE(Util::CircleRandom(2).sqrLength(), 4.001f);
        const int n = Random::Range(-2, 3);
        EXPECT_TRUE(n >= -2 && n < 3);
        const float noise = Random::PerlinNoise(i * 0.1f, i * 0.37f);
        EXPECT_TRUE(noise >= 0 && noise <= 1);
    }
    // About 1000 draws are expected for each number; 800 leaves ample room for chance.
    EXPECT_GT(*std::ranges::min_element(drawn), 800);
    // When the range holds nothing but the avoided value, that value is returned after all.
    EXPECT_EQ(Util::IntRandom(0, 0, 0), 0);
    auto shuffled = Util::ShuffleArray(20);
    Random::seed(5);
    EXPECT_FALSE(std::ranges::is_sorted(shuffled));
    std::ranges::sort(shuffled);
    for (int i = 0; i < 20; ++i) EXPECT_EQ(shuffled[i], i);
    EXPECT_FALSE(Util::RandomSelect(std::vector<int>()));
}

TEST(Util, DisguisedBytesComeBack) {
    for (int i = 0; i < 300; ++i) {
        // Lengths run from 0 to 6, so they lie on both sides of the key's 3 bytes.
        const std::string bytes(i % 7, static_cast<char>(i));
        EXPECT_EQ(Util::Decrypt(Util::Encrypt(bytes, "key"), "key"), bytes);
    }
    // Even an empty text is disguised as something longer, so empty input can't be valid.
    EXPECT_THROW(Util::Decrypt("", "key"), Error);
    EXPECT_THROW(Util::Decrypt("x", ""), Error);
    EXPECT_THROW(Util::Decrypt(std::string(1, 'k' ^ 4), "k"), FormatError);
}

TEST(Util, PacksOneFileIntoAnArchive) {
    const support::TemporaryFolder home;
    const std::string folder = home.path + "/";
    std::ofstream(folder + "trace.txt") << "some text";
    Util::compressFile(folder + "trace.txt", folder + "trace.zip");
    zip_t* archive = zip_open((folder + "trace.zip").c_str(), ZIP_RDONLY, nullptr);
    ASSERT_TRUE(archive);
    EXPECT_EQ(zip_get_num_entries(archive, 0), 1);
    EXPECT_STREQ(zip_get_name(archive, 0, 0), "trace.txt");
    zip_file_t* file = zip_fopen_index(archive, 0, 0);
    // Zero-filled, so the 9 bytes read below end as a C string.
    char text[32] = {};
    EXPECT_EQ(zip_fread(file, text, sizeof text), 9);
    EXPECT_STREQ(text, "some text");
    zip_fclose(file);
    zip_discard(archive);

    std::string logged;
    setLogSink([&](LogLevel, std::string_view text) { logged = text; });
    // A source that doesn't exist is logged, not thrown, and leaves no archive behind.
    Util::compressFile(folder + "missing.txt", folder + "missing.zip");
    // The sink refers to the local text above and has to go before that does.
    setLogSink({});
    EXPECT_NE(logged.find("missing.txt"), std::string::npos);
    EXPECT_FALSE(std::filesystem::exists(folder + "missing.zip"));
}

TEST(Text, ConvertsToUtf16AndBack) {
    const std::string text = "a\xc3\xbc\xe2\x82\xac\xf0\x9f\x98\x80";
    // Characters of 1, 2, 3 and 4 bytes take 1 + 1 + 1 + 2 units.
    EXPECT_EQ(utf16Length(text), 5u);
    EXPECT_EQ(fromUtf16(toUtf16(text)), text);
    // Each lone half becomes U+FFFD. The expected literal is split because the b would otherwise
    // be read as another hex digit of \xbd.
    EXPECT_EQ(fromUtf16(std::u16string{u'a', 0xd83d, u'b', 0xde00}),
              "a\xef\xbf\xbd"
              "b\xef\xbf\xbd");
}

}  // namespace
}  // namespace tarnhold
