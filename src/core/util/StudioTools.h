#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Fields.h"
#include "core/math/FloatVector.h"
#include "core/math/IntFloat.h"
#include "core/time/DateTime.h"

namespace tarnhold::TOVAUtility {

// ---- texts and dates

std::string ToByteArray(std::string_view text);  // a byte for each UTF-16 unit; an error above 255
std::string ToHexString(std::int32_t number);
std::string ToHexString(std::uint32_t number);
std::string DeleteHexPrefix(std::string hexString);  // every "0x"
std::int32_t ToInt(std::string_view hexString);
std::uint32_t ToUInt(std::string_view hexString);

DateTime ToDateTime(double seconds);  // since 1970
std::int64_t ToUtcTime(DateTime local);
std::int64_t CurrentUtcTime();
std::int32_t DayCount();
// From the first date to the second, both as ticks whose two highest bits tell their kind.
constexpr TimeSpan DeltaTime(std::int64_t lFirstTime, std::int64_t lSecondTime) {
    constexpr std::int64_t ticks = (std::int64_t{1} << 62) - 1;
    return {(lSecondTime & ticks) - (lFirstTime & ticks)};
}

// ---- numbers in fewer bits, rounded to the nearest with halves to even

constexpr std::int32_t nearest(float f) {
    return toInt32(roundHalfEven(f));
}
constexpr float FloatToPoint2(float f) {
    return static_cast<float>(nearest(f * 100)) / 100;
}
constexpr float FloatToNoPoint(float f) {
    return static_cast<float>(nearest(f));
}
constexpr float FloatToPoint1Truncate(float f) {
    return static_cast<float>(toInt32(f * 10)) / 10;
}
constexpr std::int16_t FloatToShort(float f) {
    return static_cast<std::int16_t>(nearest(f * 100));
}
constexpr std::int16_t FloatToShortPoint1(float f) {
    return static_cast<std::int16_t>(nearest(f * 10));
}
constexpr std::int16_t FloatToShotNoPoint(float f) {
    return static_cast<std::int16_t>(toInt32(f));
}
constexpr float ShortToFloat(std::int16_t s) {
    return static_cast<float>(s) / 100;
}
constexpr float ShortToFloatPoint1(std::int16_t s) {
    return static_cast<float>(s) / 10;
}
constexpr float ShortToFloatNoPoint(std::int16_t s) {
    return s;
}
constexpr std::int32_t FloatToInt(float f) {
    return nearest(f * 100);
}
constexpr float IntToFloat(std::int32_t n) {
    return static_cast<float>(n) / 100;
}
constexpr std::int32_t FloatToInt4(float f) {
    return nearest(f * 10000);
}
constexpr float IntToFloat4(std::int32_t n) {
    return static_cast<float>(n) / 10000;
}
constexpr Float3 VectorToPoint2(Float3 v) {
    return {FloatToPoint2(v.x), FloatToPoint2(v.y), FloatToPoint2(v.z)};
}
constexpr Float3 VectorToNoPoint(Float3 v) {
    return {FloatToNoPoint(v.x), FloatToNoPoint(v.y), FloatToNoPoint(v.z)};
}
constexpr Float3 ToVec3(Float4 v) {
    return {v.x, v.y, v.z};
}

// ---- vectors and colours with one component changed

constexpr Float3 AddX(Float3 v, float value) {
    return {v.x + value, v.y, v.z};
}
constexpr Float3 AddY(Float3 v, float value) {
    return {v.x, v.y + value, v.z};
}
constexpr Float3 AddZ(Float3 v, float value) {
    return {v.x, v.y, v.z + value};
}
constexpr Float3 X(Float3 v, float value) {
    return {value, v.y, v.z};
}
constexpr Float3 Y(Float3 v, float value) {
    return {v.x, value, v.z};
}
constexpr Float3 Z(Float3 v, float value) {
    return {v.x, v.y, value};
}
constexpr Float3 XZ(Float3 v, float x, float z) {
    return {x, v.y, z};
}
constexpr Color R(Color color, float value) {
    return {value, color.g, color.b, color.a};
}
constexpr Color G(Color color, float value) {
    return {color.r, value, color.b, color.a};
}
constexpr Color B(Color color, float value) {
    return {color.r, color.g, value, color.a};
}
constexpr Color A(Color color, float value) {
    return {color.r, color.g, color.b, value};
}

// ---- vectors and chance

constexpr Float3 Min(Float3 a, Float3 b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}
constexpr Float3 Max(Float3 a, Float3 b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}
constexpr bool V3ApproxiMateZero(Float3 v) {
    return v.x <= 0.001f && v.x >= -0.001f && v.z <= 0.001f && v.z >= -0.001f;
}
constexpr bool V3Approximate(Float3 a, Float3 b) {
    return (a - b).sqrLength() < 0.01f;
}
constexpr bool V3Equal(Float3 a, Float3 b) {
    return (a - b).sqrLength() < 0.0001f;
}
constexpr bool SignCheck(float lValue, float rValue) {
    return lValue == 0 || rValue == 0 || (lValue > 0) == (rValue > 0);
}
// 1 when the target lies clockwise, seen from above, -1 on the other side, 0 in line
int AngleDir(Float3 fwd, Float3 targetDir, Float3 up);
float CalculateAngle(Float3 fwd, Float3 targetDir);  // degrees from 0 up to 360
Float3 ClosestRot(Float3 from, Float3 to);           // the same rotation in the degrees nearest to from
float GetBallStatValue(float value);
std::int32_t GetRandomItemBoxType();
std::int32_t GetProbIndex(const std::vector<float>& values);  // by weight; -1 without any

// ---- files

void DeleteFolder(const std::string& path);
void DeleteFolderFile(const std::string& path);  // with the files in it; it must hold no folder
bool DirectoryDelete(const std::string& path);   // all that is in it; false when there is no such folder
std::string FindFileFullPath(const std::string& path, std::string_view fileName, std::string_view extension);

// The values of all fields.
template <class T>
void CopyTo(const T& thisValue, T& targetValue) {
    T::classInfo().each(&targetValue, [&](const Field& field, void* to) {
        const std::ptrdiff_t offset = static_cast<char*>(to) - reinterpret_cast<char*>(&targetValue);
        field.type->assign(to, reinterpret_cast<const char*>(&thisValue) + offset);
    });
}

// ---- texts that only the same device can read: Triple-DES, its key made of the device's id

inline constexpr int c_KEY_SIZE = 24;
std::string GetKey(std::string_view device_id);
// The key argument, 8 characters, is the initialisation vector. Returns none on a cryptographic error.
std::optional<std::string> EncryptTextToMemory(std::string_view text, std::string_view key, std::string_view device_id);
std::optional<std::string> DecryptTextFromMemory(std::string_view data, std::string_view key,
                                                 std::string_view device_id);
// On UTF-16 units: what comes out may be no text, and UTF-8 would lose it.
std::u16string XOR_EncryptDecrypt(std::u16string units, std::int32_t key);

}  // namespace tarnhold::TOVAUtility
