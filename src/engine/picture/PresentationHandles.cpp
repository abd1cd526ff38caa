/*
 * Makes the material and class handles that the presentation shares, anew at each call of Init.
 */
#include "engine/picture/PresentationHandles.h"

#include "engine/objects/ComponentType.h"

namespace tarnhold::Const {
namespace {

Shared<engine::Material> materialOf(const char* shader) {
    const auto material = std::make_shared<engine::Material>();
    material->name = material->shader = shader;
    return material;
}

}  // namespace

void Init() {
    mblock_cache = std::make_shared<engine::MaterialValues>();
    actor_class_map.clear();
    // Names without a registered type are left out, so the types must be registered before.
    for (const std::string_view name : actor_classes)
        if (const auto* type = engine::findType(name)) actor_class_map[std::string(name)] = type;
    // Both names share one material, so a change to one shows in the other.
    Material_Grayscale = Material_GrayscaleText = materialOf("RTS/Grayscale");
    Material_Grayscale_Bright = materialOf("RTS/Grayscale_Bright");
}

std::vector<std::string> GetActorClassNames() {
    return {actor_classes.begin(), actor_classes.end()};
}

}  // namespace tarnhold::Const
