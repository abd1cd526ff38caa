/*
 * Finds or makes the fog version of a material and keeps lists of the materials that need
 * per-match values. Lookups go through a map from the given material to its replacement; a new
 * entry raises the revision, by which MatchClientFog notices that it must write its values again.
 */
#include "match/visuals/fog/MatchClientFogCache.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/PresentationConst.h"
#include "engine/picture/Material.h"

namespace tarnhold {

namespace {

struct FogShader {
    std::string_view plain, with_fog;
};

constexpr FogShader fog_shaders[]{{"Particles/Additive", "RTS/ParticleAddictiveWithFog"},
                                  {"Particles/Alpha Blended", "RTS/ParticleWithFog"},
                                  {"Sprites/Default", "RTS/SpriteWithFog"},
                                  {"RTS/SpriteAddictive", "RTS/SpriteAddictiveWithFog"},
                                  {"Particles/Multiply", "RTS/ParticleMultiplyWithFog"}};

// Returns none for a shader that has no such version.
Shared<Material> fogVersionOf(const Shared<Material>& material) {
    if (MatchClientFogCache::isFogShader(*material)) return material;
    for (const FogShader& shader : fog_shaders) {
        // A part of the name is enough, and the first row that fits wins:
        // "Mobile/Particles/Additive" takes the first one.
        if (material->shader.find(shader.plain) == std::string::npos) continue;
        // A copy, so whoever else holds the plain material keeps its shader.
        const auto version = makeShared<Material>(*material);
        version->shader = shader.with_fog;
        return version;
    }
    return {};
}

}  // namespace

Shared<Material> MatchClientFogCache::prepareFogMaterial(const Shared<Material>& material) {
    if (const Shared<Material>* known = _fog_material_cache.find(material)) return *known;
    const Shared<Material> version = fogVersionOf(material);
    // A version made earlier can itself be passed in. It comes back unchanged and is already
    // listed, hence the test.
    if (version && std::ranges::count(_fog_material_list, version) == 0) _fog_material_list.push_back(version);
    ++_fog_material_cache_revision;
    // A material without a version is mapped to itself, which spares the next call the search.
    return _fog_material_cache.add(material, version ? version : material);
}

void MatchClientFogCache::collectShadowMaterial(const Shared<Material>& material) {
    // Null is turned away here too, by isPlanarShadowShader.
    if (!isPlanarShadowShader(material) || std::ranges::count(_planar_shadow_material_list, material) > 0) return;
    _planar_shadow_material_list.push_back(material);
    ++_fog_material_cache_revision;
}

bool MatchClientFogCache::isFogShader(const Material& material) {
    return std::ranges::count(fog_shaders, material.shader, &FogShader::with_fog) > 0 ||
           material.shader == "RTS/SpriteShadowWithFog" ||
           (material.has(Const::Material_FogMask) && material.has(Const::Material_FogTrans));
}

bool MatchClientFogCache::isPlanarShadowShader(const Shared<Material>& material) {
    return material && material->has(Const::Material_ShadowPlanePosition);
}

}  // namespace tarnhold
