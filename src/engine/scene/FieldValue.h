#pragma once

#include "core/Fields.h"
#include "core/JsonObject.h"

namespace tarnhold::engine {

// Sets a value that holds no reference to scene objects: numbers, texts, colours ("#ffd070" or four numbers), vectors,
// enumerations by name or number, assets by name, and lists, dictionaries and records of these. What doesn't fit is a
// FormatError that tells the reason.
void setFieldValue(const FieldType& type, void* place, const JsonValue& value);

// Whether there are references in it, or in what it consists of.
bool holdsReferences(const FieldType& type);

}  // namespace tarnhold::engine
