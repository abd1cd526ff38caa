#pragma once

#include <functional>
#include <string>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// The drawing of this name (see Drawing.h), or <name>.png below pictures/; none when there is neither. Always the same
// object.
Shared<Sprite> findSprite(const std::string& name);
// False for a bare package, as tests make: there no picture is missed.
bool hasPictures();
// The same, but a missing picture is logged, and is a shape whose colour and letters tell the name.
Shared<Sprite> spriteNamed(const std::string& name);

// A PNG, JPEG or SVG. Returns none when the bytes are no picture.
Shared<Texture> readTexture(std::string_view bytes);
// Into the rows of a larger one, from this row on, counted from above. It is asked for only once the pixels are there.
void readStrip(std::string_view bytes, int top, const std::function<Texture&()>& texture);

}  // namespace tarnhold::engine
