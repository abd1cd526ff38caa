#pragma once

#include <string>

#include "core/codec/JsonObject.h"
#include "engine/assets/Assets.h"

namespace tarnhold::engine {

// Sets the fields of a record as such a file does. The path is named in what is reported.
void setRecordMembers(const std::string& path, const JsonValue::Map& members, const ClassInfo& type, void* record);

// Reads the fields of a record from data/assets/<name>.json. False when there is no such file; what is wrong in one is
// reported as for scenes.
bool readDataAsset(const std::string& name, const ClassInfo& type, void* record);

// A record with fields that ships as a file of its own. Returns none for an unknown name.
template <class T>
Shared<T> findDataAsset(const std::string& name) {
    auto asset = makeShared<T>();
    if (!readDataAsset(name, T::classInfo(), asset.get())) return {};
    if constexpr (std::is_base_of_v<Asset, T>) asset->name = name;
    return asset;
}

}  // namespace tarnhold::engine
