/*
 * Looks up package resources by name and remembers the outcome, logging how long each first lookup
 * took.
 */
#include "assets/data/ResourcesCache.h"

#include <chrono>

#include "core/text/Format.h"
#include "engine/loop/Loop.h"

namespace tarnhold {

Shared<engine::Asset> ResourcesCache::find(const std::string& name, engine::AssetKind kind,
                                           std::string_view class_name) {
    // The name alone is the key; kind and class don't matter on a hit.
    if (const auto known = cache_data.find(name); known != cache_data.end()) return known->second;
    // The first entry after each clearing registers the next clearing.
    if (cache_data.empty()) engine::atWorldEnd([] { cache_data.clear(); });

    const auto begin = std::chrono::steady_clock::now();
    const Shared<engine::Asset> asset = engine::resource(name, kind);
    const auto taken = std::chrono::steady_clock::now() - begin;
    if (!asset) logError(formatText("can't laod : {0} : {1}", name, class_name));
    logInfo(formatText("{0} ms : {1}", taken / std::chrono::milliseconds(1), name));
    // Null is stored too, so a missing resource is searched and logged once.
    return cache_data[name] = asset;
}

}  // namespace tarnhold
