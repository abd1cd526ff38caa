#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace tarnhold {

// One JSON value in a text, as far as a table needs it: what it is, and where it stands.
struct JsonCell {
    enum class Kind : std::uint8_t { missing, null, boolean, number, text, array, object };

    Kind kind = Kind::missing;
    bool escaped = false;   // a text with escapes
    bool is_short = false;  // a whole number of up to nine digits, which is short_number
    std::int32_t short_number = 0;
    std::string_view json;  // without the quotes of a text

    // What a member takes from the cell, whatever kind the cell has.
    std::string text() const;
    double number() const;             // 0 for what is none
    std::int64_t wholeNumber() const;  // 0 for anything but digits
    std::int32_t truncated() const;    // number() toward zero
    bool truth() const;
};

// Steps through a JSON text. Anything that is no JSON is a FormatError.
class JsonScanner {
public:
    explicit JsonScanner(std::string_view text) : _text(text) {}

    // The next value as a whole, with all that lies in it.
    JsonCell value();
    // Steps into the next value when it is an array (an object); then nextElement (nextMember) until false.
    bool enterArray() { return enter('['); }
    bool enterObject() { return enter('{'); }
    bool nextElement() { return next(']'); }
    bool nextMember(std::string& name);
    void expectEnd();

private:
    char peek();
    bool enter(char open);
    bool next(char close);
    void expect(char c);
    void skipText(bool& escaped);
    void skipNumber(JsonCell& cell);
    std::uint32_t skipDigits();
    void skipWord(std::string_view word);
    void skipNested();
    [[noreturn]] void fail() const;

    std::string_view _text;
    std::size_t _at = 0;
    int _depth = 0;
    bool _first = false;  // no element of the entered array or object was read yet
};

}  // namespace tarnhold
