#pragma once

namespace tarnhold::ui_framework {

// Makes the framework's component classes known by name, and lets it answer for the pictures that rows name.
void registerTypes();

}  // namespace tarnhold::ui_framework
