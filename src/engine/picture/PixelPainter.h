#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/picture/Painter.h"
#include "engine/picture/Shape.h"

namespace tarnhold::engine {

// Paints with the processor alone: picture files, textures, and the window where there is no graphics card. It
// collects shapes first and then paints the picture band by band.
class PixelPainter : public Painter {
public:
    // Where a picture goes: pixels of 32 bits with alpha in the highest byte.
    struct Target {
        std::uint32_t* top_row = nullptr;
        std::ptrdiff_t row_step = 0;  // in pixels, to the row below
        int width = 0, height = 0;
        bool blue_first = false;  // else red is the lowest byte

        static Target of(Texture& texture);
    };

    // Writes all pixels of the target, which takes the place of the view's size.
    void paintInto(const Target& target, Color behind, std::span<const Drawn> list, View view = screen());

private:
    void fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
              const Rect& clip) override;
    void sortIntoBands(int height);
    void paintBands(const Target& target, Color behind) const;

    std::vector<Shape> _shapes;
    std::vector<Shared<Texture>> _textures;         // held for the shapes
    std::vector<std::vector<const Shape*>> _bands;  // what reaches into each, from the back to the front
};

}  // namespace tarnhold::engine
