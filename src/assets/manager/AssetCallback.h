#pragma once

#include <optional>
#include <string>

#include "core/base/Handler.h"
#include "engine/archive/AssetKinds.h"

namespace tarnhold {

// Why a bundle is wanted. The requests for one bundle add their reasons up.
namespace SaveFlag {
inline constexpr int None = 0;
inline constexpr int Global = 1;   // in memory until the global assets are cleared
inline constexpr int Ingame = 2;   // until those of a match are
inline constexpr int Caching = 4;  // only into the archive cache
}  // namespace SaveFlag

// The bundle's key, and how much of it has come, from 0 to 1.
using AssetProgress = Handler<const std::string&, float>;

// Each gets the name as it was asked for, and the asset or none. The flag, is_default, is always false.
using delegateAniLoading = Handler<const std::string&, Shared<engine::AnimationClip>>;
using delegateSceneObjectLoading = Handler<bool, const std::string&, engine::Ref<engine::Node>>;
using delegateImageLoading = Handler<bool, const std::string&, Shared<engine::Texture>>;
using delegateSoundLoading = Handler<const std::string&, Shared<engine::AudioClip>>;
using delegateSceneLoading = Handler<const std::string&>;
using delegateTextLoading = Handler<std::optional<std::string>>;
using delegateMaterialLoading = Handler<bool, const std::string&, Shared<engine::Material>>;
using delegateObjectLoading = Handler<bool, const std::string&, Shared<engine::Asset>>;
using delegateSpriteAtlase = Handler<const std::string&, Shared<engine::SpriteAtlas>>;

// Any of the nine. It gets none for an asset of another kind than its own.
class AssetCallback {
public:
    AssetCallback(const delegateAniLoading& callback);
    AssetCallback(const delegateSceneObjectLoading& callback);
    AssetCallback(const delegateImageLoading& callback);
    AssetCallback(const delegateSoundLoading& callback);
    AssetCallback(const delegateSceneLoading& callback);
    AssetCallback(const delegateTextLoading& callback);
    AssetCallback(const delegateMaterialLoading& callback);
    AssetCallback(const delegateObjectLoading& callback);
    AssetCallback(const delegateSpriteAtlase& callback);

    engine::AssetKind GetResType() const { return _kind; }
    // Of those that wait for one asset, the lowest is answered first.
    int rank() const;

    void operator()(const std::string& name, const Shared<engine::Asset>& asset) const { _handler(name, asset); }
    explicit operator bool() const { return static_cast<bool>(_handler); }
    friend bool operator==(const AssetCallback&, const AssetCallback&) = default;

private:
    template <class Typed, class Call>
    AssetCallback(engine::AssetKind kind, const Typed& typed, Call call);

    engine::AssetKind _kind;
    Handler<const std::string&, const Shared<engine::Asset>&> _handler;
};

}  // namespace tarnhold
