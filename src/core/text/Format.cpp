/*
 * Turns numbers and texts into text by a format, and fills them into the numbered places of a
 * pattern. Each number first becomes a Decimal, a string of digits with the place of its point;
 * the format then chooses a Layout and the signs, and write rounds and prints by them. Rounding
 * and scaling by 100 thus work on decimal digits rather than on binary fractions. The readers'
 * signs are shared by the whole process and looked up anew for each number.
 */
#include "core/text/Format.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <cmath>

#include "core/base/Error.h"
#include "core/text/NumberSigns.h"

namespace tarnhold {
namespace {

constexpr NumberSigns programs_signs;
// Holds an address, not a copy. It starts with the programs' signs, so formats work before
// setReadersSigns is called.
std::atomic<const NumberSigns*> readers_signs = &programs_signs;

// 0.digits times ten to the power of point
struct Decimal {
    bool negative = false;
    bool whole = false;  // came from an integer
    // 12.5 is "125" with point 2, and 0.05 is "5" with point -1. Zero has no digits at all, which
    // other code tests for.
    std::string digits;
    int point = 0;

    // When there are only zeros, npos + 1 wraps to 0 and everything is erased. A zero loses its
    // sign, so -0.001 with two decimals is written as 0.00 without a minus.
    void trim() {
        digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.empty()) {
            negative = false;
            point = 0;
        }
    }
    // Keeps point + decimals digits and carries by hand. 0.996 with two decimals: "99" stays, the
    // 6 rounds up, both nines turn to 0, a 1 goes in front and point becomes 1, which gives 1.00.
    void round(int decimals) {
        const int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size())) return;
        // A negative keep means that the first dropped place is a zero before the digits, as in
        // 0.04 without decimals, so nothing is rounded up.
        const bool up = keep >= 0 && digits[keep] >= '5';
        digits.resize(std::max(keep, 0));
        if (up) {
            int at = keep - 1;
            while (at >= 0 && digits[at] == '9') digits[at--] = '0';
            if (at >= 0)
                ++digits[at];
            else {
                digits.insert(digits.begin(), '1');
                ++point;
            }
        }
        trim();
    }
    // Places outside the digits read as zero; write relies on this for padding on both sides.
    char digit(int at) const { return at >= 0 && at < static_cast<int>(digits.size()) ? digits[at] : '0'; }
};

Decimal decimalOf(std::uint64_t size, bool negative) {
    Decimal d{negative, true, size ? std::to_string(size) : "", 0};
    d.point = static_cast<int>(d.digits.size());
    return d;
}
Decimal decimalOf(std::int64_t n) {
    // Negated as unsigned, because the lowest std::int64_t has no positive counterpart of its own
    // type.
    return decimalOf(n < 0 ? 0 - static_cast<std::uint64_t>(n) : static_cast<std::uint64_t>(n), n < 0);
}
Decimal decimalOf(std::uint64_t n) {
    return decimalOf(n, false);
}

// The digits that a number type is sure of, and the whole part in full.
Decimal decimalOf(double value, int sure_digits) {
    // The logarithm below needs a value other than zero. Negative zero ends here too and so gets
    // no minus.
    if (value == 0) return {};
    // Numbers with more whole digits than the type is sure of keep them all: the float 16777216 is
    // written with eight digits, not seven.
    const int whole_digits = std::fabs(value) < 1 ? 0 : static_cast<int>(std::log10(std::fabs(value))) + 1;
    char text[400];
    const auto end = std::to_chars(text, std::end(text), std::fabs(value), std::chars_format::scientific,
                                   std::max(sure_digits, whole_digits) - 1)
                         .ptr;
    const char* e = std::find(text, end, 'e');
    // For 12.5 the text starts with "1.25" and ends in "e+01": without the point the digits are
    // 125, and the exponent 1 plus one makes point 2.
    Decimal d{value < 0, false, std::string(static_cast<const char*>(text), e), 0};
    if (d.digits.size() > 1) d.digits.erase(1, 1);
    // std::from_chars accepts a minus but no plus, so a plus is skipped.
    std::from_chars(e + (e[1] == '+' ? 2 : 1), end, d.point);
    ++d.point;
    d.trim();
    return d;
}
Decimal decimalOf(float value) {
    // The value widens to double here, where 0.1f shows stray digits further back; seven digits
    // cut them off again.
    return decimalOf(value, 7);
}
Decimal decimalOf(double value) {
    return decimalOf(value, 15);
}

struct Layout {
    int least_whole = 1;
    // Decimals between the two bounds are written only as far as the value has them.
    int least_decimals = 0, most_decimals = 0;
    bool thousands = false;
};

std::string write(Decimal number, const Layout& layout, const NumberSigns& signs) {
    // Rounding has to come first: it can add a whole digit and can take the minus away.
    number.round(layout.most_decimals);
    std::string text = number.negative ? "-" : "";
    const int whole = std::max(number.point, layout.least_whole);
    // left counts the whole digits still to write, this one included. Padding 7 to three places
    // asks for places -2, -1 and 0, which gives 007.
    for (int left = whole; left > 0; --left) {
        text += number.digit(number.point - left);
        // After the digit with left 4 three more follow, so 1234 gets its separator behind the 1.
        if (layout.thousands && left > 1 && left % 3 == 1) text += signs.thousands;
    }
    // Negative when trailing zeros of the whole part were trimmed, as for 1000.0 with digits "1"
    // and point 4; the lower bound then decides.
    const int there = static_cast<int>(number.digits.size()) - number.point;
    const int decimals = std::max(layout.least_decimals, std::min(there, layout.most_decimals));
    if (decimals > 0) text += signs.decimals;
    for (int i = 0; i < decimals; ++i) text += number.digit(number.point + i);
    return text;
}

std::string shortest(const Decimal& number, const NumberSigns& signs) {
    constexpr int longest = 15;
    // Integers are always written out. Other numbers are as long as they have at most 15 whole
    // digits and aren't too small: 0.00001 stays so, 0.000001 becomes 1E-06. The 400 decimals are
    // more than a number here can have, so nothing is rounded.
    if (number.whole || (number.point <= longest && number.point > -5)) return write(number, {1, 0, 400, false}, signs);
    Decimal first = number;
    first.point = 1;
    const int power = number.point - 1;
    const std::string size = std::to_string(std::abs(power));
    return write(first, {1, 0, 400, false}, signs) + (power < 0 ? "E-" : "E+") + (size.size() < 2 ? "0" : "") + size;
}

// "#,##0.0#%" and the like; other characters stand before or behind the number as they are.
std::string byPattern(Decimal number, std::string_view pattern, const NumberSigns& signs) {
    constexpr std::string_view placeholders = "#0,.";
    const std::size_t from = pattern.find_first_of(placeholders);
    if (from == std::string_view::npos) throw FormatError();
    // Only the first unbroken run of placeholders is the number's place. In "#,##0.0#%" it is
    // "#,##0.0#", and the % stays behind it.
    const std::size_t to = std::min(pattern.find_first_not_of(placeholders, from), pattern.size());
    const std::string_view body = pattern.substr(from, to - from);
    const std::string_view whole = body.substr(0, body.find('.'));
    const std::string_view decimals = whole.size() < body.size() ? body.substr(whole.size() + 1) : "";
    // A second point or a comma among the decimals is an error.
    if (decimals.find_first_not_of("#0") != std::string_view::npos) throw FormatError();

    Layout layout;
    const std::size_t first_zero = whole.find('0');
    // Places from the first 0 on are always written, commas not counted: "#,##0" gives 1 and
    // "0,000" gives 4. Without a 0 the whole part may be empty, so 0.5 by "#.#" is ".5".
    layout.least_whole =
        first_zero == std::string_view::npos
            ? 0
            : static_cast<int>(whole.size() - first_zero - std::count(whole.begin() + first_zero, whole.end(), ','));
    layout.thousands = whole.find(',') != std::string_view::npos;
    layout.most_decimals = static_cast<int>(decimals.size());
    // The last 0 decides; without one, npos + 1 wraps to 0.
    layout.least_decimals = static_cast<int>(decimals.rfind('0') + 1);
    // Moving the point multiplies by 100 exactly. Zero must keep point 0, or write would put out
    // two whole digits for it.
    if (pattern.find('%') != std::string_view::npos && !number.digits.empty()) number.point += 2;
    return std::string(pattern.substr(0, from)) + write(number, layout, signs) + std::string(pattern.substr(to));
}

std::string textOf(Decimal number, std::string_view format) {
    // "!" alone leaves an empty format and so means the same as none.
    const bool for_programs = format.empty() || format[0] == '!';
    const NumberSigns& signs = for_programs ? programs_signs : *readers_signs.load();
    if (!format.empty() && for_programs) format.remove_prefix(1);
    if (format.empty() || format == "R") return shortest(number, signs);
    // Clears the bit that tells small letters from capitals, so "f1" works like "F1". A format
    // that starts with anything but a letter is a pattern.
    const char letter = format[0] & ~0x20;
    if (letter < 'A' || letter > 'Z') return byPattern(std::move(number), format, signs);
    int count = -1;
    if (format.size() > 1) {
        const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), count);
        // Everything behind the letter must be a number from 0 to 99.
        if (error != std::errc() || end != format.data() + format.size() || count < 0 || count > 99)
            throw FormatError();
    }
    const int decimals = count < 0 ? 2 : count;
    // For a number that didn't come from an integer, D falls through to the error at the end.
    if (letter == 'D' && number.whole) return write(std::move(number), {std::max(count, 1), 0, 0, false}, signs);
    if (letter == 'F') return write(std::move(number), {1, decimals, decimals, false}, signs);
    if (letter == 'N') return write(std::move(number), {1, decimals, decimals, true}, signs);
    throw FormatError("unknown number format " + std::string(format));
}

std::string textOf(std::string_view text, std::string_view) {
    return std::string(text);
}

// The arguments in their places; where the pattern has no format for one, it gets the usual one.
std::string expanded(std::string_view pattern, std::initializer_list<FormatArgument> arguments,
                     std::string_view usual_format) {
    std::string text;
    for (std::size_t at = 0; at < pattern.size(); ++at) {
        const char c = pattern[at];
        if (c != '{' && c != '}') {
            text += c;
            continue;
        }
        // Doubled brackets are checked first, so "{{0}}" becomes "{0}" and takes no argument.
        if (at + 1 < pattern.size() && pattern[at + 1] == c) {
            text += c;
            ++at;
            continue;
        }
        const std::size_t end = pattern.find('}', at);
        if (c == '}' || end == std::string_view::npos) throw FormatError("wrong brackets in a format");
        const std::string_view item = pattern.substr(at + 1, end - at - 1);
        const std::string_view number = item.substr(0, item.find(':'));
        std::size_t index = 0;
        const auto [rest, error] = std::from_chars(number.data(), number.data() + number.size(), index);
        if (error != std::errc() || rest != number.data() + number.size()) throw FormatError("wrong place in a format");
        if (index >= arguments.size()) throw FormatError("a format asks for an argument that isn't there");
        // "{0:}" has a format, though an empty one, and so doesn't get the usual one.
        text += arguments.begin()[index].ToString(number.size() < item.size() ? item.substr(number.size() + 1)
                                                                              : usual_format);
        // Goes on behind the closing bracket. The inserted text isn't searched, so brackets in an
        // argument stay as they are.
        at = end;
    }
    return text;
}

}  // namespace

void setReadersSigns(const NumberSigns& signs) {
    readers_signs = &signs;
}

std::string FormatArgument::ToString(std::string_view format) const {
    return std::visit(
        [&](auto v) {
            if constexpr (std::is_floating_point_v<decltype(v)>) {
                // These have no digits for a Decimal, so they must be caught before decimalOf; the
                // format has no effect on them.
                if (std::isnan(v)) return std::string("NaN");
                if (std::isinf(v)) return std::string(v < 0 ? "-Infinity" : "Infinity");
            }
            if constexpr (std::is_same_v<decltype(v), std::string_view>)
                return textOf(v, format);
            else
                return textOf(decimalOf(v), format);
        },
        _v);
}

std::string formatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    return expanded(pattern, arguments, {});
}

std::string formatForReaders(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    return expanded(pattern, arguments, "R");
}

std::string IntFloat::ToString(std::string_view format) const {
    // Goes through FormatArgument, which turns it into a float, so it is written with a float's
    // seven sure digits.
    return numberText(*this, format);
}

}  // namespace tarnhold
