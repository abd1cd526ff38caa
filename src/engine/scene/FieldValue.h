#pragma once

#include "core/base/Fields.h"
#include "core/codec/JsonObject.h"
#include "engine/objects/Object.h"

namespace tarnhold::engine {

class Node;

// Sets a value that holds no reference into the scene: numbers, texts, colours ("#ffd070" or four numbers), vectors,
// enumerations by name or number, assets and templates by name, and lists, dictionaries and records of these. What doesn't fit is a
// FormatError that tells the reason.
void setFieldValue(const FieldType& type, void* place, const JsonValue& value);

// The node itself for "Node", else its first component of that class. Null when there is none.
const Object* objectOn(const Node& node, std::string_view class_name);

// Whether there are references in it, or in what it consists of.
bool holdsReferences(const FieldType& type);

template <class T>
T valueOf(const JsonValue& value) {
    T read{};
    setFieldValue(fieldType<T>(), &read, value);
    return read;
}

}  // namespace tarnhold::engine
