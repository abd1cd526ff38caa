#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

#include "core/base/Ptr.h"
#include "engine/assets/Asset.h"
#include "engine/picture/Rect.h"

namespace tarnhold::engine {

// Within 0 and 1; 0 for what is no number.
constexpr float shownPart(float part) {
    return part > 0 ? std::min(part, 1.0f) : 0;
}

// A colour as a pixel, and back.
constexpr std::uint32_t packed(Color color) {
    const auto byte = [](float part) { return static_cast<std::uint32_t>(shownPart(part) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}
constexpr Color unpacked(std::uint32_t pixel) {
    const auto part = [&](int shift) { return static_cast<float>(pixel >> shift & 0xFF) * (1.0f / 255); };
    return {part(0), part(8), part(16), part(24)};
}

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

    // One that isn't is drawn like none.
    bool usable() const {
        return std::min(width, height) > 0 && std::max(width, height) <= longest_side &&
               pixels.size() >= static_cast<std::size_t>(width) * height;
    }

    static constexpr int longest_side = 16384;
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
    bool colorless = false;  // white, only its alpha differs
    // Count this up after writing pixels, so that the picture takes them over.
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

struct Drawing;

// A drawing or a part of a texture, shown as one picture.
class Sprite : public Asset {
public:
    Shared<const Drawing> drawing;
    Shared<Texture> texture;    // where there is no drawing
    Rect area{{0, 0}, {1, 1}};  // its share of the texture
    Float2 size;                // in canvas units
    Float2 pivot{0.5f, 0.5f};
    float border = 0;  // so many units along each side aren't stretched

    // What to draw it with. A drawing is sharp at any size, and takes the colour of a team in place of its blue. The rim is
    // a line of that colour around it, so many of its units wide.
    Shared<Texture> textureFor(float pixels_per_unit, std::string_view team = {}, float rim = 0) const;
};

}  // namespace tarnhold::engine
