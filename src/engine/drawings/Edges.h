#pragma once

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// What shapes can't do to the edge of their own picture. Lengths are in pixels.

void cutCorners(Texture& picture, float radius);

// Lays a line of this colour around all that is seen.
void addRim(Texture& picture, float width, Color color);

}  // namespace tarnhold::engine
