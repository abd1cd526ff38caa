/*
 * Turns lists of reflected records into separated text and back. The constructor picks the columns
 * of a class and notes each one's byte offset; writing and reading then reach a value through the
 * record's address plus that offset, typed by the field's kind. write and read work with a header
 * and one line per record, while readPacked takes columns by position and finds their values in a
 * shared line of texts. Records come from the caller's add callback, and a bad cell throws, so the
 * records before it have been added by then.
 */
#include "core/codec/CsvSerializer.h"

#include <algorithm>
#include <charconv>

#include "core/text/Format.h"
#include "core/text/WhiteSpace.h"

namespace tarnhold {
namespace {

// The pieces are views into text, which must outlive them. An empty text gives one empty piece,
// and "a,b," split at the comma gives "a", "b" and "". The separator must not be empty, or the
// search would never advance.
std::vector<std::string_view> split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t at = 0;;) {
        const std::size_t end = text.find(separator, at);
        pieces.push_back(text.substr(at, end - at));
        if (end == std::string_view::npos) return pieces;
        at = end + separator.size();
    }
}

std::vector<std::string_view> linesOf(std::string_view text) {
    std::vector<std::string_view> lines = split(text, "\n");
    for (std::string_view& line : lines)
        if (line.ends_with('\r')) line.remove_suffix(1);
    return lines;
}

std::string replaced(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    for (std::string_view piece : split(text, from)) {
        // Only the first piece begins where text does, so each later one gets the replacement in
        // front.
        if (piece.data() != text.data()) result += to;
        result += piece;
    }
    return result;
}

std::string joined(const std::vector<std::string>& cells, std::string_view separator) {
    std::string line;
    for (const std::string& cell : cells) {
        if (&cell != cells.data()) line += separator;
        line += cell;
    }
    return line;
}

bool sameName(std::string_view a, std::string_view b) {
    // Folds ASCII letters only, whatever the locale; other bytes must match exactly.
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

// Calls use with the value, typed, when it is a number, bool or text.
template <class F>
void withValue(const FieldType& type, void* value, F&& use) {
    // The casts check nothing, so value must point to an object of the very type that the kind
    // stands for. Kinds without a case throw, on writing as on reading.
    switch (type.kind) {
        case FieldKind::boolean:
            return use(*static_cast<bool*>(value));
        case FieldKind::int8:
            return use(*static_cast<std::int8_t*>(value));
        case FieldKind::uint8:
            return use(*static_cast<std::uint8_t*>(value));
        case FieldKind::int16:
            return use(*static_cast<std::int16_t*>(value));
        case FieldKind::uint16:
            return use(*static_cast<std::uint16_t*>(value));
        case FieldKind::int32:
            return use(*static_cast<std::int32_t*>(value));
        case FieldKind::uint32:
            return use(*static_cast<std::uint32_t*>(value));
        case FieldKind::int64:
            return use(*static_cast<std::int64_t*>(value));
        case FieldKind::uint64:
            return use(*static_cast<std::uint64_t*>(value));
        case FieldKind::float32:
            return use(*static_cast<float*>(value));
        case FieldKind::float64:
            return use(*static_cast<double*>(value));
        case FieldKind::int_float:
            return use(*static_cast<IntFloat*>(value));
        case FieldKind::text:
            return use(*static_cast<std::string*>(value));
        default:
            throw NotSupported("no text form : " + std::string(type.name));
    }
}

void parse(std::string_view text, std::string& value) {
    value = text;
}
void parse(std::string_view text, bool& value) {
    value = sameName(text, "true");
    if (!value && !sameName(text, "false")) throw FormatError(std::string(text) + " is neither True nor False");
}
template <class T>
void parse(std::string_view text, T& value) {
    // from_chars skips no leading space and takes no plus sign. Comparing the end refuses
    // leftovers as in "12a", and a number outside the target's range is an error too, such as 300
    // for a uint8.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        throw FormatError(std::string(text) + " is no number");
}

void parse(std::string_view text, IntFloat& value) {
    double number = 0;
    parse(text, number);
    value = IntFloat(number);
}

void store(void* record, std::ptrdiff_t offset, const FieldType& type, std::string_view text) {
    withValue(type, static_cast<char*>(record) + offset, [&](auto& value) { parse(text, value); });
}

}  // namespace

std::string fieldText(const FieldType& type, const void* value) {
    std::string text;
    // The const_cast only satisfies withValue, which serves reading too; the lambda takes the
    // value as const.
    withValue(type, const_cast<void*>(value), [&](const auto& v) { text = numberText(v); });
    return text;
}

CsvFormat::CsvFormat(const ClassInfo& type, bool ignoreReferenceTypesExceptString) {
    // The sample serves only to turn field addresses into offsets, which hold for objects of this
    // class alone.
    const std::shared_ptr<void> sample = type.make();
    type.each(sample.get(), [&](const Field& field, void* at) {
        // This relies on the order of FieldKind: a kind declared after date counts as a reference
        // type here, so moving kinds changes which columns exist.
        const bool plain = field.type->kind <= FieldKind::date;
        if ((field.use & fields::columns) && (plain || !ignoreReferenceTypesExceptString))
            _properties.push_back({&field, static_cast<char*>(at) - static_cast<char*>(sample.get())});
    });
}

std::string CsvFormat::GetHeader() const {
    std::vector<std::string> titles;
    if (UseLineNumbers) titles.push_back(RowNumberColumnTitle);
    for (const Property& property : _properties) titles.emplace_back(property.field->name);
    return joined(titles, Separator);
}

std::string CsvFormat::write(std::size_t count, const std::function<const void*(std::size_t)>& record) const {
    std::string text = GetHeader() + "\n";
    // UseEofLiteral adds one more round for the closing row. With two records and line numbers,
    // that row holds 3 and EOF.
    for (std::size_t i = 0; i < count + UseEofLiteral; ++i) {
        std::vector<std::string> cells;
        if (UseLineNumbers) cells.push_back(std::to_string(i + 1));
        if (i == count)
            cells.push_back("EOF");
        else
            for (const Property& property : _properties) cells.push_back(cellOf(record(i), property));
        text += joined(cells, Separator) + "\n";
    }
    // Drops the last line break, which read would see as an empty line and refuse unless
    // IgnoreEmptyLines is set.
    return std::string(trimmed(text));
}

std::string CsvFormat::cellOf(const void* record, const Property& property) const {
    std::string cell = fieldText(*property.field->type, static_cast<const char*>(record) + property.offset);
    // Separators and line breaks are replaced even inside quotes, because read splits the text at
    // both before it looks at quotes.
    cell = replaced(replaced(cell, Separator, Replacement), "\n", NewlineReplacement);
    return UseTextQualifier ? '"' + cell + '"' : cell;
}

void CsvFormat::read(std::string_view text, const std::function<void*()>& add) const {
    if (text.empty())
        throw InvalidCsvFormatException("The CSV File is Invalid. See Inner Exception for more inoformation.");
    const std::vector<std::string_view> lines = linesOf(text);
    const std::vector<std::string_view> titles = split(lines[0], Separator);
    const std::size_t first = UseLineNumbers ? 1 : 0;
    for (std::size_t line = 1; line < lines.size(); ++line) {
        if (trimmed(lines[line]).empty()) {
            if (IgnoreEmptyLines) continue;
            throw InvalidCsvFormatException(formatText("Error: Empty line at line number: {0}", line - 1));
        }
        const std::vector<std::string_view> cells = split(lines[line], Separator);
        // EOF ends the reading only when it is alone in its row, apart from the line number; lines
        // after it are not looked at.
        if (cells.size() == first + 1 && cells[first] == "EOF") return;
        void* record = add();
        // A row shorter than the header leaves the remaining fields as add made them; a longer one
        // throws std::out_of_range at titles.at.
        for (std::size_t i = first; i < cells.size(); ++i) readCell(record, titles.at(i), cells[i]);
    }
}

void CsvFormat::readCell(void* record, std::string_view title, std::string_view cell) const {
    // Matching by title lets the columns come in any order, and a title that the class doesn't
    // have is skipped.
    const auto property =
        std::ranges::find_if(_properties, [&](const Property& p) { return sameName(p.field->name, title); });
    if (property == _properties.end()) return;
    const std::string whole = replaced(replaced(cell, Replacement, Separator), NewlineReplacement, "\n");
    // Trimming comes before the quotes are taken off, so they are found at the ends and the spaces
    // between them survive.
    std::string_view value = trimmed(whole);
    if (UseTextQualifier && value.starts_with('"')) value.remove_prefix(1);
    if (UseTextQualifier && value.ends_with('"')) value.remove_suffix(1);
    // An empty cell keeps the value that add gave the field, and spares numbers and bools a parse
    // that would throw.
    if (!value.empty()) store(record, property->offset, *property->field->type, value);
}

void CsvFormat::readPacked(std::string_view text, const std::function<void*()>& add) const {
    const std::vector<std::string_view> lines = linesOf(text);
    if (lines.size() < 2)
        throw InvalidCsvFormatException("The CSV File is Invalid. See Inner Exception for more information.");
    // Of the titles only their number counts. The second line lists the texts, and in later lines
    // each value is four hex digits, its text's place in that list: with two columns and the texts
    // a, b and c, 00020000 is one record of c and a.
    const std::size_t columns = split(lines[0], Separator).size();
    const std::vector<std::string_view> texts = split(lines[1], Separator);
    for (std::size_t line = 2; line < lines.size(); ++line) {
        // There is at least one column, as split never returns nothing, so rest shrinks each
        // round. Digits too few for a whole record at the line's end are ignored.
        for (std::string_view rest = lines[line]; rest.size() >= 4 * columns; rest.remove_prefix(4 * columns)) {
            void* record = add();
            for (std::size_t i = 0; i < columns; ++i) {
                std::uint32_t place = 0;
                const char* digits = rest.data() + 4 * i;
                // from_chars stops at the first character that is no hex digit, so the end pointer
                // proves that all four were read.
                if (std::from_chars(digits, digits + 4, place, 16).ptr != digits + 4) throw FormatError();
                // Columns go by position, so the text must list them in the order of _properties;
                // a surplus one throws std::out_of_range, as does a place beyond the texts.
                const Property& property = _properties.at(i);
                const std::string_view value = texts.at(place);
                if (!value.empty()) store(record, property.offset, *property.field->type, value);
            }
        }
    }
}

}  // namespace tarnhold
