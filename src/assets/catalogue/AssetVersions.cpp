/*
 * Turns the raw bytes of a catalogue into a map from bundle name to its line. The bytes are first
 * brought to UTF-8 by their byte order mark, then cut into lines and fields. A malformed line
 * throws out of the whole load instead of being skipped.
 */
#include "assets/catalogue/AssetVersions.h"

#include <algorithm>

#include "core/text/Pieces.h"
#include "core/text/Text.h"

namespace tarnhold {
namespace {

struct ByteOrderMark {
    std::string_view bytes;
    std::size_t unit_size;
    bool high_first;
};
// The four-byte marks must come first: FF FE 00 00 also begins with FF FE and would pass for
// UTF-16. Their lengths are explicit because they contain zero bytes.
constexpr ByteOrderMark byte_order_marks[]{
    {{"\xFF\xFE\0\0", 4}, 4, false}, {{"\0\0\xFE\xFF", 4}, 4, true}, {"\xFF\xFE", 2, false}, {"\xFE\xFF", 2, true}};

std::string wideText(std::string_view data, const ByteOrderMark& mark) {
    std::string text;
    std::u16string units;
    // Bytes at the end that don't fill a unit are dropped.
    for (; data.size() >= mark.unit_size; data.remove_prefix(mark.unit_size)) {
        char32_t unit = 0;
        // Takes the most significant byte first: 41 00 with the low byte in front gives 0x0041.
        for (std::size_t i = 0; i < mark.unit_size; ++i)
            unit = unit << 8 | static_cast<unsigned char>(data[mark.high_first ? i : mark.unit_size - 1 - i]);
        if (mark.unit_size == 2)
            units += static_cast<char16_t>(unit);
        else
            appendCodePoint(text, unit <= 0x10FFFF ? unit : 0xFFFD);
    }
    return text + fromUtf16(units);
}

// UTF-8, unless a mark at its beginning says otherwise.
std::string catalogueText(std::string_view data) {
    for (const ByteOrderMark& mark : byte_order_marks)
        if (data.starts_with(mark.bytes)) return wideText(data.substr(mark.bytes.size()), mark);
    return cleanUtf8(data.substr(data.starts_with("\xEF\xBB\xBF") ? 3 : 0));
}

}  // namespace

std::optional<AssetVersionData> AssetVersionData::GetData(std::string_view line) {
    if (line.empty()) return {};
    const auto fields = piecesOf(line, ',');
    if (fields.size() < 5) throw FormatError("a line of the catalogue has too few fields");
    const auto version = decimalIn(fields[0]), revision = decimalIn(fields[2]), flag = decimalIn(fields[4]);
    if (!version || !revision || !flag) throw FormatError("a line of the catalogue lacks a number");
    // The sixth field is optional, and anything after it is ignored.
    return AssetVersionData{*version, fields[1], *revision, fields[3], *flag, fields.size() > 5 ? fields[5] : ""};
}

std::optional<AssetVersions::Catalogue> AssetVersions::Load(std::optional<std::string_view> data) {
    // No data gives no catalogue, whereas empty text gives an empty one.
    if (!data) return {};
    std::string text = catalogueText(*data);
    // A CR LF pair thus leaves an empty line between, which GetData answers with none.
    std::ranges::replace(text, '\r', '\n');
    Catalogue catalogue;
    for (const std::string& line : piecesOf(text, '\n')) {
        const auto entry = AssetVersionData::GetData(line);
        if (entry && !catalogue.contains(fileStem(entry->filename))) catalogue.add(fileStem(entry->filename), *entry);
    }
    return catalogue;
}

}  // namespace tarnhold
