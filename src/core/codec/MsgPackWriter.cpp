/*
 * Puts MessagePack headers and payload bytes at the end of a string. Lengths pass through
 * WriteLengthHeader, which picks the header form by size, and payloads follow through append.
 * Outside a burst the string is lengthened by each write. Inside one, bytes go through _next into
 * room that grow has made, and the string gets its true length back when the burst ends.
 */
#include "core/codec/MsgPackWriter.h"

#include <cstring>

#include "core/base/Error.h"

namespace tarnhold {

void MsgPackWriter::grow(std::size_t bytes) {
    // The offset is taken first, because resize may move the bytes and leave _next dangling. With
    // 1000 bytes written and 500 wanted, the string becomes 2756 long.
    const std::size_t written = _next - _strm.data();
    _strm.resize(2 * written + bytes + 256);
    _next = _strm.data() + written;
    _limit = _strm.data() + _strm.size();
}

void MsgPackWriter::append(std::string_view payload) {
    if (!_next) {
        _strm.append(payload);
        return;
    }
    if (static_cast<std::size_t>(_limit - _next) < payload.size()) grow(payload.size());
    std::memcpy(_next, payload.data(), payload.size());
    _next += payload.size();
}

void MsgPackWriter::Write(std::string_view text) {
    WriteRawHeader(text.size());
    append(text);
}
void MsgPackWriter::Write(std::span<const std::uint8_t> bytes) {
    WriteBinaryHeader(bytes.size());
    append({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

void MsgPackWriter::Write(Float2 v) {
    WriteArrayHeader(2);
    Write(v.x);
    Write(v.y);
}
void MsgPackWriter::Write(Float3 v) {
    WriteArrayHeader(3);
    Write(v.x);
    Write(v.y);
    Write(v.z);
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
    if (bytes > UINT8_MAX) return WriteLengthHeader(bytes, 0, 0, 0xc5, 0xc6);
    put([=](char* to) { return MsgPackEncoder::number(to, 0xc4, static_cast<std::uint8_t>(bytes)); });
}

void MsgPackWriter::WriteLengthHeader(std::size_t length, unsigned fix_limit, int fix_prefix, int prefix16,
                                      int prefix32) {
    // Thrown before put, so a refused length leaves no half header in the stream.
    if (length > INT32_MAX) throw ArgumentError("too long to be packed");
    put([=](char* to) {
        // A text of 5 bytes gets 0xa5; one of 40 gets 0xda and a 16-bit length.
        if (length < fix_limit) return MsgPackEncoder::prefix(to, fix_prefix + static_cast<int>(length));
        if (length <= UINT16_MAX) return MsgPackEncoder::number(to, prefix16, static_cast<std::uint16_t>(length));
        return MsgPackEncoder::number(to, prefix32, static_cast<std::uint32_t>(length));
    });
}

}  // namespace tarnhold
