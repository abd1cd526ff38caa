#pragma once

#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// The versions of materials that vanish in the fog. Templates keep them, so it outlives the matches.
class MatchClientFogCache {
public:
    static Shared<MatchClientFogCache> create() { return makeShared<MatchClientFogCache>(); }

    // The material to use in place of this one; itself where there is no such version.
    Shared<Material> prepareFogMaterial(const Shared<Material>& material);
    void collectShadowMaterial(const Shared<Material>& material);
    static bool isFogShader(const Material& material);
    static bool isPlanarShadowShader(const Shared<Material>& material);

    const std::vector<Shared<Material>>& getFogMaterialList() const { return _fog_material_list; }
    const std::vector<Shared<Material>>& getPlanarShadowMaterialList() const { return _planar_shadow_material_list; }
    int getRevision() const { return _fog_material_cache_revision; }

private:
    OrderedMap<Shared<Material>, Shared<Material>> _fog_material_cache;
    std::vector<Shared<Material>> _fog_material_list, _planar_shadow_material_list;
    int _fog_material_cache_revision = 0;
};

}  // namespace tarnhold
