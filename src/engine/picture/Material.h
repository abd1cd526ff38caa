#pragma once

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "core/base/Hash.h"
#include "core/math/FloatVector.h"
#include "engine/assets/Asset.h"

namespace tarnhold::engine {

class Texture;

// The values that a shader is given, by the name hash of the property.
struct MaterialValues {
    struct TextureSlot {
        Shared<Texture> texture;
        Float2 scale{1, 1}, offset;
    };
    std::map<int, float> floats;
    std::map<int, int> ints;
    std::map<int, Float4> vectors;  // also colours
    std::map<int, TextureSlot> textures;
};

// The names of the shaders that there are.
struct Shader {
    static constexpr std::string_view names[]{"Sprites/Default",
                                              "Particles/Alpha Blended",
                                              "Particles/Additive",
                                              "Particles/Multiply",
                                              "RTS/Grayscale",
                                              "RTS/Grayscale_Bright",
                                              "RTS/SpriteAddictive",
                                              "RTS/SpriteWithFog",
                                              "RTS/SpriteAddictiveWithFog",
                                              "RTS/SpriteShadowWithFog",
                                              "RTS/ParticleWithFog",
                                              "RTS/ParticleAddictiveWithFog",
                                              "RTS/ParticleMultiplyWithFog"};
    // Empty for an unknown one.
    static std::string find(std::string_view name) {
        return std::string(std::find(std::begin(names), std::end(names), name) == std::end(names) ? "" : name);
    }
};

// How something is drawn.
class Material : public Asset {
public:
    std::string shader = "Sprites/Default";
    int render_queue = 3000;
    std::set<std::string> keywords;
    MaterialValues values;

    // Whether it sets the property with this id.
    bool has(int id) const {
        return values.floats.contains(id) || values.ints.contains(id) || values.vectors.contains(id) ||
               values.textures.contains(id);
    }
};

}  // namespace tarnhold::engine
