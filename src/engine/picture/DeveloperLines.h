#pragma once

#include "core/math/FloatVector.h"

namespace tarnhold::engine {

// A line over the picture of this frame, between points of the world: for those who develop the game.
void drawLine(Float3 from, Float3 to, Color color = {});

}  // namespace tarnhold::engine
