/*
 * Rebuilds lookup maps from the lists that files store, and applies baked light settings to
 * renderers. ResManager restores each setup's own map before filing it under its index.
 */
#include "assets/data/AssetData.h"

#include "core/text/Format.h"

namespace tarnhold {

void ResData::setResMap(Map map) {
    res_map = std::move(map);
    // The lists are what FIELDS names, so they must follow the map or a save would write the old
    // content.
    _map_keys.clear();
    _map_values.clear();
    for (const auto& [key, value] : res_map) {
        _map_keys.push_back(key);
        _map_values.push_back(value);
    }
    logInfo("set ResMap");
}

void ResData::OnBeforeSerialize() const {
    logInfo(formatText("OnBeforeSerialize : {0} : {1}", _map_keys.size(), _map_values.size()));
}

void ResData::OnAfterDeserialize() {
    res_map.clear();
    // Keys lead: a missing value throws through at(), while surplus values are ignored.
    for (std::size_t i = 0; i < _map_keys.size(); ++i) res_map.add(_map_keys[i], _map_values.at(i));
    logInfo(formatText("OnAfterDeserialize : {0} : {1}", _map_keys.size(), _map_values.size()));
}

void ResManager::OnAfterDeserialize() {
    sprite_map.clear();
    for (SpriteSetup& setup : atlas_textures) {
        setup.res_data.OnAfterDeserialize();
        // The map holds its own ResData, so later changes to a setup don't show here.
        sprite_map.add(setup.index, setup.res_data);
    }
}

// A copy has the fields of its original, but not the map.
void ResManager::onCreated() {
    if (sprite_map.empty()) OnAfterDeserialize();
}

void SceneAssetBundleLightmaps::Activate() {
    // Without entries the global lightmap mode stays untouched.
    if (m_RendererInfo.empty()) return;
    engine::lightmap_mode = m_LightingMode;
    ApplyRendererInfo(m_RendererInfo);
}

void SceneAssetBundleLightmaps::ApplyRendererInfo(const std::vector<RendererInfo>& infos) {
    for (const RendererInfo& info : infos) {
        if (!info.renderer) continue;
        info.renderer->node()->is_static = true;
        info.renderer->lightmap_index = info.lightmapIndex;
    }
}

}  // namespace tarnhold
