#pragma once

#include <string>
#include <vector>

#include "engine/archive/Archive.h"
#include "engine/picture/Drawable.h"

// What bundles and resources carry besides their looks.

namespace tarnhold {

// Sprite i lies in pack i.
struct SpritePackMap : engine::Asset {
    std::vector<std::string> sprite_names, pack_names;
    FIELDS(SpritePackMap, sprite_names, pack_names)
};

struct AtlasTexture : engine::Component {
    Shared<engine::Texture> texture;
    std::vector<Shared<engine::Sprite>> sprites;
    FIELDS(AtlasTexture, texture, sprites)
};

// Holds assets, so that they load and stay with its node.
struct PreloadAssets : engine::Component {
    std::vector<Shared<engine::Asset>> preload_assets;
    FIELDS(PreloadAssets, preload_assets)
};

struct AssetBundleAttachedData : engine::Component {
    std::vector<Shared<engine::Asset>> objAttached;
    FIELDS(AssetBundleAttachedData, objAttached)

    const std::vector<Shared<engine::Asset>>& GetAttachedAssetData() const { return objAttached; }
};

struct AssetBundleStringData : engine::Component {
    std::string m_stringData;
    FIELDS(AssetBundleStringData, m_stringData)

    const std::string& GetAttachedAssetData() const { return m_stringData; }
};

struct AssetBundleNamedStringData : engine::Component {
    std::string m_strName, m_stringData;
    FIELDS(AssetBundleNamedStringData, m_strName, m_stringData)

    const std::string& GetName() const { return m_strName; }
    const std::string& GetAttachedAssetData() const { return m_stringData; }
};

// Assets by number: two lists in a file, a map once it is read.
struct ResData {
    using Map = OrderedMap<int, Shared<engine::Asset>>;

    std::vector<int> _map_keys;
    std::vector<Shared<engine::Asset>> _map_values;
    FIELDS(ResData, _map_keys, _map_values)

    const Map& ResMap() const { return res_map; }
    void setResMap(Map map);
    void OnBeforeSerialize() const;
    void OnAfterDeserialize();  // a key that comes twice is an error

private:
    Map res_map;
};

class ResManager : public engine::Component {
public:
    struct SpriteSetup {
        int index = 0;
        Shared<engine::Texture> atlas_texture;
        ResData res_data;
        FIELDS(SpriteSetup, index, atlas_texture, res_data)
    };
    std::vector<SpriteSetup> atlas_textures;
    FIELDS(ResManager, atlas_textures)

    const OrderedMap<int, ResData>& SpriteMap() const { return sprite_map; }
    void OnAfterDeserialize();
    void onLoaded() override { OnAfterDeserialize(); }
    void onCreated() override;

private:
    OrderedMap<int, ResData> sprite_map;
};

// The baked light of a scene that came in a bundle.
struct SceneAssetBundleLightmaps : engine::Component {
    struct RendererInfo {
        engine::Ref<engine::Renderer> renderer;
        int lightmapIndex = 0;
        FIELDS(RendererInfo, renderer, lightmapIndex)
    };
    std::vector<RendererInfo> m_RendererInfo;
    engine::LightmapMode m_LightingMode = engine::LightmapMode::NonDirectional;
    FIELDS(SceneAssetBundleLightmaps, m_RendererInfo, m_LightingMode)

    void onCreated() override { Activate(); }
    void Activate();
    static void ApplyRendererInfo(const std::vector<RendererInfo>& infos);
};

}  // namespace tarnhold
