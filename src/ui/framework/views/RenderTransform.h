#pragma once

#include <optional>
#include <vector>

#include "engine/Names.h"

namespace tarnhold {

// Where a model stands in one kind of place that shows it.
struct RenderTransform {
    Float3 position;
    Float3 scale{1, 1, 1};
    FIELDS(RenderTransform, position, scale)

    void applyTo(Node& model) const {
        model.setPosition(position);
        model.setScale(scale);
    }
};

inline std::optional<RenderTransform> presetOf(const std::vector<RenderTransform>& presets, int context) {
    if (context < 0 || context >= std::ssize(presets)) return {};
    return presets[static_cast<std::size_t>(context)];
}

}  // namespace tarnhold
