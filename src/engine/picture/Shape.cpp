/*
 * Turns indexed triangles into shapes that can be painted row by row. addShapes joins two
 * triangles into one parallelogram where it can, and addShape snaps the corners, clips the box and
 * drops what covers no pixel. Slopes then spreads colour and texture places over what is left.
 * findRuns later gives the columns of each row, and since box and runs both round through
 * pixelFrom, shapes with a common side neither overlap nor leave a gap.
 */
#include "engine/picture/Shape.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {
namespace {

using Corners = std::array<const Vertex*, 4>;

// To 1/256 of a pixel, so that sides which should meet do so in spite of rounding errors.
Float2 onGrid(Float2 point) {
    // This is 1.5 * 2^44, where neighbouring doubles lie 2^-8 apart, so the sum rounds to 1/256
    // and the subtraction brings the rounded value back: 10.3 becomes 10.30078125. It must be
    // computed in this order.
    constexpr double large = 0x1.8p44;  // a sum with it has no finer digits
    return {static_cast<float>(point.x + large - large), static_cast<float>(point.y + large - large)};
}

// The first pixel from low to high whose middle doesn't lie before the place.
int pixelFrom(double place, int low, int high) {
    // The clamp comes before the cast, so a place far outside can't overflow the int.
    const double before = std::min<double>(std::max<double>(low, place - 0.5), high);
    const int whole = static_cast<int>(before);
    // Rounds up: place 2.5 gives 2, as the middle of pixel 2 lies right on it, but 2.6 gives 3.
    return whole + (whole < before);
}

// Twice the area of the triangle; the sign tells which way round its corners go.
double turn(Float2 a, Float2 b, Float2 c) {
    return (double{b.x} - a.x) * (double{c.y} - a.y) - (double{b.y} - a.y) * (double{c.x} - a.x);
}

// Whether place, texture and colour go on from the triangle a b c into a c d without a bend.
bool isParallelogram(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    const auto near = [](Float2 gap, float most) { return std::abs(gap.x) <= most && std::abs(gap.y) <= most; };
    // In a parallelogram a + c equals b + d, so these differences cancel out except for rounding.
    const Color color = (a.color - b.color) + (c.color - d.color);
    return near((a.position - b.position) + (c.position - d.position), 0.002f) &&
           near((a.uv - b.uv) + (c.uv - d.uv), 1e-6f) && near({color.r, color.g}, 0.002f) &&
           near({color.b, color.a}, 0.002f);
}

// Exact comparison works because onGrid has already snapped the corners. A triangle, with c and d
// the same, could only pass if a and b fell together too, and then it has no area.
bool isUpright(const std::array<Float2, 4>& corners) {
    const auto& [a, b, c, d] = corners;
    return (a.x == b.x && b.y == c.y && c.x == d.x && d.y == a.y) ||
           (a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x);
}

// Makes the slope that has three given values at the first three corners of a shape.
class Slopes {
public:
    // Needs the box's left and top, and an area that isn't 0. With corners (0,0), (4,0), (4,4) the
    // area is 16, so the second corner's share grows by 0.25 per column and falls by 0.25 per row:
    // 1 at that corner and 0 at the other two.
    Slopes(const Shape& shape, double area) {
        const auto& [a, b, c, unused] = shape.corners;
        const double x = shape.left + 0.5 - a.x, y = shape.top + 0.5 - a.y;
        const auto share = [&](double across, double down) {
            return Slope<float>{static_cast<float>(across * x + down * y), static_cast<float>(across),
                                static_cast<float>(down)};
        };
        const double per_area = 1 / area;
        _b = share((double{c.y} - a.y) * per_area, (double{a.x} - c.x) * per_area);
        _c = share((double{a.y} - b.y) * per_area, (double{b.x} - a.x) * per_area);
    }

    template <class T>
    Slope<T> through(T a, T b, T c) const {
        // Only the differences from a are spread, so three equal values give slopes of exactly 0.
        b -= a;
        c -= a;
        return {a + b * _b.first + c * _c.first, b * _b.across + c * _c.across, b * _b.down + c * _c.down};
    }

private:
    Slope<float> _b, _c;  // how much these corners count
};

void setColor(Shape& shape, const Slopes& slopes, const Corners& corners) {
    const auto bytes = [&](std::size_t corner) {
        const Color color = corners[corner]->color;
        return Floats{color.r, color.g, color.b, color.a} * 255;
    };
    shape.color = slopes.through(bytes(0), bytes(1), bytes(2));
    const Floats change = shape.color.across * static_cast<float>(shape.right - shape.left);
    // A change of up to a quarter of a step over the whole width counts as none: 0.002 per pixel
    // over 100 pixels is 0.2.
    for (int part = 0; part < 4; ++part) shape.shaded |= std::abs(change[part]) > 0.25f;
}

void setTexture(Shape& shape, const Slopes& slopes, const Corners& corners, const Texture& texture) {
    const auto along = [&](float Float2::* axis, int pixels) {
        const auto place = [&](std::size_t corner) {
            // On a texture 64 pixels wide, 0.5 becomes (32 - 0.5) * 256 = 8064.
            return (corners[corner]->uv.*axis * static_cast<float>(pixels) - 0.5f) * Shape::texel;
        };
        return slopes.through(place(0), place(1), place(2));
    };
    shape.texture = &texture;
    shape.u = along(&Float2::x, texture.width);
    shape.v = along(&Float2::y, texture.height);
    // A texture that lies turned in an upright box clears the flag; findRuns then follows the
    // sides instead.
    shape.upright &= shape.u.down == 0 && shape.v.across == 0;
}

void addShape(std::vector<Shape>& shapes, const Texture* texture, const Corners& corners, const Rect& clip) {
    Shape shape;
    for (std::size_t i = 0; i < 4; ++i) shape.corners[i] = onGrid(corners[i]->position);
    const double area = turn(shape.corners[0], shape.corners[1], shape.corners[2]);
    // Slopes divides by the area, and corners that are infinite or no number show up here as well.
    if (area == 0 || !std::isfinite(area)) return;

    Rect box{shape.corners[0], shape.corners[0]};
    for (const Float2 corner : shape.corners) box.include(corner);
    const auto column = [&](float x) {
        return pixelFrom(x, static_cast<int>(clip.low.x), static_cast<int>(clip.high.x));
    };
    const auto row = [&](float y) { return pixelFrom(y, static_cast<int>(clip.low.y), static_cast<int>(clip.high.y)); };
    shape.left = column(box.low.x);
    shape.right = column(box.high.x);
    shape.top = row(box.low.y);
    shape.bottom = row(box.high.y);
    // A sliver from 3.6 to 4.4 holds no pixel's middle: both ends give column 4, and it is
    // dropped.
    if (shape.left >= shape.right || shape.top >= shape.bottom) return;

    shape.upright = isUpright(shape.corners);
    const Slopes slopes(shape, area);
    setColor(shape, slopes, corners);
    if (texture) setTexture(shape, slopes, corners, *texture);
    shapes.push_back(shape);
}

}  // namespace

void Shape::findRuns(int first_row, std::span<Run> runs) const {
    // The reversed run lets the first side that crosses a row set both ends; a row that no side
    // crosses stays empty.
    std::ranges::fill(runs, upright ? Run{left, right} : Run{right, left});
    if (upright) return;
    const int end_row = first_row + static_cast<int>(runs.size());
    for (std::size_t i = 0; i < 4; ++i) {
        // always from the upper end, so that the neighbour on the other side computes the very same numbers
        Float2 upper = corners[i], lower = corners[(i + 1) % 4];
        if (upper.y > lower.y) std::swap(upper, lower);
        const double across = double{lower.x} - upper.x, down = double{lower.y} - upper.y;
        const int end = pixelFrom(lower.y, first_row, end_row);
        // A level side has no rows here, nor has the side of no length between a triangle's
        // doubled corners, so the division by down never meets 0.
        for (int row = pixelFrom(upper.y, first_row, end_row); row < end; ++row) {
            const int column = pixelFrom(upper.x + (row + 0.5 - upper.y) * across / down, left, right);
            Run& run = runs[static_cast<std::size_t>(row - first_row)];
            run = {std::min(run.from, column), std::max(run.to, column)};
        }
    }
}

void addShapes(std::vector<Shape>& shapes, const Texture* texture, std::span<const Vertex> vertices,
               std::span<const int> indices, const Rect& clip) {
    while (indices.size() >= 3) {
        const auto corner = [&](std::size_t i) { return &vertices[static_cast<std::size_t>(indices[i])]; };
        // The pattern is 0 1 2 0 2 3: the second triangle starts at the same corner and shares the
        // diagonal, so only its last index is new.
        const bool quad = indices.size() >= 6 && indices[3] == indices[0] && indices[4] == indices[2] &&
                          isParallelogram(*corner(0), *corner(1), *corner(2), *corner(5));
        addShape(shapes, texture, {corner(0), corner(1), corner(2), corner(quad ? 5 : 2)}, clip);
        indices = indices.subspan(quad ? 6 : 3);
    }
}

}  // namespace tarnhold::engine
