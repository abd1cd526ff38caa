#pragma once

#include "engine/loop/Loop.h"
#include "engine/scene/DataAsset.h"

namespace tarnhold {

// A data asset of the package, read at its first use. Empty where the package has none.
template <class T>
const T& shippedAsset(const char* name) {
    static Shared<T> asset;
    if (!asset) {
        asset = engine::findDataAsset<T>(name);
        if (!asset) asset = makeShared<T>();
        engine::atWorldEnd([] { asset = nullptr; });
    }
    return *asset;
}

}  // namespace tarnhold
