/*
 * Translates between layers and their names through the enum's name table; an unknown name falls
 * back to value 0, Default.
 */
#include "engine/picture/Layer.h"

#include "engine/objects/FieldTypes.h"

namespace tarnhold::engine {

Layer layerOf(std::string_view name) {
    return static_cast<Layer>(enumValue(enumNames<Layer>(), name).value_or(0));
}

std::string_view nameOf(Layer layer) {
    return enumName(enumNames<Layer>(), static_cast<int>(layer));
}

}  // namespace tarnhold::engine
