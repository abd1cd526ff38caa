#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "core/Ptr.h"
#include "engine/Asset.h"
#include "engine/picture/Rect.h"

namespace tarnhold::engine {

// 32-bit pixels, red in the lowest byte. Row 0 is at the bottom.
class Texture : public Asset {
public:
    Texture() = default;
    Texture(int width_, int height_)
        : width(width_),
          height(height_),
          pixels(static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_)) {}

    // One pixel that nobody may change.
    static Shared<Texture> white() { return plain(0xFFFFFFFF); }
    static Shared<Texture> black() { return plain(0xFF000000); }

    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
    bool colorless = false;  // white, only its alpha differs
    // Whoever has written pixels counts it up, so that the picture takes them over.
    int revision = 0;
    void upload() { ++revision; }

private:
    static Shared<Texture> plain(std::uint32_t pixel) {
        static std::map<std::uint32_t, Shared<Texture>> made;
        Shared<Texture>& texture = made[pixel];
        if (!texture) {
            texture = std::make_shared<Texture>(1, 1);
            texture->pixels[0] = pixel;
        }
        return texture;
    }
};

// A part of a texture that is shown as one picture.
class Sprite : public Asset {
public:
    Shared<Texture> texture;
    Rect area{{0, 0}, {1, 1}};  // its share of the texture
    Float2 size;                // in canvas units
    Float2 pivot{0.5f, 0.5f};
};

}  // namespace tarnhold::engine
