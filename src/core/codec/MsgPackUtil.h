#pragma once

#include <type_traits>
#include <vector>

#include "core/base/Fields.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackReflectionCache.h"
#include "core/codec/MsgPackWriter.h"
#include "core/codec/Value.h"

// The object layer: whole records, arrays and dictionaries in MessagePack.
//
//   record       a map: class name key, class name; then name and value of each field
//   array        of records: a map with their class, the names of their fields once, and a row each;
//                of anything else: an array
//   dictionary   an array of four: key type, value type, keys, values
//
// Names travel as 31-hashes. Classes, lists and dictionaries must be registered with
// MsgPackReflectionCache. Lists, as opposed to arrays, are read but not written.

namespace tarnhold::MsgPackUtil {

inline constexpr std::int32_t key_class_name_hashcode = hash31("custom_class_name");
inline constexpr std::int32_t key_class_array_name_hashcode = hash31("custom_class_array_name");
inline constexpr std::int32_t key_class_field_array_hashcode = hash31("custom_class_array_fields");
inline constexpr std::int32_t key_class_data_array_hashcode = hash31("custom_class_array_datas");

void PackObject(MsgPackWriter& writer, const FieldType& type, const void* value);

template <class T>
void PackObject(MsgPackWriter& writer, const T& value) {
    PackObject(writer, fieldType<T>(), &value);
}

// Reads the next value as this type. Nil leaves the type's empty value.
void UnpackObject(MsgPackReader& reader, const FieldType& type, void* to);

// A record comes shared, none for nil.
template <class T>
auto UnpackObject(MsgPackReader& reader) {
    std::conditional_t<HasFields<T>, Shared<T>, T> value{};
    UnpackObject(reader, fieldType<decltype(value)>(), &value);
    return value;
}

// The value whose header the reader has just read, by its own form. Records come shared, arrays as vectors:
// of int32, int64, float, double or text, of a registered class, else of Value.
Value UnpackByFormat(MsgPackReader& reader);

bool IsCustomClass(const FieldType& type);

}  // namespace tarnhold::MsgPackUtil
