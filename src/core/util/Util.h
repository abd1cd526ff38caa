#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Hash.h"
#include "core/base/Ptr.h"
#include "core/math/FloatVector.h"
#include "core/time/DateTime.h"

// Small functions that the whole system shares. Bytes travel as std::string.
namespace tarnhold::Util {

constexpr std::int32_t MakeHashCode(std::string_view text) {
    return hash31(text);
}
std::array<std::uint8_t, 20> ComputeHash(std::span<const std::uint8_t> data);  // SHA-1
// A digest of 28 letters and digits, which name cache files and stores.
std::string ComputeHash(std::string_view text);

std::string toBase64(std::string_view bytes);
std::string fromBase64(std::string_view text);  // a FormatError for anything else

// Wire time: milliseconds since 1970-01-01. No time zone is ever applied.
inline constexpr DateTime timestamp_origin{621'355'968'000'000'000};
DateTime DateTimeFromUnixTimestamp(std::int64_t ms);
std::int64_t UnixTimestampFromDateTime(DateTime date);  // rounded down
DateTime FutureFromNow(std::int64_t ms);
float getTime();  // real seconds since the program's start

// From the source of Random.h: for looks, the battle AI and what one client decides alone.
std::int32_t IntRandom(std::int32_t begin, std::int32_t end);  // both ends possible, the last a little less often
std::int32_t IntRandom(std::int32_t begin, std::int32_t end, std::int32_t except);
float RangeRandom(float begin, float end);
bool BoolRandom(float ratio);
Float2 CircleRandom(float radius);
std::vector<std::int32_t> ShuffleArray(std::int32_t length);
template <class T>
Ptr<const T> RandomSelect(const std::vector<T>& array) {
    return array.empty() ? nullptr : &array.at(IntRandom(0, static_cast<std::int32_t>(array.size()) - 1));
}

// At least this long from here on; a longer buffer stays as it is.
template <class T>
void ValidateBuffer(std::vector<T>& buffer, std::size_t length) {
    if (buffer.size() < length) buffer.assign(length, T{});
}

// A ZIP archive of this one file. A failure is logged.
void compressFile(const std::string& src_path, const std::string& dest_path);

// The light disguise of the battle AI's data files; the key is the caller's.
std::string Encrypt(std::string_view src, std::string_view key);
std::string Decrypt(std::string_view src, std::string_view key);

}  // namespace tarnhold::Util
