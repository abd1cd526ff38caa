/*
 * Registers the component types and gives asset classes a source to load from by name. The
 * resources are only a fallback, so registerTypes has to run after whatever sets a source that
 * should win over them.
 */
#include "assets/RegisterTypes.h"

#include "assets/data/AssetData.h"
#include "assets/script/AssetIOUtil.h"
#include "engine/animation/AnimationClip.h"
#include "engine/assets/Assets.h"
#include "engine/picture/Material.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"

namespace tarnhold::assets {
namespace {

// Unless the class has a source already: the archive of a template comes first, then the package's resources.
template <class... T>
void fromResources() {
    // Takes the class as the type of an empty argument, so that the fold below can call it once
    // for each class listed.
    const auto add = []<class One>(std::type_identity<One>) {
        if (!engine::findAssetClass(engine::className<One>()))
            engine::setAssetSource<One>([](const std::string& name) { return engine::resource<One>(name); });
    };
    (add(std::type_identity<T>()), ...);
}

}  // namespace

void registerTypes() {
    using namespace engine;
    registerType<AssetBundleEtcData, AtlasTexture, PreloadAssets, AssetBundleAttachedData, AssetBundleStringData,
                 AssetBundleNamedStringData, ResManager, SceneAssetBundleLightmaps>();
    fromResources<Asset, Texture, AudioClip, AnimationClip, Material, Font, ShaderAsset, TextAsset, SpriteAtlas>();
}

}  // namespace tarnhold::assets
