#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "core/codec/MsgPackEncoder.h"
#include "core/math/FloatVector.h"

namespace tarnhold {

// Writes MessagePack, one value or one header at a time, behind the text that it is given. Numbers take
// the smallest form of their own signedness, texts the older raw family: peers and stored files rely on
// these exact bytes.
class MsgPackWriter {
public:
    explicit MsgPackWriter(std::string& stream) : _strm(stream) {}

    void WriteNil() {
        put([](char* to) { return MsgPackEncoder::prefix(to, 0xc0); });
    }
    template <class T>
        requires std::is_arithmetic_v<T>
    void Write(T value) {
        put([=](char* to) { return MsgPackEncoder::encode(to, value); });
    }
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

    // Stands while many values are written, and makes each cheaper: until it ends, the stream holds more
    // than was written.
    class Burst {
    public:
        explicit Burst(MsgPackWriter& writer) : _writer(writer), _outer(!writer._next) {
            if (_outer) writer._next = writer._limit = writer._strm.data() + writer._strm.size();
        }
        ~Burst() {
            if (!_outer) return;
            _writer._strm.resize(_writer._next - _writer._strm.data());
            _writer._next = _writer._limit = nullptr;
        }
        Burst(const Burst&) = delete;
        Burst& operator=(const Burst&) = delete;

    private:
        MsgPackWriter& _writer;
        bool _outer;
    };

    // Inside a burst: where MsgPackEncoder may write so many bytes, and where it ended.
    char* begin(std::size_t bytes) {
        if (static_cast<std::size_t>(_limit - _next) < bytes) grow(bytes);
        return _next;
    }
    void end(char* next) { _next = next; }

private:
    template <class Encode>
    void put(Encode encode) {
        if (_next) return end(encode(begin(MsgPackEncoder::longest)));
        char bytes[MsgPackEncoder::longest];
        _strm.append(bytes, encode(bytes) - bytes);
    }
    void append(std::string_view payload);
    void grow(std::size_t bytes);
    void WriteLengthHeader(std::size_t length, unsigned fix_limit, int fix_prefix, int prefix16, int prefix32);

    std::string& _strm;
    char* _next = nullptr;   // in a burst: where the next byte goes
    char* _limit = nullptr;  // and the end of the room for it
};

}  // namespace tarnhold
