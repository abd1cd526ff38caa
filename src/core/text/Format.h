#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "core/math/IntFloat.h"

// Numbers as text, halves rounded away from zero. By a format they have the signs of the player's language, without one
// a point before the decimals: see NumberSigns.h.

namespace tarnhold {

// What a format takes: any number, an IntFloat, a bool or a text, which must live as long as the call.
class FormatArgument {
public:
    template <std::signed_integral T>
    FormatArgument(T number) : _v(std::int64_t{number}) {}
    template <std::unsigned_integral T>
    FormatArgument(T number) : _v(std::uint64_t{number}) {}
    template <class T>
        requires(std::is_enum_v<T> && std::is_convertible_v<T, std::int64_t>)
    FormatArgument(T id) : _v(std::int64_t{id}) {}
    FormatArgument(bool b) : _v(std::string_view(b ? "True" : "False")) {}
    FormatArgument(float number) : _v(number) {}
    FormatArgument(double number) : _v(number) {}
    FormatArgument(IntFloat number) : _v(number.toFloat()) {}
    FormatArgument(const char* text) : _v(std::string_view(text)) {}
    FormatArgument(const std::string& text) : _v(std::string_view(text)) {}
    FormatArgument(std::string_view text) : _v(text) {}

    // By one of these formats, else a FormatError; a text stays as it is.
    //   none          as short as the value allows
    //   D2            a whole number with at least two digits
    //   F1, N0        so many decimals, N with separators between thousands (2 without a number)
    //   #.#, 0.##%    a digit where the value has one (#) or always (0); % shows the value times 100
    std::string ToString(std::string_view format = {}) const;

private:
    std::variant<std::int64_t, std::uint64_t, float, double, std::string_view> _v;
};

inline std::string numberText(FormatArgument number, std::string_view format = {}) {
    return number.ToString(format);
}

// Puts the arguments where the pattern says {0}, {1:D2} ...; {{ and }} stand for brackets. A FormatError when
// the pattern is wrong or asks for an argument that isn't there.
std::string formatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

template <class... Args>
std::string formatText(std::string_view pattern, const Args&... arguments) {
    return formatList(pattern, {FormatArgument(arguments)...});
}

}  // namespace tarnhold
