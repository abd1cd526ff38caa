#include "engine/drawings/RasterCache.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <utility>

#include "core/base/Log.h"
#include "engine/drawings/Drawing.h"
#include "engine/drawings/Palette.h"
#include "engine/picture/Cores.h"
#include "engine/picture/Pictures.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

constexpr float sizes_per_doubling = 4;  // what grows or shrinks shares a few textures
constexpr float longest_raster = 2048, coarsest = 0.1f;
constexpr int least_strip = 60'000;      // in pixels
constexpr int pixels_per_core = 10'000;  // to start it for fewer takes longer than to make them here

// A drawing on its way to pixels. A large one is made in strips, side by side.
struct Raster {
    struct Strip {
        int top, height;
        Shared<Texture> texture;
    };
    std::string shapes;  // in pixels
    int width = 0, height = 0;
    std::vector<Strip> strips;
    Shared<Texture> texture;

    Raster(const Drawing& drawing, int step, const std::string& team) {
        const float scale = std::exp2(static_cast<float>(step) / sizes_per_doubling);
        width = static_cast<int>(std::ceil(drawing.size.x * scale));
        height = static_cast<int>(std::ceil(drawing.size.y * scale));
        const auto stretch = [](int pixels, float units) { return std::to_string(static_cast<float>(pixels) / units); };
        shapes = "<g transform=\"scale(" + stretch(width, drawing.size.x) + " " + stretch(height, drawing.size.y) +
                 ")\">" + (team.empty() ? drawing.shapes : recolored(drawing.shapes, team).value_or(drawing.shapes)) +
                 "</g>";
    }

    void cut(int pixels_in_strip) {
        const int rows = pixels_in_strip / width + 1;
        for (int top = 0; top < height; top += rows) strips.push_back({top, std::min(rows, height - top), nullptr});
    }
    void make(Strip& strip) {
        strip.texture =
            readTexture("<svg width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(strip.height) +
                        "\"><g transform=\"translate(0 " + std::to_string(-strip.top) + ")\">" + shapes + "</g></svg>");
        if (!strip.texture) strip.texture = std::make_shared<Texture>(width, strip.height);
        if (&strip == &strips.front())  // the room for all, while others are still at work
            texture = strips.size() == 1 ? strip.texture : std::make_shared<Texture>(width, height);
    }
    void join() {
        if (strips.size() == 1) return;
        for (const Strip& strip : strips)
            std::ranges::copy(strip.texture->pixels,
                              texture->pixels.begin() + std::ptrdiff_t{height - strip.top - strip.height} * width);
    }
};

std::size_t bytesOf(const Texture& texture) {
    return texture.pixels.size() * sizeof(std::uint32_t);
}

}  // namespace

Shared<Texture> RasterCache::get(const Shared<const Drawing>& drawing, float pixels_per_unit, std::string_view team) {
    const float finest = longest_raster / std::max(drawing->size.x, drawing->size.y);
    const float wanted = std::min(pixels_per_unit > coarsest ? pixels_per_unit : coarsest, finest);
    const float step = std::ceil(std::log2(wanted) * sizes_per_doubling - 0.01f);
    const Key key{drawing.get(), static_cast<int>(step), team};
    if (const auto known = _entries.find(key); known != _entries.end()) {
        _newest_first.splice(_newest_first.begin(), _newest_first, known->second);
        return known->second->texture;
    }
    if (_awaited) {
        _awaited->emplace(key, drawing);
        return Texture::white();
    }
    make({{key, drawing}});
    return _newest_first.front().texture;
}

void RasterCache::drawWithAll(const std::function<void()>& draw) {
    takeFinished();
    Missing missing = missingIn(draw);
    if (missing.empty()) return;
    make(std::move(missing));
    draw();
}

void RasterCache::drawAhead(const std::function<void()>& draw) {
    for (const auto& [key, drawing] : missingIn(draw)) {
        if (_coming.contains(key)) continue;
        const auto& [address, step, team] = key;
        auto texture = std::async(std::launch::async, [raster = Raster(*drawing, step, team)]() mutable {
            raster.cut(raster.width * raster.height);
            raster.make(raster.strips.front());
            return raster.texture;
        });
        _coming.emplace(key, Coming{drawing, std::move(texture)});
    }
}

RasterCache::Missing RasterCache::missingIn(const std::function<void()>& draw) {
    _awaited.emplace();
    draw();
    return *std::exchange(_awaited, std::nullopt);
}

void RasterCache::make(Missing missing) {
    std::erase_if(missing, [&](const auto& entry) { return take(entry.first); });
    std::vector<Raster> rasters;
    int pixels = 0;
    for (const auto& [key, drawing] : missing) {
        const auto& [address, step, team] = key;
        const Raster& raster = rasters.emplace_back(*drawing, step, team);
        pixels += raster.width * raster.height;
    }
    std::vector<std::pair<Raster*, Raster::Strip*>> strips;
    for (Raster& raster : rasters) {
        raster.cut(std::max(pixels / coreCount(), least_strip));  // few, since each reads all shapes
        for (Raster::Strip& strip : raster.strips) strips.emplace_back(&raster, &strip);
    }
    std::atomic<std::size_t> next = 0;
    onCores(1 + pixels / pixels_per_core, [&] {
        for (std::size_t number = next++; number < strips.size(); number = next++)
            strips[number].first->make(*strips[number].second);
    });

    auto raster = rasters.begin();
    for (const auto& [key, drawing] : missing) {
        raster->join();
        add(key, drawing, raster++->texture);
    }
    forgetOldest();
}

void RasterCache::add(const Key& key, const Shared<const Drawing>& drawing, const Shared<Texture>& texture) {
    _newest_first.push_front({key, drawing, texture});
    _entries[key] = _newest_first.begin();
    _bytes += bytesOf(*texture);
}

// Waits for it. One that failed is made like any other.
bool RasterCache::take(const Key& key) {
    auto coming = _coming.extract(key);
    return coming && guarded("a drawing made ahead", [&] {
               auto& [drawing, texture] = coming.mapped();
               add(key, drawing, texture.get());
           });
}

void RasterCache::takeFinished() {
    if (_coming.empty()) return;
    std::vector<Key> finished;
    for (const auto& [key, coming] : _coming)
        if (coming.texture.wait_for(std::chrono::seconds(0)) == std::future_status::ready) finished.push_back(key);
    for (const Key& key : finished) take(key);
    forgetOldest();
}

void RasterCache::forgetOldest() {
    for (; _bytes > _budget && _newest_first.size() > 1; _newest_first.pop_back()) {
        _bytes -= bytesOf(*_newest_first.back().texture);
        _entries.erase(_newest_first.back().key);
    }
}

Shared<Texture> Sprite::textureFor(float pixels_per_unit, std::string_view team) const {
    return drawing ? ofPackage<RasterCache>().get(drawing, pixels_per_unit, team) : texture;
}

}  // namespace tarnhold::engine
