#pragma once

#include "core/base/Fields.h"
#include "core/codec/JsonObject.h"

namespace tarnhold {

// A record's fields from the members of a JSON object, by name. What the object lacks, or has as null, keeps its
// value; another kind than the field has is an error. Records and lists of them are objects and arrays.
void readRecord(const JsonObject& object, const ClassInfo& type, void* record);

template <class T>
void readRecord(const JsonObject& object, T& record) {
    readRecord(object, T::classInfo(), &record);
}

// The way back: the fields in their order.
JsonObject writeRecord(const ClassInfo& type, const void* record);

template <class T>
JsonObject writeRecord(const T& record) {
    return writeRecord(T::classInfo(), &record);
}

}  // namespace tarnhold
