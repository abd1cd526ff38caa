#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "core/FloatVector.h"

namespace tarnhold {

// Writes MessagePack, one value or one header at a time, behind the text that it is given. Numbers take
// the smallest form of their own signedness, texts the older raw family: peers and stored files rely on
// these exact bytes.
class MsgPackWriter {
public:
    explicit MsgPackWriter(std::string& stream) : _strm(stream) {}

    void WriteNil() { put(0xc0); }
    void Write(bool value) { put(value ? 0xc3 : 0xc2); }
    template <std::integral T>
    void Write(T value) {
        if constexpr (std::is_signed_v<T>)
            writeSigned(value);
        else
            writeUnsigned(value);
    }
    void Write(float value);
    void Write(double value);
    void Write(std::string_view text);
    void Write(const std::string& text) { Write(std::string_view(text)); }
    void Write(const char* text) { Write(std::string_view(text)); }
    void Write(std::span<const std::uint8_t> bytes);
    void Write(Float2 v);
    void Write(Float3 v);

    // The headers; the payload or the elements follow.
    void WriteRawHeader(std::size_t bytes);
    void WriteBinaryHeader(std::size_t bytes);
    void WriteArrayHeader(std::size_t count);
    void WriteMapHeader(std::size_t pairs);

private:
    void put(int byte) { _strm.push_back(static_cast<char>(byte)); }
    template <class T>
    void put(int prefix, T value);  // the prefix, then the value's bytes, the most significant first
    void writeSigned(std::int64_t value);
    void writeUnsigned(std::uint64_t value);
    void WriteLengthHeader(std::size_t length, unsigned fix_limit, int fix_prefix, int prefix16, int prefix32);

    std::string& _strm;
};

}  // namespace tarnhold
