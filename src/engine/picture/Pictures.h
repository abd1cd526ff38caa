#pragma once

#include <string>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// pictures/<name>.png of the package; where there is none, a shape whose colour and letters tell the name. The same
// object for as long as somebody holds it.
Shared<Sprite> spriteNamed(const std::string& name);

// A PNG or JPEG. None when the bytes are neither.
Shared<Texture> readTexture(std::string_view bytes);

}  // namespace tarnhold::engine
