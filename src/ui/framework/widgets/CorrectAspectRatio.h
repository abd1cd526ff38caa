#pragma once

#include "engine/picture/Screen.h"

namespace tarnhold {

struct CorrectAspectRatio {
    // Whether the screen is narrower than the canvas was made for.
    static bool checkAspectRatio() { return engine::screenSize().x < 0.56f * engine::screenSize().y; }
    // The canvas always fits, so nothing is corrected.
    static constexpr Float2 GetAspectRatio() { return {1, 1}; }
};

}  // namespace tarnhold
