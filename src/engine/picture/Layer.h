#pragma once

#include <string_view>

namespace tarnhold::engine {

// What is drawn over what, before all other order: the last on top.
enum class Layer : int {
    Default,
    Shadow,
    Shadow_Effect,
    Actor,
    Actor_Attachment,
    Actor_Attachment_2,
    Effect,
    UI,
    UIOverlay,
    Puppet,
    PuppetOverlay,
    TopLayer,
};

// Default for an unknown name.
Layer layerOf(std::string_view name);
std::string_view nameOf(Layer layer);

}  // namespace tarnhold::engine
