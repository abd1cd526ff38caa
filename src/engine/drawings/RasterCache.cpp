#include "engine/drawings/RasterCache.h"

#include <algorithm>
#include <cmath>

#include "engine/drawings/Drawing.h"
#include "engine/drawings/Palette.h"
#include "engine/picture/Pictures.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

constexpr float sizes_per_doubling = 4;  // what grows or shrinks shares a few textures
constexpr float longest_raster = 2048, coarsest = 0.1f;

Shared<Texture> rasterize(const Drawing& drawing, float scale, std::string_view team) {
    const float width = std::ceil(drawing.size.x * scale), height = std::ceil(drawing.size.y * scale);
    const std::string shapes = team.empty() ? drawing.shapes : recolored(drawing.shapes, team).value_or(drawing.shapes);
    const auto texture = readTexture("<svg width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) +
                                     "\"><g transform=\"scale(" + std::to_string(width / drawing.size.x) + " " +
                                     std::to_string(height / drawing.size.y) + ")\">" + shapes + "</g></svg>");
    return texture ? texture : Texture::white();
}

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
    const Shared<Texture> made = rasterize(*drawing, std::exp2(step / sizes_per_doubling), team);
    _newest_first.push_front({key, drawing, made});
    _entries[key] = _newest_first.begin();
    for (_bytes += bytesOf(*made); _bytes > _budget && _newest_first.size() > 1; _newest_first.pop_back()) {
        _bytes -= bytesOf(*_newest_first.back().texture);
        _entries.erase(_newest_first.back().key);
    }
    return made;
}

Shared<Texture> Sprite::textureFor(float pixels_per_unit, std::string_view team) const {
    return drawing ? ofPackage<RasterCache>().get(drawing, pixels_per_unit, team) : texture;
}

}  // namespace tarnhold::engine
