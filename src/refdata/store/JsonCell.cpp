#include "refdata/store/JsonCell.h"

#include <charconv>
#include <cmath>

#include "core/base/Error.h"
#include "core/math/IntFloat.h"
#include "core/text/Text.h"
#include "core/text/WhiteSpace.h"

namespace tarnhold {

namespace {

constexpr int deepest = 100;

constexpr bool isDigit(char c) {
    return c >= '0' && c <= '9';
}

char32_t hexUnit(std::string_view text, std::size_t at) {
    unsigned unit = 0;
    const char* begin = text.data() + at;
    if (at + 4 > text.size() || std::from_chars(begin, begin + 4, unit, 16).ptr != begin + 4)
        throw FormatError("JSON: wrong escape");
    return unit;
}

// \uD83D\uDE00 is one character; half of such a pair is none.
char32_t escapedCharacter(std::string_view text, std::size_t& at) {
    const char32_t first = hexUnit(text, at);
    at += 4;
    if (first < 0xd800 || first > 0xdfff) return first;
    if (first < 0xdc00 && text.substr(at, 2) == "\\u") {
        const char32_t second = hexUnit(text, at + 2);
        if (second >= 0xdc00 && second <= 0xdfff) {
            at += 6;
            return 0x10000 + ((first - 0xd800) << 10) + (second - 0xdc00);
        }
    }
    return 0xfffd;
}

std::string withoutEscapes(std::string_view json) {
    std::string text;
    text.reserve(json.size());
    for (std::size_t at = 0; at < json.size();) {
        const std::size_t escape = std::min(json.find('\\', at), json.size());
        text += json.substr(at, escape - at);
        if (escape == json.size()) break;
        at = escape + 2;
        switch (json[escape + 1]) {
            case 'n':
                text += '\n';
                break;
            case 't':
                text += '\t';
                break;
            case 'r':
                text += '\r';
                break;
            case 'b':
                text += '\b';
                break;
            case 'f':
                text += '\f';
                break;
            case 'u':
                appendCodePoint(text, escapedCharacter(json, at));
                break;
            case '"':
            case '\\':
            case '/':
                text += json[escape + 1];
                break;
            default:
                throw FormatError("JSON: wrong escape");
        }
    }
    return text;
}

// The whole text as a number of this type, or 0.
template <class T>
T parsed(std::string_view text) {
    if (!text.empty() && text[0] == '+') text.remove_prefix(1);
    T value = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || stop != end) return 0;
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(value)) return 0;
    return value;
}

bool isWhole(std::string_view number) {
    return number.find_first_of(".eE") == std::string_view::npos;
}

bool equalsIgnoringCase(std::string_view text, std::string_view lower) {
    return text.size() == lower.size() && std::equal(text.begin(), text.end(), lower.begin(), [](char a, char b) {
               return (a >= 'A' && a <= 'Z' ? static_cast<char>(a + 32) : a) == b;
           });
}

}  // namespace

// JsonCell

std::string JsonCell::text() const {
    if (kind == Kind::text && escaped) return withoutEscapes(json);
    if (kind == Kind::number && !isWhole(json)) {
        char shortest[32];
        return std::string(shortest, std::to_chars(shortest, shortest + sizeof shortest, parsed<double>(json)).ptr);
    }
    return std::string(json);
}

double JsonCell::number() const {
    if (is_short) return short_number;
    if (kind == Kind::number) return parsed<double>(json);
    return kind == Kind::text ? parsed<double>(trimmed(escaped ? text() : std::string(json))) : 0;
}

std::int32_t JsonCell::truncated() const {
    return is_short ? short_number : toInt32(number());
}

std::int64_t JsonCell::wholeNumber() const {
    if (kind == Kind::number && !isWhole(json)) {  // 1.7e12 is whole, too
        const double value = number();
        return value == std::trunc(value) ? toInt64(value) : 0;
    }
    return kind == Kind::number || kind == Kind::text ? parsed<std::int64_t>(trimmed(json)) : 0;
}

bool JsonCell::truth() const {
    if (kind == Kind::missing || kind == Kind::null) return false;
    return !json.empty() && !equalsIgnoringCase(json, "false");
}

// JsonScanner

void JsonScanner::fail() const {
    throw FormatError("JSON: wrong character at " + std::to_string(_at));
}

char JsonScanner::peek() {
    while (_at < _text.size()) {
        const char c = _text[_at];
        if (c != ' ' && c != '\n' && c != '\r' && c != '\t') return c;
        ++_at;
    }
    return 0;
}

void JsonScanner::expect(char c) {
    if (peek() != c) fail();
    ++_at;
}

void JsonScanner::expectEnd() {
    if (peek() != 0 || _at != _text.size()) fail();
}

bool JsonScanner::enter(char open) {
    if (peek() != open) return false;
    ++_at;
    _first = true;
    return true;
}

bool JsonScanner::next(char close) {
    if (peek() == close) {
        ++_at;
        _first = false;
        return false;
    }
    if (!_first) expect(',');
    _first = false;
    return true;
}

bool JsonScanner::nextMember(std::string& name) {
    if (!next('}')) return false;
    if (peek() != '"') fail();
    name = value().text();
    expect(':');
    return true;
}

JsonCell JsonScanner::value() {
    JsonCell cell;
    const char first = peek();
    const std::size_t start = _at;
    switch (first) {
        case '"':
            skipText(cell.escaped);
            cell.kind = JsonCell::Kind::text;
            cell.json = _text.substr(start + 1, _at - start - 2);
            return cell;
        case '[':
            cell.kind = JsonCell::Kind::array;
            skipNested();
            break;
        case '{':
            cell.kind = JsonCell::Kind::object;
            skipNested();
            break;
        case 't':
            cell.kind = JsonCell::Kind::boolean;
            skipWord("true");
            break;
        case 'f':
            cell.kind = JsonCell::Kind::boolean;
            skipWord("false");
            break;
        case 'n':
            cell.kind = JsonCell::Kind::null;
            skipWord("null");
            break;
        default:
            cell.kind = JsonCell::Kind::number;
            skipNumber(cell);
    }
    cell.json = _text.substr(start, _at - start);
    return cell;
}

void JsonScanner::skipNested() {
    if (++_depth > deepest) throw FormatError("JSON: nested too deeply");
    const bool object = _text[_at] == '{';
    enter(_text[_at]);
    if (object) {
        while (next('}')) {
            if (peek() != '"') fail();
            value();
            expect(':');
            value();
        }
    } else {
        while (next(']')) value();
    }
    --_depth;
}

void JsonScanner::skipText(bool& escaped) {
    for (++_at;;) {
        const std::size_t end = _text.find('"', _at);
        if (end == std::string_view::npos) fail();
        const std::size_t escape = _text.substr(0, end).find('\\', _at);
        if (escape == std::string_view::npos) {
            _at = end + 1;
            return;
        }
        escaped = true;
        _at = escape + 2;
    }
}

void JsonScanner::skipWord(std::string_view word) {
    if (_text.substr(_at, word.size()) != word) fail();
    _at += word.size();
}

// What the digits say, as far as it fits.
std::uint32_t JsonScanner::skipDigits() {
    const std::size_t start = _at;
    std::uint32_t number = 0;
    for (; _at < _text.size() && isDigit(_text[_at]); ++_at)
        number = number * 10 + static_cast<std::uint32_t>(_text[_at] - '0');
    if (_at == start) fail();
    return number;
}

// Most cells of most tables are short numbers: they are read while their end is looked for.
void JsonScanner::skipNumber(JsonCell& cell) {
    auto is = [&](char c) { return _at < _text.size() && _text[_at] == c; };
    const bool is_negative = is('-');
    if (is_negative) ++_at;
    const std::size_t start = _at;
    const auto number = static_cast<std::int32_t>(skipDigits());
    cell.is_short = _at - start < 10;
    cell.short_number = is_negative ? -number : number;
    if (is('.')) {
        cell.is_short = false;
        ++_at;
        skipDigits();
    }
    if (is('e') || is('E')) {
        cell.is_short = false;
        ++_at;
        if (is('+') || is('-')) ++_at;
        skipDigits();
    }
}

}  // namespace tarnhold
