/*
 * Keeps one entry for each asset class by its name, and looks an asset up in the innermost
 * NearAssets before it asks the class's own source.
 */
#include "engine/assets/Assets.h"

#include <unordered_map>

namespace tarnhold::engine {
namespace {
std::unordered_map<std::string_view, AssetClass>& classes() {
    static std::unordered_map<std::string_view, AssetClass> instance;
    return instance;
}
}  // namespace

void registerAssetClass(AssetClass asset_class) {
    // The key is a view, so the text of the name must outlive the map.
    classes()[asset_class.name] = std::move(asset_class);
}

Shared<Asset> NearAssets::find(const AssetClass& kind, const std::string& name) {
    const Shared<Asset> near = _innermost ? _innermost->_find(kind.name, name) : nullptr;
    return near ? near : kind.find(name);
}

const AssetClass* findAssetClass(std::string_view name) {
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : &found->second;
}

}  // namespace tarnhold::engine
