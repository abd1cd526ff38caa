#pragma once

namespace tarnhold::engine {

// Makes the engine's own component classes known by name. main calls it before those of the other folders.
void registerTypes();

}  // namespace tarnhold::engine
