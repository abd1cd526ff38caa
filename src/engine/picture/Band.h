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

    static Places placesOf(Floats places, int pixels);
    void paintPlain(const Shape& shape, int top, int bottom);
    void paintUpright(const Shape& shape, int top, int bottom);
    void paintTurned(const Shape& shape, int top, int bottom);
    const FourPixels* stretched(const Shape& shape, int row, bool unscaled);
    template <class Source>
    void lay(const Shape& shape, int y, int from, int to, Source source);
    std::size_t offsetOf(int x, int y) const;

    int _width, _top = 0;
    std::vector<std::uint32_t> _pixels;
    std::vector<Places> _columns;         // of the upright shape that is painted
    std::array<Stretched, 2> _stretched;  // its last even and odd row
};

}  // namespace tarnhold::engine
