#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/picture/Drawable.h"
#include "engine/picture/FourPixels.h"

namespace tarnhold::engine {

// A value that changes evenly over a shape.
template <class T>
struct Slope {
    T first{};           // in the middle of the upper left pixel of the shape's box
    T across{}, down{};  // from one pixel to the next

    T at(int column, int row) const {
        return first + across * static_cast<float>(column) + down * static_cast<float>(row);
    }
};

// A triangle, or two that make a parallelogram, ready to be painted. It has the pixels whose middle lies in it, or on a
// left or upper side: of two shapes with a common side, exactly one gets each pixel there.
struct Shape {
    static constexpr int texel = 256;  // places in a texture are counted in parts of its pixels

    int left = 0, top = 0, right = 0, bottom = 0;  // its box of pixels, clipped
    std::array<Float2, 4> corners;                 // a triangle has its last one twice
    bool upright = false;                          // it fills its box, and a texture's rows lie along the picture's

    Slope<Floats> color;  // red, green, blue, alpha, from 0 to 255
    bool shaded = false;  // the colour changes along a row
    const Texture* texture = nullptr;
    Slope<float> u, v;  // 0 is the middle of the texture's first pixel

    // Its first column in a row of the picture, and the one behind its last.
    struct Run {
        int from, to;
    };
    void findRuns(int first_row, std::span<Run> runs) const;
};

// Adds the shapes of these triangles that reach into the clip, which has whole pixels. The indices must be sound.
void addShapes(std::vector<Shape>& shapes, const Texture* texture, std::span<const Vertex> vertices,
               std::span<const int> indices, const Rect& clip);

}  // namespace tarnhold::engine
