#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "core/base/Error.h"
#include "core/math/FloatVector.h"

namespace tarnhold {

enum class TypePrefixes : std::uint8_t {
    PositiveFixNum = 0x00,
    FixMap = 0x80,
    FixArray = 0x90,
    FixRaw = 0xa0,
    Nil = 0xc0,
    False = 0xc2,
    True = 0xc3,
    BIN8 = 0xc4,
    BIN16 = 0xc5,
    BIN32 = 0xc6,
    Float = 0xca,
    Double = 0xcb,
    UInt8 = 0xcc,
    UInt16 = 0xcd,
    UInt32 = 0xce,
    UInt64 = 0xcf,
    Int8 = 0xd0,
    Int16 = 0xd1,
    Int32 = 0xd2,
    Int64 = 0xd3,
    Raw8 = 0xd9,
    Raw16 = 0xda,
    Raw32 = 0xdb,
    Array16 = 0xdc,
    Array32 = 0xdd,
    Map16 = 0xde,
    Map32 = 0xdf,
    NegativeFixNum = 0xe0,
};

// the name, or the number of a prefix that has none
std::string nameOf(TypePrefixes type);

// Reads MessagePack, one value or one header at a time. Data that doesn't follow the format, or ends too
// early, is a FormatError; counts and lengths are never trusted.
class MsgPackReader {
public:
    // The data must outlive the reader.
    explicit MsgPackReader(std::string_view stream) : _strm(stream) {}
    explicit MsgPackReader(std::span<const std::uint8_t> stream)
        : _strm(reinterpret_cast<const char*>(stream.data()), stream.size()) {}

    // The next value; of texts, binaries, arrays and maps only the header. False at the end of the data.
    bool Read();

    // What the last read found. It sets only what belongs to its form.
    TypePrefixes Type() const { return _type; }
    bool ValueBoolean() const { return _boolean; }
    std::uint32_t Length() const { return _length; }  // bytes, elements or pairs
    std::uint32_t ValueUnsigned() const { return _unsigned; }
    std::uint64_t ValueUnsigned64() const { return _unsigned64; }
    std::int32_t ValueSigned() const { return _signed; }
    std::int64_t ValueSigned64() const { return _signed64; }
    float ValueFloat() const { return _float; }
    double ValueDouble() const { return _double; }

    bool IsSigned() const;
    bool IsSigned64() const { return _type == TypePrefixes::Int64; }
    bool IsUnsigned() const;
    bool IsUnsigned64() const { return _type == TypePrefixes::UInt64; }
    bool IsBoolean() const { return _type == TypePrefixes::False || _type == TypePrefixes::True; }
    bool IsRaw() const;
    bool IsArray() const;
    bool IsMap() const;
    bool IsBinary() const;

    // The next value as this type. False, with an empty value, at the end of the data.
    bool ReadInt32(std::int32_t& value);
    bool ReadInt64(std::int64_t& value);
    bool ReadFloat(float& value);
    bool ReadBool(bool& value);
    // Nil reads as empty; the end of the data is an error from here on.
    bool ReadString(std::string& text);
    std::string_view ReadBinary();  // lies in the reader's data
    std::uint32_t CheckArrayHeader();
    std::uint32_t CheckMapHeader();
    std::uint32_t CheckBinaryHeader();

    // The payload of the text or binary whose header was just read.
    std::string ReadRawString();
    std::string_view ReadPayload();
    // Passes over the rest of the value that was just read, with all that lies in it.
    void SkipRest();

    std::size_t ReadValueRaw(std::span<std::uint8_t> to);
    std::string_view Stream() const { return _strm; }
    std::size_t Position() const { return _at; }
    std::size_t left() const { return _strm.size() - _at; }

    // Stands while a reader of nested values is inside one: too many levels are an error, not a crash.
    class Level {
    public:
        explicit Level(MsgPackReader& reader) : _reader(reader) {
            if (reader._levels == deepest) throw FormatError("nested too deeply");
            ++reader._levels;
        }
        ~Level() { --_reader._levels; }
        Level(const Level&) = delete;
        Level& operator=(const Level&) = delete;

    private:
        static constexpr int deepest = 100;
        MsgPackReader& _reader;
    };

private:
    template <class T>
    T number();
    std::string_view take(std::size_t bytes);

    std::string_view _strm;
    std::size_t _at = 0;
    int _levels = 0;

    TypePrefixes _type = TypePrefixes::Nil;
    bool _boolean = false;
    std::uint32_t _length = 0;
    std::uint32_t _unsigned = 0;
    std::int32_t _signed = 0;
    std::uint64_t _unsigned64 = 0;
    std::int64_t _signed64 = 0;
    float _float = 0;
    double _double = 0;
};

}  // namespace tarnhold
