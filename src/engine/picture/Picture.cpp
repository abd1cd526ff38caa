/*
 * Draws scenes, parts of them and camera views into textures with a PixelPainter, and writes
 * pictures as PNG files. The snapshot functions and drawCameras() build a view and a draw list and
 * share draw(). Two lists live here between calls: captureScreen() queues file names until
 * writeCaptures() saves them, and cameras enter when enabled and are dropped by drawCameras() once
 * inactive. drawAhead() produces no picture but has the drawings made that a later one needs.
 */
#include "engine/picture/Picture.h"

#include <SDL2/SDL_image.h>

#include <algorithm>

#include "core/base/Error.h"
#include "core/base/Log.h"
#include "core/math/IntFloat.h"
#include "engine/drawings/RasterCache.h"
#include "engine/objects/Scene.h"
#include "engine/picture/Camera.h"
#include "engine/picture/PixelPainter.h"
#include "engine/picture/Screen.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

std::vector<std::string> captures;
std::vector<Ref<Camera>> cameras;  // those that are active, and some that have been

Shared<Texture> draw(Float2 pixels, Color behind, std::span<const Drawn> list, const Painter::View& view) {
    // Rounds to whole pixels and keeps at least one: a length of 0.3 still gives a side of 1.
    const auto side = [](float length) { return std::clamp(toInt32(length + 0.5f), 1, Texture::longest_side); };
    const auto picture = std::make_shared<Texture>(side(pixels.x), side(pixels.y));
    PixelPainter().paintInto(PixelPainter::Target::of(*picture), behind, list, view);
    return picture;
}

// Each pixel becomes the mean of those around it, first along the rows, then along the columns.
void soften(Texture& texture, int reach) {
    // One walk serves both directions: along a row the next pixel is 1 away, along a column a
    // whole width.
    const auto along = [&](int lines, int length, int line_step, int step) {
        // The results overwrite the texture, so the means are taken from a copy of the line.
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

Shared<Texture> snapScreen(float scale, int blur, Ref<Node> without) {
    Painter::View view = Painter::screen();
    // The units shrink or grow with the picture: at 0.5, a screen 1920 wide gives 960 pixels and a
    // unit covers half as many.
    view.per_unit *= scale;
    // Blurring hides the difference, so drawings of another size will do.
    view.rough = blur > 0;
    Shared<Texture> picture;
    scene().draw([&] { picture = draw(view.pixels * scale, backdrop, drawList(sceneTop(), without.get()), view); });
    if (blur > 0) soften(*picture, blur);
    return picture;
}

// The background is fully transparent, so only what lies at or below the node is in the picture.
Shared<Texture> snapBelow(const Node& top, float scale) {
    Painter::View view = Painter::screen();
    view.per_unit *= scale;
    view.rough = scale < 1;
    return draw(view.pixels * scale, {0, 0, 0, 0}, drawList(top), view);
}

void drawAhead(const Node& top) {
    // Painting with it runs each visible piece's draw(), which asks for its drawings, but fills no
    // pixel.
    struct Nowhere : Painter {
        void fill(const Shared<Texture>&, std::span<const Vertex>, std::span<const int>, const Rect&) override {}
    };
    std::vector<Drawn> list;
    for (const Ref<Drawable>& what : top.below<Drawable>(Inactive::skip)) {
        const Node& node = *what->node();
        const Float3 origin = node.worldPosition();
        // toWorld() includes the node's position, which has to be taken off to leave the axis: at
        // x = 5 with scale 2, 7 - 5 gives 2.
        const auto axis = [&](Float3 way) { return node.toWorld(way) - origin; };
        Drawn& drawn = list.emplace_back();
        drawn.what = what.get();
        drawn.placement = {axis({1, 0, 0}), axis({0, 1, 0}), axis({0, 0, 1}), origin};
    }
    ofPackage<RasterCache>().drawAhead([&] { Nowhere().paint(list); });
}

void Camera::onEnabled() {
    // A camera that was disabled and enabled again may still be in the list and must not be drawn
    // twice.
    if (std::find(cameras.begin(), cameras.end(), Ref(this)) == cameras.end()) cameras.push_back(this);
}

void drawCameras() {
    std::erase_if(cameras, [](const Ref<Camera>& camera) { return !camera || !camera->active(); });
    // Goes through a copy, so that a camera enabled meanwhile can't invalidate the loop.
    for (const Ref<Camera>& camera : std::vector(cameras)) {
        if (!camera || !camera->target) continue;
        Texture& target = *camera->target;
        const Float2 pixels{static_cast<float>(target.width), static_cast<float>(target.height)};
        // A target 200 pixels high with a half height of 5 gets 20 pixels per unit. The lower
        // limit prevents a division by zero.
        const Painter::View view{{}, pixels, pixels.y / (2 * std::max(camera->half_height, 0.01f))};
        target.pixels = std::move(draw(pixels, camera->background, drawList(*camera->node()), view)->pixels);
        target.upload();
    }
}

void savePicture(const std::string& file) {
    const Shared<Texture> picture = drawPicture();
    std::vector<std::uint32_t> rows;  // from the top
    const auto width = static_cast<std::size_t>(picture->width);
    // The texture's last row is the top one, so the rows are copied from the end backwards.
    for (auto end = picture->pixels.end(); end != picture->pixels.begin(); end -= picture->width)
        rows.insert(rows.end(), end - picture->width, end);
    // The surface uses the memory of rows without copying it, so rows must live until the surface
    // is freed.
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
        rows.data(), picture->width, picture->height, 32, static_cast<int>(width * 4), SDL_PIXELFORMAT_RGBA32);
    const bool written = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    // Read before the surface is freed, so that no later SDL call can replace the message.
    const std::string reason = written ? "" : SDL_GetError();
    SDL_FreeSurface(surface);
    if (!written) throw Error("The picture " + file + " can't be written: " + reason);
}

void captureScreen(const std::string& file) {
    captures.push_back(file);
}

void writeCaptures() {
    // The queue is emptied before writing, so names added meanwhile wait for the next call.
    for (const std::string& file : std::exchange(captures, {})) guarded("captureScreen", [&] { savePicture(file); });
}

}  // namespace tarnhold::engine
