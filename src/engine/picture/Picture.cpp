#include "engine/picture/Picture.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "core/Error.h"
#include "core/Log.h"
#include "engine/Node.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Screen.h"

namespace tarnhold::engine {
namespace {

std::vector<std::string> captures;
std::vector<Ref<Camera>> cameras;  // those that are active, and some that have been

std::uint32_t packed(Color c) {
    const auto byte = [](float part) { return static_cast<std::uint32_t>(part * 255 + 0.5f); };
    return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}
Color unpacked(std::uint32_t c) {
    const auto part = [&](int shift) { return static_cast<float>(c >> shift & 0xFF) * (1.0f / 255); };
    return {part(0), part(8), part(16), part(24)};
}

// The four pixels around the point, by their nearness.
Color sample(const Texture& texture, Float2 uv) {
    const float x = uv.x * static_cast<float>(texture.width) - 0.5f,
                y = uv.y * static_cast<float>(texture.height) - 0.5f;
    const int left = static_cast<int>(std::floor(x)), low = static_cast<int>(std::floor(y));
    const float right = x - static_cast<float>(left), up = y - static_cast<float>(low);
    const auto at = [&](int column, int row) {
        column = std::clamp(column, 0, texture.width - 1), row = std::clamp(row, 0, texture.height - 1);
        return unpacked(texture.pixels[static_cast<std::size_t>(row) * static_cast<std::size_t>(texture.width) +
                                       static_cast<std::size_t>(column)]);
    };
    const Color lower = at(left, low) * (1 - right) + at(left + 1, low) * right;
    const Color upper = at(left, low + 1) * (1 - right) + at(left + 1, low + 1) * right;
    return lower * (1 - up) + upper * up;
}

// Fills pixels whose centre lies in a triangle. Of two triangles with a common side, one gets each pixel on it.
class PixelPainter : public Painter {
public:
    explicit PixelPainter(Texture& target) : _target(target) {}

private:
    static constexpr int steps = 16;  // of a pixel, in which corners are placed
    struct Point {
        std::int64_t x, y;
    };
    static std::int64_t side(Point a, Point b, Point p) {
        return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x);
    }
    // The pixels on a left or upper side belong to the triangle.
    static std::int64_t bias(Point a, Point b) { return b.y < a.y || (b.y == a.y && b.x > a.x) ? 0 : -1; }

    void fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
              const Rect& clip) override {
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
            triangle(
                texture.get(),
                {&vertices[static_cast<std::size_t>(indices[i])], &vertices[static_cast<std::size_t>(indices[i + 1])],
                 &vertices[static_cast<std::size_t>(indices[i + 2])]},
                clip);
    }

    void triangle(const Texture* texture, std::array<const Vertex*, 3> corners, const Rect& clip) {
        std::array<Point, 3> at;
        const auto place = [&] {
            for (std::size_t i = 0; i < 3; ++i)
                at[i] = {std::llround(std::clamp(corners[i]->position.x, -1e6f, 1e6f) * steps),
                         std::llround(std::clamp(corners[i]->position.y, -1e6f, 1e6f) * steps)};
        };
        place();
        std::int64_t area = side(at[0], at[1], at[2]);
        if (area == 0) return;
        if (area < 0) {
            std::swap(corners[1], corners[2]);
            place();
            area = -area;
        }
        Rect box{corners[0]->position, corners[0]->position};
        box.include(corners[1]->position);
        box.include(corners[2]->position);
        box = Rect::common(box, clip);
        const int left = static_cast<int>(box.low.x), right = static_cast<int>(std::ceil(box.high.x));
        const int top = static_cast<int>(box.low.y), bottom = static_cast<int>(std::ceil(box.high.y));
        const std::array<std::int64_t, 3> biases{bias(at[1], at[2]), bias(at[2], at[0]), bias(at[0], at[1])};
        for (int y = top; y < bottom; ++y) {
            for (int x = left; x < right; ++x) {
                const Point p{x * steps + steps / 2, y * steps + steps / 2};
                const std::array<std::int64_t, 3> parts{side(at[1], at[2], p), side(at[2], at[0], p),
                                                        side(at[0], at[1], p)};
                if (parts[0] + biases[0] < 0 || parts[1] + biases[1] < 0 || parts[2] + biases[2] < 0) continue;
                Color color{0, 0, 0, 0};
                Float2 uv;
                for (std::size_t i = 0; i < 3; ++i) {
                    const float share = static_cast<float>(parts[i]) / static_cast<float>(area);
                    color = color + corners[i]->color * share;
                    uv = uv + corners[i]->uv * share;
                }
                if (texture && !texture->pixels.empty()) {
                    const Color picture = sample(*texture, uv);
                    color = {color.r * picture.r, color.g * picture.g, color.b * picture.b, color.a * picture.a};
                }
                blend(x, y, color);
            }
        }
    }

    void blend(int x, int y, Color color) {
        if (color.a <= 0) return;
        std::uint32_t& pixel =
            _target.pixels[static_cast<std::size_t>(_target.height - 1 - y) * static_cast<std::size_t>(_target.width) +
                           static_cast<std::size_t>(x)];
        const Color below = unpacked(pixel);
        const float alpha = color.a + below.a * (1 - color.a);
        const Color mixed = lerp(below, color, color.a / alpha);
        pixel = packed({mixed.r, mixed.g, mixed.b, alpha});
    }

    Texture& _target;
};

Shared<Texture> draw(Float2 pixels, Color behind, std::span<const Drawn> list, Painter::View view) {
    view.pixels = {std::max(1.0f, std::round(pixels.x)), std::max(1.0f, std::round(pixels.y))};
    const auto picture = std::make_shared<Texture>(static_cast<int>(view.pixels.x), static_cast<int>(view.pixels.y));
    std::fill(picture->pixels.begin(), picture->pixels.end(), packed(behind));
    PixelPainter(*picture).paint(list, view);
    return picture;
}

// Each pixel becomes the mean of those around it, first along the rows, then along the columns.
void soften(Texture& texture, int reach) {
    const auto along = [&](int lines, int length, int line_step, int step) {
        std::vector<Color> before(static_cast<std::size_t>(length));
        for (int line = 0; line < lines; ++line) {
            const auto at = [&](int i) -> std::uint32_t& {
                return texture.pixels[static_cast<std::size_t>(line * line_step + i * step)];
            };
            for (int i = 0; i < length; ++i) before[static_cast<std::size_t>(i)] = unpacked(at(i));
            for (int i = 0; i < length; ++i) {
                Color sum{0, 0, 0, 0};
                for (int near = i - reach; near <= i + reach; ++near)
                    sum = sum + before[static_cast<std::size_t>(std::clamp(near, 0, length - 1))];
                at(i) = packed(sum * (1.0f / static_cast<float>(2 * reach + 1)));
            }
        }
    };
    along(texture.height, texture.width, texture.width, 1);
    along(texture.width, texture.height, 1, texture.width);
}

}  // namespace

Shared<Texture> drawPicture() {
    return snapScreen(1);
}

Shared<Texture> snapScreen(float scale, int blur) {
    Painter::View view = Painter::screen();
    view.per_unit *= scale;
    const auto picture = draw(view.pixels * scale, backdrop, drawList(sceneTop()), view);
    if (blur > 0) soften(*picture, blur);
    return picture;
}

void Camera::onEnabled() {
    if (std::find(cameras.begin(), cameras.end(), Ref(this)) == cameras.end()) cameras.push_back(this);
}

void drawCameras() {
    std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera || !camera->active(); });
    for (const Ref<Camera>& camera : std::vector(cameras)) {
        if (!camera || !camera->target) continue;
        Texture& target = *camera->target;
        const Float2 pixels{static_cast<float>(target.width), static_cast<float>(target.height)};
        const Painter::View view{{}, pixels, pixels.y / (2 * std::max(camera->half_height, 0.01f))};
        target.pixels = draw(pixels, camera->background, drawList(*camera->node()), view)->pixels;
        target.upload();
    }
}

void savePicture(const std::string& file) {
    const Shared<Texture> picture = drawPicture();
    std::vector<std::uint32_t> rows;  // from the top
    const auto width = static_cast<std::size_t>(picture->width);
    for (auto end = picture->pixels.end(); end != picture->pixels.begin(); end -= picture->width)
        rows.insert(rows.end(), end - picture->width, end);
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
        rows.data(), picture->width, picture->height, 32, static_cast<int>(width * 4), SDL_PIXELFORMAT_RGBA32);
    const bool written = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    const std::string reason = written ? "" : SDL_GetError();
    SDL_FreeSurface(surface);
    if (!written) throw Error("The picture " + file + " can't be written: " + reason);
}

void captureScreen(const std::string& file) {
    captures.push_back(file);
}

void writeCaptures() {
    for (const std::string& file : std::exchange(captures, {})) guarded("captureScreen", [&] { savePicture(file); });
}

}  // namespace tarnhold::engine
