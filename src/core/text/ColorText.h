/*
 * Writes a colour as eight hex digits, two a channel; clamping to 0..1 first keeps every byte
 * between 0 and 255, so two digits suffice.
 */
#pragma once

#include <string>

#include "core/math/FloatVector.h"
#include "core/math/IntFloat.h"

namespace tarnhold {

// RRGGBBAA
inline std::string hexText(Color color) {
    std::string text;
    for (const float part : {color.r, color.g, color.b, color.a}) {
        const int byte = toInt32(roundHalfEven(std::clamp(part, 0.0f, 1.0f) * 255.0f));
        for (const int digit : {byte / 16, byte % 16}) text += "0123456789ABCDEF"[digit];
    }
    return text;
}

}  // namespace tarnhold
