#pragma once

#include "engine/picture/Drawable.h"

namespace tarnhold::engine {

// What materials and property blocks do to the picture of something.
struct Look {
    Color tint;
    float grey = 0;         // 1 is grey, 2 half way from there to white
    float rim = 0;          // the width of a light around its outline, in units
    std::string_view team;  // for a drawing, in place of a tint
    Rect clip = everywhere;
};
Look lookOf(const Drawable& drawable);

}  // namespace tarnhold::engine
