/*
 * Pins down how numbers become text and how arguments are set into a pattern. Numbers follow
 * .NET-style format strings, with point and comma as fixed signs unless signs for readers have
 * been set; malformed formats and patterns throw FormatError.
 */
#include "core/text/Format.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/base/Error.h"
#include "core/text/NumberSigns.h"

namespace tarnhold {
namespace {

TEST(Format, WritesNumbersInTheInvariantCulture) {
    struct Case {
        FormatArgument number;
        std::string_view format, expected;
    };
    // Halves round away from zero: 2.5 gives 3, and 0.125 as a percentage gives 13%. 2.675f lies
    // slightly below 2.675 in binary yet gives 2.68, so a float is rounded by its short decimal
    // form. A negative number that rounds to zero loses its minus sign, and text ignores the
    // format.
    const Case cases[] = {
        {7, "D2", "07"},
        {-7, "D3", "-007"},
        {0, "D", "0"},
        {1234567, "N0", "1,234,567"},
        {-999, "N0", "-999"},
        {999.5, "N0", "1,000"},
        {0.4f, "N0", "0"},
        {-0.4, "N0", "0"},
        {2.675f, "F2", "2.68"},
        {2.5, "F0", "3"},
        {0.0, "F1", "0.0"},
        {9.96, "F1", "10.0"},
        {0, "#", ""},
        {1234, "#", "1234"},
        {0.54f, "#.#", ".5"},
        {0.54f, "0.#", "0.5"},
        {2.0f, "0.#", "2"},
        {0.125, "#%", "13%"},
        {0.1234, "0.##%", "12.34%"},
        {1234.5, "#,##0.00", "1,234.50"},
        {INT64_MIN, "", "-9223372036854775808"},
        {UINT64_MAX, "", "18446744073709551615"},
        {0.1f, "", "0.1"},
        {1.2345f, "", "1.2345"},
        {16777216.0f, "", "16777216"},
        {1.0 / 3, "", "0.333333333333333"},
        {1e20, "", "1E+20"},
        {-2.5e-7, "", "-2.5E-07"},
        {NAN, "F2", "NaN"},
        {true, "", "True"},
        {"text", "D2", "text"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.number.ToString(c.format), c.expected) << c.format;
    for (std::string_view wrong : {"Q2", "D2x", "%", "F-1", "0.0,"})
        EXPECT_THROW(numberText(1, wrong), FormatError) << wrong;
    // D is for whole numbers, so a fraction is refused instead of being rounded.
    EXPECT_THROW(numberText(1.5, "D2"), FormatError);
}

TEST(Format, PutsArgumentsInTheirPlaces) {
    EXPECT_EQ(formatText("{1} of {0:D2} {{x}}", 3, std::string("two")), "two of 03 {x}");
    // The percent sign stands outside the braces and is plain text, so 0.25 is rounded to 0.3 and
    // not multiplied by 100.
    EXPECT_EQ(formatText("{0:F1}%", IntFloat(0.25)), "0.3%");
    // Two arguments are given, which makes {2} the first index out of range.
    for (std::string_view wrong : {"{2}", "{", "}", "{x}", "{0", "{0:Q}", "{}"})
        EXPECT_THROW(formatText(wrong, 1, 2), FormatError) << wrong;
}

TEST(Format, PlayersSeeTheSignsOfTheirLanguage) {
    static constexpr NumberSigns russian{",", "\u00a0"}, programs;
    setReadersSigns(russian);
    // 0.045 times 100 is 4.5, written with the reader's comma.
    EXPECT_EQ(formatText("{0:N0} {1:0.#%} {1:R}", 53203, 0.045), "53\u00a0203 4,5% 0,045");
    // The number 1.5 gets a comma, but the text "1.5" passes through unchanged.
    EXPECT_EQ(formatForReaders("{0} {1} {2}", {1.5f, 1234, "1.5"}), "1,5 1234 1.5");
    // In formatText a place without a format keeps the point, and a leading ! does the same for
    // one with a format.
    EXPECT_EQ(formatText("{0} {0:!F2}", 1.5), "1.5 1.50") << "for programs";
    // The signs are global, so leaving the Russian ones set would change the results of later
    // tests.
    setReadersSigns(programs);
}

}  // namespace
}  // namespace tarnhold
