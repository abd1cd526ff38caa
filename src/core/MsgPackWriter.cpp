/*
 * Turns values into MessagePack bytes at the end of a string that the caller owns. Integers and
 * lengths first choose their form, then put appends the prefix and the number; payloads follow by
 * plain append. Nothing counts elements, so after an array or map header the caller must write
 * exactly what it announced, for a map a key and a value per pair.
 */
#include "core/MsgPackWriter.h"

#include <bit>

#include "core/Error.h"

namespace tarnhold {

template <class T>
void MsgPackWriter::put(int prefix, T value) {
    char bytes[1 + sizeof(T)] = {static_cast<char>(prefix)};
    // Shifting gives the same order on every host: 0x1234 in two bytes goes out as 0x12, then
    // 0x34.
    for (std::size_t i = 0; i < sizeof(T); ++i) bytes[1 + i] = static_cast<char>(value >> (8 * (sizeof(T) - 1 - i)));
    _strm.append(bytes, sizeof bytes);
}

void MsgPackWriter::writeSigned(std::int64_t value) {
    // From -32 to 127 the byte is the value itself, so -32 is 0xe0. Beyond that, the first cast
    // that keeps the value decides: -33 becomes 0xd0 0xdf, while 200 doesn't fit eight signed bits
    // and takes 0xd1 0x00 0xc8.
    if (value >= -32 && value <= INT8_MAX)
        put(static_cast<int>(value));
    else if (value == static_cast<std::int8_t>(value))
        put(0xd0, static_cast<std::uint8_t>(value));
    else if (value == static_cast<std::int16_t>(value))
        put(0xd1, static_cast<std::uint16_t>(value));
    else if (value == static_cast<std::int32_t>(value))
        put(0xd2, static_cast<std::uint32_t>(value));
    else
        put(0xd3, static_cast<std::uint64_t>(value));
}

void MsgPackWriter::writeUnsigned(std::uint64_t value) {
    if (value <= INT8_MAX)
        put(static_cast<int>(value));
    else if (value <= UINT8_MAX)
        put(0xcc, static_cast<std::uint8_t>(value));
    else if (value <= UINT16_MAX)
        put(0xcd, static_cast<std::uint16_t>(value));
    else if (value <= UINT32_MAX)
        put(0xce, static_cast<std::uint32_t>(value));
    else
        put(0xcf, value);
}

void MsgPackWriter::Write(float value) {
    put(0xca, std::bit_cast<std::uint32_t>(value));
}
void MsgPackWriter::Write(double value) {
    put(0xcb, std::bit_cast<std::uint64_t>(value));
}

void MsgPackWriter::Write(std::string_view text) {
    WriteRawHeader(text.size());
    _strm.append(text);
}
void MsgPackWriter::Write(std::span<const std::uint8_t> bytes) {
    WriteBinaryHeader(bytes.size());
    _strm.append(reinterpret_cast<const char*>(bytes.data()), bytes.size());
}

void MsgPackWriter::Write(Float2 v) {
    WriteArrayHeader(2);
    Write(v.x), Write(v.y);
}
void MsgPackWriter::Write(Float3 v) {
    WriteArrayHeader(3);
    Write(v.x), Write(v.y), Write(v.z);
}

void MsgPackWriter::WriteRawHeader(std::size_t bytes) {
    WriteLengthHeader(bytes, 32, 0xa0, 0xda, 0xdb);
}
void MsgPackWriter::WriteArrayHeader(std::size_t count) {
    WriteLengthHeader(count, 16, 0x90, 0xdc, 0xdd);
}
void MsgPackWriter::WriteMapHeader(std::size_t pairs) {
    WriteLengthHeader(pairs, 16, 0x80, 0xde, 0xdf);
}
void MsgPackWriter::WriteBinaryHeader(std::size_t bytes) {
    if (bytes <= UINT8_MAX)
        put(0xc4, static_cast<std::uint8_t>(bytes));
    else
        WriteLengthHeader(bytes, 0, 0, 0xc5, 0xc6);
}

void MsgPackWriter::WriteLengthHeader(std::size_t length, unsigned fix_limit, int fix_prefix, int prefix16,
                                      int prefix32) {
    // Checked before anything is appended, so a refused length leaves the stream as it was.
    if (length > INT32_MAX) throw ArgumentError("too long to be packed");
    // A short length is part of the prefix: a text of 31 bytes starts with 0xbf, one of 32 with
    // 0xda 0x00 0x20.
    if (length < fix_limit)
        put(fix_prefix + static_cast<int>(length));
    else if (length <= UINT16_MAX)
        put(prefix16, static_cast<std::uint16_t>(length));
    else
        put(prefix32, static_cast<std::uint32_t>(length));
}

}  // namespace tarnhold
