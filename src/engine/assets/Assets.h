#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/FieldTypes.h"

// Assets by name, for fields that a scene sets: each class says where its own come from.

namespace tarnhold::engine {

struct AssetClass {
    std::string_view name;
    std::function<Shared<Asset>(const std::string& name)> find;  // none for an unknown name
    void (*put)(void* place, const Shared<Asset>& asset) = nullptr;
};
void registerAssetClass(AssetClass asset_class);
const AssetClass* findAssetClass(std::string_view name);

// While it lives, fields look here first: what is built from an archive finds the assets that came with it.
class NearAssets {
public:
    using Find = std::function<Shared<Asset>(std::string_view class_name, const std::string& name)>;
    explicit NearAssets(Find find) : _find(std::move(find)), _outer(std::exchange(_innermost, this)) {}
    ~NearAssets() { _innermost = _outer; }
    NearAssets(const NearAssets&) = delete;

    static Shared<Asset> find(const AssetClass& kind, const std::string& name);

private:
    static inline const NearAssets* _innermost = nullptr;
    Find _find;
    const NearAssets* _outer;
};

// Replaces an earlier source of the class.
template <class T>
void setAssetSource(std::function<Shared<T>(const std::string& name)> find) {
    registerAssetClass({className<T>(), [find](const std::string& name) { return Shared<Asset>(find(name)); },
                        [](void* place, const Shared<Asset>& asset) {
                            *static_cast<Shared<T>*>(place) = std::dynamic_pointer_cast<T>(asset);
                        }});
}

}  // namespace tarnhold::engine
