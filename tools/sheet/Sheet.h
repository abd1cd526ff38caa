#pragma once

#include <span>
#include <string>

namespace tarnhold::sheet {

// Writes a PNG of these pictures, each so many pixels large over its name. It needs a running loop, and leaves scene
// and screen as they were.
void paintSheet(std::span<const std::string> names, const std::string& file, int pixels = 96);

}  // namespace tarnhold::sheet
