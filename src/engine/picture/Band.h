#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/picture/Shape.h"

namespace tarnhold::engine {

// Some rows of a picture while they are painted: few enough to stay in the processor's cache. Their colours are
// multiplied by their alpha.
class Band {
public:
    static constexpr int height = 64;

    explicit Band(int width);

    // From now on it is the rows from this one down, all in one colour.
    void begin(int top, std::uint32_t pixel);
    void paint(const Shape& shape);
    std::span<const std::uint32_t> row(int y) const;

private:
    // Where four pixels lie along one side of a texture: between these of its pixels and the next.
    struct Places {
        Words first;
        Halves weight;
    };
    // A row of a texture, brought to the width of an upright shape.
    struct Stretched {
        int row = -1;
        std::vector<FourPixels> pixels;
    };

    static void findPlaces(Places* places, int count, float first, float step, int pixels);
    void paintPlain(const Shape& shape, int top, int bottom);
    void paintUpright(const Shape& shape, int top, int bottom);
    void paintTurned(const Shape& shape, int top, int bottom);
    const FourPixels* stretched(const Shape& shape, int row, bool unscaled);
    template <class Source>
    void lay(const Shape& shape, int y, int from, int to, Source source);
    std::span<const Shape::Run> runsOf(const Shape& shape, int top, int bottom);
    std::size_t offsetOf(int x, int y) const;

    int _width, _top = 0;
    std::vector<std::uint32_t> _pixels;
    // Room for the steps of one shape. Many short loops are faster than a long one whose parts wait for each other.
    std::array<Shape::Run, height> _runs;
    std::vector<Places> _columns, _rows;
    std::array<Stretched, 2> _stretched;  // the last even and odd row
};

}  // namespace tarnhold::engine
