#pragma once

namespace tarnhold::assets {

// The components that bundles carry, and the classes of assets that their fields may name.
void registerTypes();

}  // namespace tarnhold::assets
