#pragma once

#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "core/math/FloatVector.h"

namespace tarnhold::engine {

// A picture as shapes, from which pixels of any size are made.
struct Drawing {
    std::string shapes;  // SVG elements, from 0 to `size` with y down
    Float2 size;         // in canvas units
    float border = 0;    // so many units along each side aren't stretched
    float rounding = 0;  // the radius to which its corners are cut, whatever its shapes do
    float foot = 0.5f;   // where a figure stands, as a share of the height from below
    // More pixels per unit would show nothing more.
    float detail = std::numeric_limits<float>::infinity();
};

// An .svg below pictures/, an alias of a .json file there, or either with ":gold" for another colour in place of blue.
// Returns none for an unknown name, and throws a FormatError for an alias that leads nowhere.
std::optional<Drawing> findDrawing(const std::string& name);

// Of the .svg files, and of the aliases; sorted.
std::vector<std::string> drawingNames();
std::vector<std::string> aliasNames();

}  // namespace tarnhold::engine
