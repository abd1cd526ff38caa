#pragma once

#include <bit>
#include <cstdint>
#include <cstring>

namespace tarnhold::engine {

// Sixteen bytes that the compiler computes at once, with whatever the processor has for it.
using Floats [[gnu::vector_size(16)]] = float;
using Words [[gnu::vector_size(16)]] = std::int32_t;
using Halves [[gnu::vector_size(16)]] = std::uint16_t;

inline constexpr Floats lanes{0, 1, 2, 3};

// From 0 to the most, without the fraction. What is no number becomes 0.
inline Words limited(Floats values, float most) {
    const Floats low{}, high = low + most;
    values = values > low ? values : low;
    return __builtin_convertvector(values < high ? values : high, Words);
}

inline Words loadFour(const std::uint32_t* from) {
    Words four;
    std::memcpy(&four, from, sizeof four);
    return four;
}

inline void storeFour(std::uint32_t* to, Words four) {
    std::memcpy(to, &four, sizeof four);
}

// A number below 65536 for each of four pixels, in both of the pixel's halves.
inline Halves inBothHalves(Words numbers) {
    return std::bit_cast<Halves>(numbers | numbers << 16);
}

// Each byte of them has 16 bits here, which is room for its product with a weight from 0 to 256.
struct FourPixels {
    Halves red_blue, green_alpha;

    static FourPixels of(Words packed) {
        const auto halves = std::bit_cast<Halves>(packed);
        return {halves & 0xFF, halves >> 8};
    }
    static FourPixels of(Words red, Words green, Words blue, Words alpha) {
        return {std::bit_cast<Halves>(red | blue << 16), std::bit_cast<Halves>(green | alpha << 16)};
    }
    Words packed() const { return std::bit_cast<Words>(red_blue | green_alpha << 8); }
};

// A byte as a weight: 255 is the whole.
inline Halves weightOf(Halves bytes) {
    return bytes + (bytes >> 7);
}

// The first at weight 0, the second at 256.
inline FourPixels mix(FourPixels first, FourPixels second, Halves weight) {
    const auto part = [&](Halves a, Halves b) { return ((a << 8) + (b - a) * weight + 128) >> 8; };
    return {part(first.red_blue, second.red_blue), part(first.green_alpha, second.green_alpha)};
}

inline FourPixels tinted(FourPixels pixels, FourPixels color) {
    const auto part = [](Halves a, Halves b) { return (a * weightOf(b) + 128) >> 8; };
    return {part(pixels.red_blue, color.red_blue), part(pixels.green_alpha, color.green_alpha)};
}

// The colours below are multiplied by their alpha, and so are those of the result.
inline FourPixels over(FourPixels above, FourPixels below) {
    const Halves alpha = __builtin_shufflevector(above.green_alpha, above.green_alpha, 1, 1, 3, 3, 5, 5, 7, 7);
    above.green_alpha |= Halves{0, 255, 0, 255, 0, 255, 0, 255};
    return mix(below, above, weightOf(alpha));
}

// Each from the pixel at its place in the row and the right neighbour, by the weight of the neighbour.
inline FourPixels between(const std::uint32_t* row, Words places, Halves weight) {
    using Pairs [[gnu::vector_size(16)]] = std::uint64_t;
    const auto pair = [&](int lane) {
        std::uint64_t both;
        std::memcpy(&both, row + places[lane], sizeof both);
        return both;
    };
    const auto first = std::bit_cast<Words>(Pairs{pair(0), pair(1)});
    const auto second = std::bit_cast<Words>(Pairs{pair(2), pair(3)});
    return mix(FourPixels::of(__builtin_shufflevector(first, second, 0, 2, 4, 6)),
               FourPixels::of(__builtin_shufflevector(first, second, 1, 3, 5, 7)), weight);
}

}  // namespace tarnhold::engine
