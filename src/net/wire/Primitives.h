#pragma once

#include <cstdint>
#include <string>

#include "core/base/OrderedMap.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"

// Plain values that follow each other without a header around them, as the battle link and the match log
// write them. The end of the data in front of a value is an error.

namespace tarnhold {

inline void readNext(MsgPackReader& reader, std::int32_t& value) {
    if (!reader.ReadInt32(value)) throw FormatError("data ends too early");
}
inline void readNext(MsgPackReader& reader, std::int64_t& value) {
    if (!reader.ReadInt64(value)) throw FormatError("data ends too early");
}
inline void readNext(MsgPackReader& reader, float& value) {
    if (!reader.ReadFloat(value)) throw FormatError("data ends too early");
}
inline void readNext(MsgPackReader& reader, bool& value) {
    if (!reader.ReadBool(value)) throw FormatError("data ends too early");
}
inline void readNext(MsgPackReader& reader, std::string& value) {
    reader.ReadString(value);
}

template <class T>
T readNext(MsgPackReader& reader) {
    T value{};
    readNext(reader, value);
    return value;
}

template <class... Values>
void readAll(MsgPackReader& reader, Values&... values) {
    (readNext(reader, values), ...);
}
template <class... Values>
void writeAll(MsgPackWriter& writer, const Values&... values) {
    (writer.Write(values), ...);
}

// A count that is a plain number. Nobody reserves memory by it: the data may end long before.
inline std::int32_t readCount(MsgPackReader& reader) {
    const auto count = readNext<std::int32_t>(reader);
    if (count < 0) throw FormatError("negative count");
    return count;
}

// The number of entries, then each key and value.
template <class K, class V>
void PackPrimitiveDictionary(MsgPackWriter& writer, const OrderedMap<K, V>& map) {
    writer.Write(static_cast<std::int32_t>(map.size()));
    for (const auto& [key, value] : map) writeAll(writer, key, value);
}
template <class K, class V>
OrderedMap<K, V> UnpackPrimitveDictionary(MsgPackReader& reader) {
    OrderedMap<K, V> map;
    for (std::int32_t left = readCount(reader); left > 0; --left) {
        const K key = readNext<K>(reader);
        map.add(key, readNext<V>(reader));
    }
    return map;
}

}  // namespace tarnhold
