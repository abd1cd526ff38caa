#pragma once

#include <optional>
#include <string>
#include <string_view>

// The colours of palette.json: each name has a light, a middle and a dark tone.

namespace tarnhold::engine {

// "gold", "gold+" (light) or "gold-" (dark) as "#rrggbb".
std::optional<std::string> paletteColor(std::string_view name);
// The SVG with the tones of another name in place of those of blue. Returns none for a name that the palette lacks.
std::optional<std::string> recolored(std::string svg, std::string_view name);

}  // namespace tarnhold::engine
