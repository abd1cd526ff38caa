#pragma once

#include <string>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// What the screen shows now, drawn without window or display.
Shared<Texture> drawPicture();
// The same smaller, and softened over so many of its pixels: what lies behind a popup.
Shared<Texture> snapScreen(float scale, int blur = 0);
// The same as a PNG. Throws when the file can't be written.
void savePicture(const std::string& file);

}  // namespace tarnhold::engine
