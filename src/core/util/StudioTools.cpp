/*
 * Converts texts, hexadecimal numbers and dates, measures angles, draws by weight, tidies and
 * searches folders, and encrypts short texts. Most functions stand alone and keep nothing between
 * calls. The encrypting ones build on each other: GetKey stretches the device id to a Triple-DES
 * key, ToByteArray narrows the text to bytes, and tripleDes runs the cipher in either direction.
 * The folder functions share entriesOf, which fixes the order in which they work.
 */
#include "core/util/StudioTools.h"

#include <openssl/evp.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <memory>
#include <numbers>

#include "core/math/Random.h"
#include "core/text/Text.h"
#include "core/util/Util.h"

namespace tarnhold::TOVAUtility {
namespace {

namespace fs = std::filesystem;

// Reads 32 unsigned bits and then casts, so "0xFFFFFFFF" becomes 4294967295 and, as std::int32_t,
// -1. Empty text, a sign, a stray character or a number beyond 32 bits throws.
template <class T>
T parseHex(std::string_view hexString) {
    const std::string digits = DeleteHexPrefix(std::string(hexString));
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    if (error != std::errc() || end != digits.data() + digits.size()) throw FormatError(digits + " is not hexadecimal");
    return static_cast<T>(number);
}

// The list is complete before it is returned, so callers may delete entries while they go through
// it. Sorting makes the order independent of the file system; a folder that can't be opened gives
// an empty list.
std::vector<fs::path> entriesOf(const fs::path& folder) {
    std::error_code none;
    std::vector<fs::path> entries;
    for (const auto& entry : fs::directory_iterator(folder, none)) entries.push_back(entry.path());
    std::ranges::sort(entries);
    return entries;
}

// The key must hold 24 bytes, as GetKey makes them, because the cipher reads that many without
// knowing the view's size.
std::optional<std::string> tripleDes(std::string_view data, std::string_view key, std::string_view iv, bool encrypt) {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    auto bytes = [](auto text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    // Padding adds 1 to 8 bytes when encrypting: 5 bytes become 8, and 8 become 16.
    std::string result(data.size() + 8, '\0');
    auto* to = reinterpret_cast<unsigned char*>(result.data());
    int length = 0, rest = 0;
    // Final must follow Update and write behind its output, since it handles the last block. When
    // decrypting it also fails on wrong padding, which gives none.
    if (iv.size() != 8 || !EVP_CipherInit(context.get(), EVP_des_ede3_cbc(), bytes(key), bytes(iv), encrypt) ||
        !EVP_CipherUpdate(context.get(), to, &length, bytes(data), static_cast<int>(data.size())) ||
        !EVP_CipherFinal(context.get(), to + length, &rest))
        return {};
    result.resize(length + rest);
    return result;
}

}  // namespace

std::string ToByteArray(std::string_view text) {
    std::string bytes;
    for (char16_t unit : toUtf16(text)) {
        // "é" is the unit 0xE9 and fits; "€" is 0x20AC and throws.
        if (unit > 255) throw ArgumentError("character doesn't fit into a byte");
        bytes += static_cast<char>(unit);
    }
    return bytes;
}

std::string ToHexString(std::int32_t number) {
    // Negative numbers appear in two's complement: -1 gives "ffffffff".
    return ToHexString(static_cast<std::uint32_t>(number));
}
std::string ToHexString(std::uint32_t number) {
    // Eight digits are enough for 32 bits. to_chars adds no terminator, so its end pointer sets
    // the length.
    char digits[8];
    return {digits, std::to_chars(digits, std::end(digits), number, 16).ptr};
}
std::string DeleteHexPrefix(std::string hexString) {
    for (std::size_t at = 0; (at = hexString.find("0x", at)) != std::string::npos;) hexString.erase(at, 2);
    return hexString;
}
std::int32_t ToInt(std::string_view hexString) {
    return parseHex<std::int32_t>(hexString);
}
std::uint32_t ToUInt(std::string_view hexString) {
    return parseHex<std::uint32_t>(hexString);
}

DateTime ToDateTime(double seconds) {
    return Util::timestamp_origin + TimeSpan::fromSeconds(seconds);
}
std::int64_t ToUtcTime(DateTime local) {
    // The zone is the present one, whatever date is passed. The clocks are read one after the
    // other, so the difference is slightly off: 119.9999 minutes make 7.99999 quarters, rounded to
    // 8, and 8 * 900 = 7200 seconds are subtracted.
    const TimeSpan zone = DateTime::localNow() - DateTime::utcNow();
    const double quarters = roundHalfEven(zone.totalMinutes() / 15);  // what passed between the two clocks
    return static_cast<std::int64_t>((local - Util::timestamp_origin).totalSeconds() - quarters * 900);
}
std::int64_t CurrentUtcTime() {
    return static_cast<std::int64_t>((DateTime::utcNow() - Util::timestamp_origin).totalSeconds());
}
std::int32_t DayCount() {
    return (DateTime::localNow() - Util::timestamp_origin).days();
}

int AngleDir(Float3 fwd, Float3 targetDir, Float3 up) {
    // The cross product points along up or against it, depending on the side: forward (0,0,1) and
    // target (1,0,0) give (0,1,0), hence 1 with up (0,1,0).
    const float side = dot(cross(fwd, targetDir), up);
    return (side > 0) - (side < 0);
}
float CalculateAngle(Float3 fwd, Float3 targetDir) {
    // Rounding can push the cosine just past 1, where acos would return NaN.
    const float cosine = std::clamp(dot(normalized(fwd), normalized(targetDir)), -1.0f, 1.0f);
    float angle = std::acos(cosine) * 180 / std::numbers::pi_v<float>;
    // acos knows only 0 to 180 degrees. A target 90 degrees to the left is therefore turned into
    // 270.
    if (AngleDir(fwd, targetDir, {0, 1, 0}) == -1) angle = 360 - angle;
    // Rounding can leave nearly a full turn for a target straight ahead; this brings it back to
    // about 0.
    return angle > 359.9999f ? angle - 360 : angle;
}
// Each axis is treated alone and shifted by one turn at most. From 350 to 10 the distances are
// 340, 20 with a turn more and 380 with one less, so the result is 370.
Float3 ClosestRot(Float3 from, Float3 to) {
    auto closest = [](float a, float b) {
        const float same = std::fabs(b - a), more = std::fabs(b + 360 - a), less = std::fabs(b - 360 - a);
        if (same < more && same < less) return b;
        return less < more ? b - 360 : b + 360;
    };
    return {closest(from.x, to.x), closest(from.y, to.y), closest(from.z, to.z)};
}
float GetBallStatValue(float value) {
    // 50 gives 2; the result stays at 1 from 0 downwards and at 3 from 100 upwards.
    return std::clamp(value * 0.02f + 1, 1.0f, 3.0f);
}
std::int32_t GetRandomItemBoxType() {
    return Random::Range(0, 100);
}
std::int32_t GetProbIndex(const std::vector<float>& values) {
    float sum = 0;
    for (float weight : values) sum += weight;
    const float drawn = Random::Range(0.0f, sum);
    // Adding up again in the same order ends at exactly the same sum, so rounding can't leave the
    // drawn number beyond the last weight. With weights 1 and 3, a draw of 2.5 passes the first
    // sum, 1, and stops at the second, 4: index 1.
    sum = 0;
    for (std::size_t i = 0; i < values.size(); ++i)
        if ((sum += values[i]) >= drawn) return static_cast<std::int32_t>(i);
    return -1;
}

void DeleteFolder(const std::string& path) {
    // remove_all would delete a plain file too, hence the test.
    if (fs::is_directory(path)) fs::remove_all(path);
}
void DeleteFolderFile(const std::string& path) {
    if (!fs::is_directory(path)) return;
    for (const fs::path& entry : entriesOf(path))
        if (!fs::is_directory(entry)) fs::remove(entry);
    // remove takes only an empty folder, so a subfolder makes this throw after the files are
    // already gone.
    fs::remove(path);
}
bool DirectoryDelete(const std::string& path) {
    if (!fs::is_directory(path)) return false;
    for (const fs::path& entry : entriesOf(path)) fs::remove_all(entry);
    return true;
}
// Looks through the files of this folder before entering subfolders. The name is compared up to
// its first dot but the extension from its last, dot included: "a.b.txt" matches "a" and ".txt".
// Linked folders are not entered, as they could lead round in a circle.
std::string FindFileFullPath(const std::string& path, std::string_view fileName, std::string_view extension) {
    const std::vector<fs::path> entries = entriesOf(path);
    for (const fs::path& entry : entries) {
        const std::string name = entry.filename();
        if (!fs::is_directory(entry) && name.substr(0, name.find('.')) == fileName && entry.extension() == extension)
            return fs::absolute(entry);
    }
    for (const fs::path& entry : entries)
        if (fs::is_directory(entry) && !fs::is_symlink(entry))
            if (std::string found = FindFileFullPath(entry, fileName, extension); !found.empty()) return found;
    return {};
}

std::string GetKey(std::string_view device_id) {
    const std::string id = ToByteArray(device_id);
    if (id.empty()) throw ArgumentError("no device id");
    std::string key;
    // Repeats a short id and cuts a long one: "abcde" is used four times and then gives "abcd", 24
    // bytes in all.
    for (int i = 0; i < c_KEY_SIZE; ++i) key += id[i % id.size()];
    return key;
}
std::optional<std::string> EncryptTextToMemory(std::string_view text, std::string_view key,
                                               std::string_view device_id) {
    return tripleDes(ToByteArray(text), GetKey(device_id), key, true);
}
std::optional<std::string> DecryptTextFromMemory(std::string_view data, std::string_view key,
                                                 std::string_view device_id) {
    const auto text = tripleDes(data, GetKey(device_id), key, false);
    return text ? std::optional(cleanUtf8(*text)) : std::nullopt;
}
std::u16string XOR_EncryptDecrypt(std::u16string units, std::int32_t key) {
    // A second pass with the same key restores the units. Only the low 16 bits of the key have an
    // effect.
    for (char16_t& unit : units) unit = static_cast<char16_t>(unit ^ key);
    return units;
}

}  // namespace tarnhold::TOVAUtility
