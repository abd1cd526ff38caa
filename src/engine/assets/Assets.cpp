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
    classes()[asset_class.name] = std::move(asset_class);
}

const AssetClass* findAssetClass(std::string_view name) {
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : &found->second;
}

}  // namespace tarnhold::engine
