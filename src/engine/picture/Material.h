#pragma once

#include <map>
#include <set>
#include <string>

#include "core/FloatVector.h"
#include "core/Hash.h"
#include "engine/Asset.h"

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

// How something is drawn.
class Material : public Asset {
public:
    std::string shader = "Sprites/Default";
    int render_queue = 3000;
    std::set<std::string> keywords;
    MaterialValues values;
};

}  // namespace tarnhold::engine
