/*
 * Paints figures with PixelPainter and checks the pixels, partly against a plain reference painter
 * and partly against results known beforehand. A test builds a Figure, listOf puts it into the one
 * FigureRenderer and gets a draw list for it, and paint draws that list into the shared picture.
 * errorOf paints the same list with SlowPainter too and returns the largest difference. The other
 * tests expect exact pixels: for triangles that meet, senseless input, random figures, and
 * textures that change between drawing and painting.
 */
#include "engine/picture/PixelPainter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <limits>
#include <random>

#include "engine/objects/Node.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/picture/Texture.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// The rules without any short cut: asks each pixel whether it lies in each triangle, and computes with fractions.
class SlowPainter : public Painter {
public:
    SlowPainter(int width, int height, Color behind)
        : pixels(static_cast<std::size_t>(width * height), behind), _width(width), _height(height) {}

    std::vector<Color> pixels;

private:
    // Twice the signed area of the triangle a, b, p: zero on the line through a and b, and of
    // opposite sign on its two sides. For a = (0, 0), b = (2, 0), p = (0, 1) it is 2. Corners are
    // multiples of 1/256 and pixel centres of 1/2, so for figures of ordinary size doubles hold it
    // exactly and the comparison with zero can be trusted.
    static double side(Float2 a, Float2 b, Float2 p) {
        return (double{b.x} - a.x) * (double{p.y} - a.y) - (double{b.y} - a.y) * (double{p.x} - a.x);
    }
    static bool isInside(Float2 a, Float2 b, Float2 p) {
        // Here y grows downward. A centre exactly on a side belongs to the triangle for which that
        // side is a left or upper one. The neighbour runs along the same side in the other
        // direction and refuses it, so a shared side is painted once, without a gap.
        const bool left_or_upper = b.y < a.y || (b.y == a.y && b.x > a.x);
        return side(a, b, p) > 0 || (side(a, b, p) == 0 && left_or_upper);
    }
    static Color sample(const Texture& texture, Float2 uv) {
        // The middle of a texture pixel lies at a half, so 0.5 is taken off to make it a whole
        // number. With a width of 4, a u of 0.375 gives 1.5 - 0.5 = 1, which is pixel 1 unmixed.
        // Beyond the ends the clamp repeats the border pixel.
        const float x = uv.x * texture.width - 0.5f, y = uv.y * texture.height - 0.5f;
        const int left = std::floor(x), low = std::floor(y);
        const auto at = [&](int column, int row) {
            return unpacked(texture.pixels[std::clamp(row, 0, texture.height - 1) * texture.width +
                                           std::clamp(column, 0, texture.width - 1)]);
        };
        return lerp(lerp(at(left, low), at(left + 1, low), x - left),
                    lerp(at(left, low + 1), at(left + 1, low + 1), x - left), y - low);
    }

    void fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
              const Rect& clip) override {
        for (std::size_t i = 0; i < indices.size(); i += 3)
            triangle(texture.get(), vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]], clip);
    }
    void triangle(const Texture* texture, Vertex a, Vertex b, Vertex c, const Rect& clip) {
        // Corners move to the nearest 1/256 of a pixel: 0.3 becomes 77/256. Triangles that share a
        // corner move it alike, so they still meet. The vertices are taken by value, which leaves
        // the figure as it was.
        for (Float2* at : {&a.position, &b.position, &c.position})
            *at = {std::nearbyint(at->x * 256) / 256, std::nearbyint(at->y * 256) / 256};
        // isInside expects the inside on the positive side of each edge. Swapping whole vertices
        // turns the triangle round and keeps colour and texture place with their corner.
        if (side(a.position, b.position, c.position) < 0) std::swap(b, c);
        const double area = side(a.position, b.position, c.position);
        for (int y = clip.low.y; y < clip.high.y; ++y)
            for (int x = clip.low.x; x < clip.high.x; ++x) {
                const Float2 p{x + 0.5f, y + 0.5f};
                // A triangle without area lets no centre through, because its sides run against
                // each other and cannot all accept the same point. So the divisions by area below
                // never meet a zero.
                if (!isInside(a.position, b.position, p) || !isInside(b.position, c.position, p) ||
                    !isInside(c.position, a.position, p))
                    continue;
                // The weight of a corner is the share of the area opposite to it: at b itself of_b
                // is 1 and of_c is 0. What is left of 1 belongs to a, which is why the sums below
                // start from a and add differences.
                const float of_b = side(c.position, a.position, p) / area,
                            of_c = side(a.position, b.position, p) / area;
                Color color = a.color + (b.color - a.color) * of_b + (c.color - a.color) * of_c;
                if (texture) {
                    const Color t = sample(*texture, a.uv + (b.uv - a.uv) * of_b + (c.uv - a.uv) * of_c);
                    color = {color.r * t.r, color.g * t.g, color.b * t.b, color.a * t.a};
                }
                // Here y counts from the top, but the pixels are stored from the lowest row up: in
                // a picture 150 high, y = 0 is row 149.
                Color& below = pixels[(_height - 1 - y) * _width + x];
                const float alpha = color.a + below.a * (1 - color.a);
                // Colours are not multiplied by their alpha, so the new one weighs by its share of
                // the resulting alpha: 0.5 over 0.5 gives 0.75, and the weight is 2/3. The
                // condition avoids 0 / 0 where both are clear. Alpha is set afterwards, in place
                // of what lerp made of it.
                if (color.a > 0) below = lerp(below, color, color.a / alpha);
                below.a = alpha;
            }
    }

    int _width, _height;
};

struct Figure {
    Shared<Texture> texture;
    std::vector<Vertex> vertices;
    // Two triangles that share the diagonal from corner 0 to corner 2, which fits the corner order
    // that quad produces.
    std::vector<int> indices{0, 1, 2, 0, 2, 3};
};

struct FigureRenderer : Renderer {
    Figure figure;
    void draw(Brush& brush) override { brush.triangles(figure.texture, figure.vertices, figure.indices); }
};

// Each pixel unlike its neighbours: a place that is only a little wrong shows.
Shared<Texture> noise(int width, int height) {
    const auto texture = std::make_shared<Texture>(width, height);
    // The fixed seed gives the same pixels in each call, so two textures of one size are equal and
    // separate paintings can be compared. The random words vary alpha as well as the colours.
    std::ranges::generate(texture->pixels, std::mt19937(7));
    return texture;
}

Figure quad(Shared<Texture> texture, Rect place, Rect area = {{0, 0}, {1, 1}}, Color color = {}) {
    Figure figure{std::move(texture), {}};
    // The order is lower left, upper left, upper right, lower right; colored and moved rely on it.
    // An area whose low and high are exchanged mirrors the texture.
    for (const Float2 corner : {Float2{0, 0}, {0, 1}, {1, 1}, {1, 0}})
        figure.vertices.push_back({place.at(corner), area.at(corner), color});
    return figure;
}

Figure turned(Figure figure, float degrees) {
    for (Vertex& vertex : figure.vertices) {
        // Turns around the origin, which view puts in the middle of the picture, and leaves
        // texture places and colours with their corners.
        const Float3 at = Quaternion::Euler({0, 0, degrees}) * Float3{vertex.position.x, vertex.position.y, 0};
        vertex.position = {at.x, at.y};
    }
    return figure;
}

Figure colored(Figure figure, std::array<Color, 4> colors) {
    for (std::size_t i = 0; i < 4; ++i) figure.vertices[i].color = colors[i];
    return figure;
}

Figure moved(Figure figure, Float2 last_corner) {
    // This corner belongs to the second triangle alone, so the two halves no longer stretch the
    // texture alike.
    figure.vertices.back().position = last_corner;
    return figure;
}

struct PixelPainterTest : testing::Test {
    static constexpr Color slate = Color::fromBytes(40, 90, 140), glass{1, 0.5f, 0.2f, 0.5f};
    static constexpr Rect middle{{-30.3f, -50.6f}, {31.2f, 47.9f}};  // reaches into all three bands

    support::World world;
    Ref<FigureRenderer> renderer = Node::make("figure")->add<FigureRenderer>();
    Texture picture{102, 150};

    // One unit is one pixel and the origin is the centre: 102 by 150 reaches from -51 to 51 and
    // from -75 to 75. It is computed anew each time, because some tests replace the picture.
    Painter::View view() const { return {{}, Float2(picture.width, picture.height), 1}; }
    std::vector<Drawn> listOf(Figure figure, Rect clip = everywhere) {
        // The list refers to the renderer and does not hold the figure, so it has to be painted
        // before the next call puts another figure in.
        renderer->figure = std::move(figure);
        std::vector<Drawn> list = drawList(*renderer->node());
        list.at(0).clip = clip;
        return list;
    }
    // Returns the picture's own pixels, which the next call overwrites. A result to be compared
    // later has to be copied, as auto without a reference does.
    const std::vector<std::uint32_t>& paint(std::span<const Drawn> list, Color behind = slate) {
        PixelPainter().paintInto(PixelPainter::Target::of(picture), behind, list, view());
        return picture.pixels;
    }
    // The largest, of 255, in what is seen of any pixel.
    float errorOf(std::span<const Drawn> list, Color behind = slate) {
        paint(list, behind);
        SlowPainter slow(picture.width, picture.height, behind);
        slow.paint(list, view());
        float largest = 0;
        for (std::size_t i = 0; i < slow.pixels.size(); ++i) {
            const Color a = unpacked(picture.pixels[i]), b = slow.pixels[i];
            // Each colour is multiplied by its alpha before comparing, so the invisible colour of
            // a clear pixel makes no difference.
            for (const float gap : {a.r * a.a - b.r * b.a, a.g * a.a - b.g * b.a, a.b * a.a - b.b * b.a, a.a - b.a})
                largest = std::max(largest, std::abs(gap) * 255);
        }
        return largest;
    }
};

TEST_F(PixelPainterTest, EveryShortCutGivesThePictureOfTheLongWay) {
    const auto texture = noise(32, 32);
    constexpr Rect all{{0, 0}, {1, 1}};
    constexpr Color red{1, 0, 0, 1}, clear{0, 1, 0, 0}, blue{0, 0, 1, 1};
    // In the cases called own size, one texture pixel falls on one picture pixel: 0.25 to 21/32 of
    // 32 is 13 pixels across, and 0.5 to 0.75 is 8 upward, the size of the place they fill.
    const std::pair<const char*, Figure> cases[]{
        {"opaque", quad({}, middle, all, red)},
        {"translucent", quad({}, middle, all, glass)},
        {"sides through the middles of pixels", quad({}, {{-10.5f, -10.5f}, {10.5f, 10.5f}}, all, glass)},
        {"gradient upward", colored(quad({}, middle), {red, clear, clear, red})},
        {"gradient across", colored(quad({}, middle), {red, red, glass, glass})},
        {"four colours", colored(quad(texture, middle), {red, blue, glass, clear})},
        {"own size", quad(texture, {{-16, 0}, {16, 32}})},
        {"part in its own size", quad(texture, {{0, 0}, {13, 8}}, {{0.25f, 0.5f}, {21 / 32.0f, 0.75f}}, glass)},
        {"own size up to the last pixel", quad(texture, {{0, 0}, {5, 8}}, {{27 / 32.0f, 0.75f}, {1, 1}})},
        {"own size between pixels", quad(texture, {{-16.25f, 0.5f}, {15.75f, 32.5f}})},
        {"enlarged", quad(texture, middle)},
        {"reduced and tinted", quad(texture, {{0.2f, 0.7f}, {11, 13.3f}}, all, glass)},
        {"mirrored", quad(texture, middle, {{1, 1}, {0, 0}})},
        {"beyond the texture", quad(texture, middle, {{-1, -0.5f}, {2, 1.5f}})},
        {"beyond the picture", quad(texture, {{-300, -400}, {200, 500}})},
        {"turned", turned(quad(texture, middle, all, glass), 33)},
        {"turned by a quarter", turned(quad(texture, middle), 90)},
        {"turned gradient", turned(colored(quad(texture, middle), {red, blue, blue, red}), -140)},
        {"thinner than a pixel", turned(quad({}, {{-60, 0}, {60, 0.4f}}, all, glass), 20)},
        {"no parallelogram", moved(quad(texture, middle), {45, -70})},
        {"folded over", moved(quad({}, middle, all, glass), {-20, 30})},
        {"one pixel", quad(noise(1, 1), middle)},
        {"one column", turned(quad(noise(1, 9), middle), 10)},
        {"one row", quad(noise(9, 1), middle)},
        {"one row, turned", turned(quad(noise(9, 1), middle), 10)},
    };
    for (const auto& [name, figure] : cases)
        for (const Rect clip : {everywhere, Rect{{-7, -20}, {6, 30}}})
            for (const Color behind : {slate, Color{0, 0, 0, 0}, Color::fromBytes(255, 0, 0, 100)})
                EXPECT_LT(errorOf(listOf(figure, clip), behind), 3.5f) << name;
}

TEST_F(PixelPainterTest, WidgetsLookTheSameInAPictureThatThreadsShare) {
    picture = Texture(500, 1300);
    const auto plate = Node::make("plate")->add<Image>();
    // Leaves a margin of 10 pixels on each side, so the rounded corners and the background are
    // compared too.
    plate->node()->setSize({480, 1280});
    plate->color = glass;
    plate->round = 30;
    const auto text = Node::make("text")->add<Text>();
    text->text = "a<i>g</i>";
    text->size = 200;
    text->outline = true;
    text->lower = {1, 0, 0, 1};
    EXPECT_LT(errorOf(drawList(sceneTop())), 3.5f);
}

TEST_F(PixelPainterTest, TrianglesThatMeetCoverEachPixelOnce) {
    std::mt19937 random(3);
    for (const int parts : {2, 1000}) {  // of a pixel: with halves, many sides run through the middles
        Figure net{{}, {}, {}};
        const auto near = [&](int line) {
            // Points lie 20 apart and shift by less than 6, so no triangle turns over and the net
            // still reaches past the picture's edges. With 2 parts the shifts are halves such as
            // 0, 0.5 or 5.5.
            return line * 20 - 100 + static_cast<float>(random() % (6 * parts)) / parts;
        };
        for (int i = 0; i < 11 * 11; ++i) net.vertices.push_back({{near(i % 11), near(i / 11)}, {}, {1, 1, 1, 0.4f}});
        for (int i = 0; i < 10 * 10; ++i)
            for (const int corner : {0, 11, 12, 0, 12, 1}) net.indices.push_back(i / 10 * 11 + i % 10 + corner);
        // White at 0.4 over black is 102, or 0x66. A pixel left out would stay black, and one
        // painted twice would reach 0.64, so counting this one value finds both.
        EXPECT_EQ(std::ranges::count(paint(listOf(net), {0, 0, 0, 1}), 0xFF666666), std::ssize(picture.pixels));
    }
}

TEST_F(PixelPainterTest, WhatMakesNoSenseIsLeftOut) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN(), endless = std::numeric_limits<float>::infinity();
    const auto nothing = paint({}), plain = paint(listOf(quad({}, middle)));
    const auto texture = noise(8, 8);

    // One bad index drops the whole figure, even where its first triangle is sound. The quad has
    // four vertices, so 4 is one too far; two indices make no triangle, and 1, 1, 1 has no area.
    for (const std::vector<int>& indices : {std::vector{0, 1, 4}, {0, 1, 2, 0, 2, -1}, {0, 1}, {1, 1, 1}, {}})
        EXPECT_EQ(paint(listOf({texture, quad({}, middle).vertices, indices})), nothing);
    for (const float place : {nan, endless, -endless})
        EXPECT_EQ(paint(listOf(moved(quad(texture, middle), {place, 0}))), nothing);
    EXPECT_EQ(paint(listOf(quad(texture, middle, {}, {nan, nan, nan, nan}))), nothing);
    // A clip that is not a number sets no limit.
    EXPECT_EQ(paint(listOf(quad({}, middle), {{nan, nan}, {nan, nan}})), plain);

    const auto torn = noise(8, 8);
    torn->pixels.resize(10);
    // The size promises more pixels than there are, or there are none at all: such a figure
    // appears in its plain colour, as if it had no texture.
    for (const Shared<Texture>& broken : {torn, noise(0, 0), noise(5, 0)})
        EXPECT_EQ(paint(listOf(quad(broken, middle))), plain);

    // what is huge still covers the picture, and any place in a texture is one of its pixels
    std::ranges::fill(texture->pixels, 0xFFFFFFFF);
    // The products of such coordinates overflow a float: 1e30 squared is 1e60. As the texture is
    // white all over, the count tests the coverage and not which texture pixel was taken.
    for (const float far : {1e5f, 1e10f, 1e30f})
        for (const float uv : {1.0f, -1e30f, endless, nan})
            for (const float degrees : {0, 30}) {
                paint(listOf(turned(quad(texture, {{-far, -far}, {far, far}}, {{0, 0}, {uv, uv}}), degrees)));
                EXPECT_EQ(std::ranges::count(picture.pixels, 0xFFFFFFFF), std::ssize(picture.pixels))
                    << far << " " << uv << " " << degrees;
            }
}

// Under the sanitizers it also proves that nothing is read outside of a texture.
TEST_F(PixelPainterTest, RandomFiguresShowOnlyTheirTextureAndOnlyInTheirClip) {
    constexpr float endless = std::numeric_limits<float>::infinity();
    constexpr float wild[]{0, 1, 1e-30f, 1e-4f, 3e4f, -2e7f, 1e19f, -3e38f, endless, -endless, NAN};
    constexpr int sides[]{1, 2, 3, 4, 5, 7, 8, 13, 64, 67};
    constexpr std::uint32_t black = 0xFF000000, green = 0xFF00FF00;
    std::mt19937 random(11);
    const auto below = [&](int end) { return static_cast<int>(random() % end); };
    const auto number = [&](float reach) {
        // About one number in 16 is an extreme one; the others are even steps between -reach and
        // reach, both included.
        return below(16) == 0 ? wild[below(std::size(wild))] : reach * (below(2049) - 1024) / 1024;
    };
    const auto rect = [&](float reach) { return Rect{{number(reach), number(reach)}, {number(reach), number(reach)}}; };

    for (int round = 0; round < 3000; ++round) {
        picture = Texture(1 + below(70), 1 + below(140));
        const auto texture = std::make_shared<Texture>(sides[below(std::size(sides))], sides[below(std::size(sides))]);
        std::ranges::fill(texture->pixels, green);
        const Float2 size(texture->width, texture->height);
        Rect place = rect(80), area = rect(1.5f);
        if (below(3) == 0) {  // in its own size, on whole pixels, and up to a little beyond its ends
            // The first column runs from -1 to the texture's width, so the part may begin just
            // before the texture or end well past it, while one texture pixel still meets one
            // picture pixel.
            const Float2 first(below(size.x + 2) - 1, below(size.y)), count(1 + below(size.x), 1 + below(size.y));
            place = {view().pixels * -0.5f, view().pixels * -0.5f + count};
            area = {{first.x / size.x, first.y / size.y}, {(first.x + count.x) / size.x, (first.y + count.y) / size.y}};
        }
        Figure figure = quad(texture, place, area);
        if (below(3) == 0) figure = turned(figure, number(180));
        if (below(4) == 0) figure = moved(figure, rect(80).low);
        if (below(4) == 0) figure.vertices[1].color = {number(2), number(2), number(2), number(2)};
        const Rect clip = below(2) == 0 ? everywhere : rect(60);

        paint(listOf(figure, clip), unpacked(black));
        for (int i = 0; i < std::ssize(picture.pixels); ++i) {
            const Float2 at = Float2(i % picture.width + 0.5f, i / picture.width + 0.5f) - view().pixels * 0.5f;
            // Centres within 0.01 of the clip's edge are excused, since rounding may decide them
            // either way. Comparisons with NaN are false, so such a clip leaves nothing outside.
            const bool outside = clip.low.x - at.x > 0.01f || at.x - clip.high.x > 0.01f || clip.low.y - at.y > 0.01f ||
                                 at.y - clip.high.y > 0.01f;
            // Outside the clip the pixel must still be exactly black. Inside, the mask ignores the
            // green byte alone: a texture of pure green can't bring in red or blue under any tint,
            // and alpha has to stay full.
            if ((picture.pixels[i] & (outside ? ~0u : 0xFFFF00FF)) != black) FAIL() << "round " << round;
        }
    }
}

TEST_F(PixelPainterTest, ATextureMayChangeOrGoWhileItsFiguresWait) {
    struct Meddler : Renderer {
        std::function<void()> meddle;
        void draw(Brush&) override { meddle(); }
    };
    // It sits on the figure's node and is drawn after it, so it acts when the figure has been
    // handed over but its pixels are still to be made.
    const auto meddler = renderer->node()->add<Meddler>();
    Shared<Texture>& texture = renderer->figure.texture;
    const auto paintedWith = [&](std::function<void()> meddle) {
        meddler->meddle = std::move(meddle);
        // A new texture each time keeps one meddling from reaching into the next, and equal noise
        // keeps the results comparable.
        return paint(listOf(quad(noise(32, 32), middle)));
    };
    const support::LogLines log;
    const auto nothing = paint({}), undisturbed = paintedWith([] {});
    // This drops the figure's own reference, so the painter has to hold one until it is done.
    EXPECT_EQ(paintedWith([&] { texture = nullptr; }), undisturbed);
    EXPECT_EQ(paintedWith([] { throw Error("no paint left"); }), undisturbed);
    EXPECT_EQ(paintedWith([&] { texture->pixels = std::vector<std::uint32_t>(4); }), nothing);
    // The new content is sound in itself, but no longer what the figure was drawn with, so the
    // figure is left out. So is one whose pixels no longer fit its size.
    EXPECT_EQ(paintedWith([&] { *texture = *noise(1, 5); }), nothing);
}

}  // namespace
}  // namespace tarnhold::engine
