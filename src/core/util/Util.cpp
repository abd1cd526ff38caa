/*
 * Provides digests, Base64, wire time, random draws, ZIP files and a simple disguise for data.
 * Apart from the start time that getTime measures from, nothing is stored here between calls. The
 * whole-number draws rest on IntRandom, which ShuffleArray and Encrypt use as well. Encrypt and
 * Decrypt share one byte layout and must change together.
 */
#include "core/util/Util.h"

#include <openssl/evp.h>
#include <zip.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <memory>

#include "core/base/Error.h"
#include "core/base/Log.h"
#include "core/math/Random.h"

namespace tarnhold::Util {
namespace {

using Clock = std::chrono::steady_clock;
// A steady clock, so that getTime doesn't jump when the system time is set.
const Clock::time_point program_start = Clock::now();

}  // namespace

std::array<std::uint8_t, 20> ComputeHash(std::span<const std::uint8_t> data) {
    std::array<std::uint8_t, 20> digest{};
    EVP_Digest(data.data(), data.size(), digest.data(), nullptr, EVP_sha1(), nullptr);
    return digest;
}

std::string ComputeHash(std::string_view text) {
    const auto digest = ComputeHash(std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
    // 20 bytes make 28 Base64 characters, the last of them "=". The replacements below remove the
    // characters that aren't letters or digits; other replacements would change the names of
    // everything already stored.
    std::string name = toBase64({reinterpret_cast<const char*>(digest.data()), digest.size()});
    std::ranges::replace(name, '/', 'a');
    std::ranges::replace(name, '+', 'b');
    std::ranges::replace(name, '=', 'c');
    return name;
}

std::string toBase64(std::string_view bytes) {
    // Each three bytes or part of them take four characters, and EVP_EncodeBlock writes a
    // terminating zero that it doesn't count. 20 bytes need 28 + 1.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    const int length =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                        reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(length);
    return text;
}

std::string fromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    // EVP_DecodeBlock counts padding as decoded zero bytes, so it has to be taken off: "QQ=="
    // yields length 3, less 2, which leaves the one byte "A".
    const std::size_t padding = std::min(text.size() - (text.find_last_not_of('=') + 1), std::size_t{3});
    const int length =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    // An "=" is accepted only among the closing ones; find returns npos without any, which is
    // never smaller.
    if (length < 0 || text.size() % 4 != 0 || padding > 2 || text.find('=') < text.size() - padding)
        throw FormatError("not Base64");
    bytes.resize(length - padding);
    return bytes;
}

DateTime DateTimeFromUnixTimestamp(std::int64_t ms) {
    return timestamp_origin + TimeSpan::fromMilliseconds(ms);
}
std::int64_t UnixTimestampFromDateTime(DateTime date) {
    const std::int64_t ticks = (date - timestamp_origin).ticks;
    // Division truncates towards zero, so a negative remainder takes one more off: one tick before
    // 1970 gives 0 - 1 = -1, not 0.
    return ticks / TimeSpan::ticks_per_millisecond - (ticks % TimeSpan::ticks_per_millisecond < 0);
}
DateTime FutureFromNow(std::int64_t ms) {
    constexpr std::int64_t thousand_years = 31'557'600'000'000;  // servers say "never" with any huge number
    // Without the limits, a huge number could overflow the ticks.
    return DateTime::utcNow() + TimeSpan::fromMilliseconds(std::clamp(ms, -thousand_years, thousand_years));
}

float getTime() {
    return std::chrono::duration<float>(Clock::now() - program_start).count();
}

std::int32_t IntRandom(std::int32_t begin, std::int32_t end) {
    // The upper limit stays below end + 1, so end is the highest result even if Range returns its
    // limit. For 0 to 1 the draw covers 0 to 1.9. floor, unlike a cast, also rounds negative draws
    // down.
    return static_cast<std::int32_t>(std::floor(Random::Range(static_cast<float>(begin), end + 0.9f)));
}
std::int32_t IntRandom(std::int32_t begin, std::int32_t end, std::int32_t except) {
    // With a single candidate the loop below might never end, so it is returned even when it
    // equals except.
    if (begin == end) return begin;
    std::int32_t drawn = except;
    while (drawn == except) drawn = IntRandom(begin, end);
    return drawn;
}
float RangeRandom(float begin, float end) {
    return Random::Range(begin, end);
}
bool BoolRandom(float ratio) {
    // 0.25 is true for about a quarter of the draws, 1 or more for all of them, a negative ratio
    // for none.
    return ratio >= Random::Range(0.0f, 1.0f);
}
Float2 CircleRandom(float radius) {
    const float angle = Random::Range(0.0f, 6.2831855f);
    // The distance is drawn evenly, so points gather towards the centre: half of them lie within
    // half the radius, a quarter of the area.
    const float distance = Random::Range(0.0f, radius);
    return {distance * std::cos(angle), distance * std::sin(angle)};
}
std::vector<std::int32_t> ShuffleArray(std::int32_t length) {
    std::vector<std::int32_t> array(std::max(length, 0));
    for (std::int32_t i = 0; i < length; ++i) array[i] = i;
    // Swaps 2 * length pairs of different places. With length 1 both draws give 0, and the swap
    // changes nothing.
    for (std::int32_t i = 0; i < 2 * length; ++i) {
        const std::int32_t a = IntRandom(0, length - 1);
        std::swap(array.at(a), array.at(IntRandom(0, length - 1, a)));
    }
    return array;
}

void compressFile(const std::string& src_path, const std::string& dest_path) {
    int error = 0;
    zip_t* archive = zip_open(dest_path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (!archive) return logError("can't write the archive " + dest_path);
    const std::string name = std::filesystem::path(src_path).filename();
    zip_source_t* file = zip_source_file(archive, src_path.c_str(), 0, -1);
    const bool added = file && zip_file_add(archive, name.c_str(), file, ZIP_FL_ENC_UTF_8) >= 0;
    // The archive owns the source only once it has been added; until then it must be freed here.
    if (file && !added) zip_source_free(file);
    // zip_close does the reading and writing, so a missing source file may show up only here. When
    // it fails the archive stays open: its message is read first, then it is discarded.
    if (added && zip_close(archive) == 0) return;
    logError("can't compress " + src_path + ": " + zip_strerror(archive));
    zip_discard(archive);
}

namespace {

// char may be signed; without this cast, bytes from 128 up would turn negative and spoil the seed
// and the sums.
std::uint8_t byteAt(std::string_view bytes, std::size_t at) {
    return static_cast<std::uint8_t>(bytes[at]);
}

}  // namespace

// The first byte hides a seed; up to four bytes of filler follow, as the seed says, then the data.
std::string Encrypt(std::string_view src, std::string_view key) {
    if (key.empty()) throw ArgumentError("empty key");
    const int seed = IntRandom(1, 255);
    std::string hidden(1, static_cast<char>(seed ^ byteAt(key, 0)));
    // A seed of 7 gives 7 % 5 = 2 bytes of filler, so the data begins at index 3, just where
    // Decrypt computes its header to end.
    for (int i = 0; i < seed % 5; ++i) hidden += static_cast<char>(IntRandom(0, 255));
    // The sum may exceed 255, but the cast keeps the low eight bits on both ways: seed 200 and key
    // byte 100 make 300, which turns 65 into 109 and 109 back into 65.
    for (std::size_t i = 0; i < src.size(); ++i)
        hidden += static_cast<char>(byteAt(src, i) ^ (seed + byteAt(key, i % key.size())));
    return hidden;
}
std::string Decrypt(std::string_view src, std::string_view key) {
    if (src.empty() || key.empty()) throw ArgumentError("nothing to decrypt, or no key");
    const int seed = byteAt(src, 0) ^ byteAt(key, 0);
    const std::size_t header = 1 + seed % 5;
    if (src.size() < header) throw FormatError("encrypted data is too short");
    std::string bytes(src.substr(header));
    for (std::size_t i = 0; i < bytes.size(); ++i)
        bytes[i] = static_cast<char>((seed + byteAt(key, i % key.size())) ^ byteAt(bytes, i));
    return bytes;
}

}  // namespace tarnhold::Util
