#pragma once

#include <string>
#include <unordered_map>

#include "engine/archive/AssetKinds.h"

namespace tarnhold {

// The package's own resources, each looked for once: also one that isn't there.
class ResourcesCache {
public:
    // An InvalidCast when the name was loaded as another class before.
    template <class T>
    static engine::Loaded<T> Load(const std::string& name) {
        return engine::takeAs<T>(find(name, engine::kindOf<T>(), engine::className<T>()));
    }

private:
    static Shared<engine::Asset> find(const std::string& name, engine::AssetKind kind, std::string_view class_name);

    static inline std::unordered_map<std::string, Shared<engine::Asset>> cache_data;
};

}  // namespace tarnhold
