/*
 * Decodes MessagePack from a view of bytes with a cursor that moves forward only. Read takes a
 * prefix, notes its type and stores the number or length that belongs to it; the typed readers
 * call Read and then check that type. The payload of a text or binary stays unread until
 * ReadPayload or SkipRest, which rely on the type or length of the last Read, so they must come
 * before the next one. A copy of the reader has its own cursor and can look ahead.
 */
#include "core/codec/MsgPackReader.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "core/codec/BigEndian.h"
#include "core/text/Text.h"

namespace tarnhold {

using enum TypePrefixes;

std::string nameOf(TypePrefixes type) {
    static constexpr std::pair<TypePrefixes, const char*> names[] = {
        {PositiveFixNum, "PositiveFixNum"},
        {FixMap, "FixMap"},
        {FixArray, "FixArray"},
        {FixRaw, "FixRaw"},
        {Nil, "Nil"},
        {False, "False"},
        {True, "True"},
        {BIN8, "BIN8"},
        {BIN16, "BIN16"},
        {BIN32, "BIN32"},
        {Float, "Float"},
        {Double, "Double"},
        {UInt8, "UInt8"},
        {UInt16, "UInt16"},
        {UInt32, "UInt32"},
        {UInt64, "UInt64"},
        {Int8, "Int8"},
        {Int16, "Int16"},
        {Int32, "Int32"},
        {Int64, "Int64"},
        {Raw8, "Raw8"},
        {Raw16, "Raw16"},
        {Raw32, "Raw32"},
        {Array16, "Array16"},
        {Array32, "Array32"},
        {Map16, "Map16"},
        {Map32, "Map32"},
        {NegativeFixNum, "NegativeFixNum"},
    };
    // Read stores the base prefix for the short forms, so a map header of 0x83 is found here as
    // FixMap.
    for (const auto& [known, name] : names)
        if (known == type) return name;
    return std::to_string(static_cast<int>(type));
}

template <class T>
T MsgPackReader::number() {
    T value;
    // take checks that enough bytes are left before anything is copied. The bytes 01 2c give 300
    // as 16 bits.
    std::memcpy(&value, take(sizeof(T)).data(), sizeof(T));
    return bigEndian(value);
}

std::string_view MsgPackReader::take(std::size_t bytes) {
    // Compared with what is left, not added to the cursor, so a huge length can't overflow the
    // sum. On an error the cursor stays where it is.
    if (bytes > left()) throw FormatError();
    const std::string_view taken = _strm.substr(_at, bytes);
    _at += bytes;
    return taken;
}

bool MsgPackReader::Read() {
    if (_at == _strm.size()) return false;
    const unsigned first = static_cast<unsigned char>(_strm[_at++]);
    auto header = [&](TypePrefixes type, std::uint32_t length) {
        _type = type;
        _length = length;
    };
    if (first < 0x80) {
        _type = PositiveFixNum;
        // A small positive number counts as signed and as unsigned, so both fields must hold it.
        _signed = static_cast<std::int32_t>(first);
        _unsigned = first;
        return true;
    }
    if (first >= 0xe0) {
        _type = NegativeFixNum;
        // The byte is a negative number in two's complement: 0xff gives -1, 0xe0 gives -32.
        _signed = static_cast<std::int32_t>(first) - 256;
        return true;
    }
    // Here the count lies in the prefix itself: 0x83 is a map of 3 pairs, 0xa5 a text of 5 bytes.
    if (first < 0xc0) {
        if (first < 0x90)
            header(FixMap, first & 0x0f);
        else if (first < 0xa0)
            header(FixArray, first & 0x0f);
        else
            header(FixRaw, first & 0x1f);
        return true;
    }
    const TypePrefixes type = static_cast<TypePrefixes>(first);
    switch (type) {
        case Nil:
            break;
        case False:
        case True:
            _boolean = type == True;
            break;
        case BIN8:
        case Raw8:
            _length = number<std::uint8_t>();
            break;
        case BIN16:
        case Raw16:
        case Array16:
        case Map16:
            _length = number<std::uint16_t>();
            break;
        case BIN32:
        case Raw32:
        case Array32:
        case Map32:
            _length = number<std::uint32_t>();
            break;
        case Float:
            _float = std::bit_cast<float>(number<std::uint32_t>());
            break;
        case Double:
            _double = std::bit_cast<double>(number<std::uint64_t>());
            break;
        case UInt8:
            _unsigned = number<std::uint8_t>();
            break;
        case UInt16:
            _unsigned = number<std::uint16_t>();
            break;
        case UInt32:
            _unsigned = number<std::uint32_t>();
            break;
        case UInt64:
            // The 64-bit forms have fields of their own. _unsigned and _signed keep older values
            // then, so callers must test for 64 bits first.
            _unsigned64 = number<std::uint64_t>();
            break;
        case Int8:
            // The cast to the narrow signed type brings the sign back: 0x9c is 156 unsigned and
            // -100 here.
            _signed = static_cast<std::int8_t>(number<std::uint8_t>());
            break;
        case Int16:
            _signed = static_cast<std::int16_t>(number<std::uint16_t>());
            break;
        case Int32:
            _signed = static_cast<std::int32_t>(number<std::uint32_t>());
            break;
        case Int64:
            _signed64 = static_cast<std::int64_t>(number<std::uint64_t>());
            break;
        default:
            throw FormatError(nameOf(type));
    }
    // Set only after the bytes behind the prefix were read, so data that ends too early leaves the
    // former type in place.
    _type = type;
    return true;
}

bool MsgPackReader::IsSigned() const {
    // The range checks here and below rely on the numeric order of the prefixes in TypePrefixes.
    // Int64 is included, although its value isn't in _signed.
    return _type == PositiveFixNum || _type == NegativeFixNum || (_type >= Int8 && _type <= Int64);
}
bool MsgPackReader::IsUnsigned() const {
    return _type == PositiveFixNum || (_type >= UInt8 && _type <= UInt64);
}
bool MsgPackReader::IsRaw() const {
    return _type == FixRaw || (_type >= Raw8 && _type <= Raw32);
}
bool MsgPackReader::IsArray() const {
    return _type == FixArray || _type == Array16 || _type == Array32;
}
bool MsgPackReader::IsMap() const {
    return _type == FixMap || _type == Map16 || _type == Map32;
}
bool MsgPackReader::IsBinary() const {
    return _type >= BIN8 && _type <= BIN32;
}

bool MsgPackReader::ReadInt32(std::int32_t& value) {
    value = 0;
    if (!Read()) return false;
    if (_type == Nil) return true;
    // Wide forms are refused even when their value would fit. Nil has already passed as 0.
    if (IsSigned64() || IsUnsigned64() || !(IsSigned() || IsUnsigned())) throw FormatError();
    value = IsUnsigned() ? static_cast<std::int32_t>(_unsigned) : _signed;
    return true;
}

bool MsgPackReader::ReadInt64(std::int64_t& value) {
    value = 0;
    if (!Read()) return false;
    // The 64-bit tests come first, because IsSigned and IsUnsigned are true for those forms too
    // and would lead to the wrong field.
    if (IsSigned64())
        value = _signed64;
    else if (IsUnsigned64())
        value = static_cast<std::int64_t>(_unsigned64);
    else if (IsSigned())
        value = _signed;
    else if (IsUnsigned())
        value = _unsigned;
    return true;
}

bool MsgPackReader::ReadFloat(float& value) {
    value = 0;
    if (!Read()) return false;
    // Neither a Double nor a whole number is converted, and nil is refused too, unlike in
    // ReadInt32.
    if (_type != Float) throw FormatError();
    value = _float;
    return true;
}

bool MsgPackReader::ReadBool(bool& value) {
    value = false;
    if (!Read()) return false;
    if (!IsBoolean()) throw FormatError();
    value = _boolean;
    return true;
}

bool MsgPackReader::ReadString(std::string& text) {
    if (!Read() || !(IsRaw() || _type == Nil)) throw FormatError();
    // Nil must be handled before the payload: it sets no length, so _length may still belong to an
    // earlier value.
    if (_type == Nil) {
        text.clear();
    } else if (const std::string_view payload = ReadPayload(); isUtf8(payload)) {
        text = payload;
    } else {
        text = cleanUtf8(payload);
    }
    return true;
}

std::string_view MsgPackReader::ReadBinary() {
    return take(CheckBinaryHeader());
}

std::uint32_t MsgPackReader::CheckArrayHeader() {
    if (!Read() || !(IsArray() || _type == Nil)) throw FormatError("is not array header");
    // Nil counts as an empty array, and the old length is cleared with it. Callers that must tell
    // the two apart ask Type() afterwards.
    return _type == Nil ? _length = 0 : _length;
}
std::uint32_t MsgPackReader::CheckMapHeader() {
    if (!Read() || !(IsMap() || _type == Nil)) throw FormatError("is not map header");
    return _type == Nil ? _length = 0 : _length;
}
std::uint32_t MsgPackReader::CheckBinaryHeader() {
    if (!Read()) throw FormatError();
    if (!(IsBinary() || _type == Nil)) throw FormatError("is not binary header : " + nameOf(_type));
    return _type == Nil ? 0 : _length;
}

std::string MsgPackReader::ReadRawString() {
    return cleanUtf8(ReadPayload());
}
std::string_view MsgPackReader::ReadPayload() {
    return take(_length);
}

void MsgPackReader::SkipRest() {
    // Each open value takes at least a byte, so a wrong count ends with the data.
    for (std::uint64_t open = 1;;) {
        if (IsRaw() || IsBinary())
            take(_length);
        else if (IsArray())
            open += _length;
        else if (IsMap())
            open += 2 * std::uint64_t{_length};
        if (--open == 0) return;
        if (!Read()) throw FormatError();
    }
}

std::size_t MsgPackReader::ReadValueRaw(std::span<std::uint8_t> to) {
    // Takes raw bytes without a header. Near the end it copies fewer than asked for, so the caller
    // must use the returned count.
    const std::string_view bytes = take(std::min(to.size(), left()));
    std::memcpy(to.data(), bytes.data(), bytes.size());
    return bytes.size();
}

}  // namespace tarnhold
