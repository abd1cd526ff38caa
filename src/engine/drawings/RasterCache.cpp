/*
 * Turns drawings into textures and keeps them within a budget of bytes. A request is rounded to a
 * size step and looked up; failing that, another size may serve, or it is noted while requests are
 * being listed, or made at once. drawWithAll runs the caller's code to list what lacks, makes that
 * in strips on several cores and runs the code again, while drawAhead starts a thread for each.
 * Those threads work on their own Raster and hand over a future; the maps and the list are changed
 * by the calling thread.
 */
#include "engine/drawings/RasterCache.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <deque>
#include <limits>
#include <mutex>
#include <utility>

#include "core/base/Log.h"
#include "engine/drawings/Drawing.h"
#include "engine/drawings/Edges.h"
#include "engine/drawings/Palette.h"
#include "engine/objects/FieldTypes.h"
#include "engine/picture/Cores.h"
#include "engine/picture/Pictures.h"
#include "engine/scene/FieldValue.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {
namespace {

constexpr int sizes_per_doubling = 4;  // what grows or shrinks shares a few textures
constexpr float longest_raster = 2048, coarsest = 0.1f;
constexpr int least_strip = 60'000;      // in pixels
constexpr int pixels_per_core = 10'000;  // to start it for fewer takes longer than to make them here

// A drawing on its way to pixels. A large one is made in strips, side by side.
class Raster {
public:
    int width = 0, height = 0;

    Raster(const Drawing& drawing, int step, const Coat& coat) {
        // Step 4 gives scale 2, step 2 gives 1.41 and step -4 gives 0.5.
        const float scale = std::exp2(static_cast<float>(step) / sizes_per_doubling);
        width = static_cast<int>(std::ceil(drawing.size.x * scale));
        height = static_cast<int>(std::ceil(drawing.size.y * scale));
        _rounding = drawing.rounding * scale;
        if (coat.rim > 0) {
            _rim = coat.rim * scale;
            _rim_color = lerp(valueOf<Color>(JsonValue(coat.team)), valueOf<Color>(JsonValue(coat.team + "+")), 0.5f);
        }
        // Sides are rounded up to whole pixels, so each axis gets its own factor to fill them: 33
        // units at scale 1.41 become 47 pixels, stretched by 1.424.
        const auto stretch = [](int pixels, float units) { return std::to_string(static_cast<float>(pixels) / units); };
        _shapes = "<g transform=\"scale(" + stretch(width, drawing.size.x) + " " + stretch(height, drawing.size.y) +
                  ")\">" +
                  (coat.team.empty() ? drawing.shapes : recolored(drawing.shapes, coat.team).value_or(drawing.shapes)) +
                  "</g>";
    }

    // The SVG is only as high as the strip, and the shapes move up by `top`, so that this row of
    // the drawing becomes its first.
    void make(int top, int rows) {
        readStrip("<svg width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(rows) +
                      "\"><g transform=\"translate(0 " + std::to_string(-top) + ")\">" + _shapes + "</g></svg>",
                  top, [this]() -> Texture& { return *texture(); });
    }
    // Once all strips are made.
    void finish() {
        // Corners before the rim, which then follows the rounded outline.
        if (_rounding > 0) cutCorners(*texture(), _rounding);
        if (_rim > 0) addRim(*texture(), _rim, _rim_color);
    }
    const Shared<Texture>& texture() {
        // Strips on several cores may ask for it at the same time, and must all get the same
        // texture.
        std::call_once(_has_texture, [&] { _texture = std::make_shared<Texture>(width, height); });
        return _texture;
    }

private:
    std::string _shapes;  // in pixels, like all here
    float _rounding = 0, _rim = 0;
    Color _rim_color;
    std::once_flag _has_texture;
    Shared<Texture> _texture;
};

bool isSameDrawing(const auto& key, const auto& other) {
    return std::get<0>(key) == std::get<0>(other) && std::get<1>(key) == std::get<1>(other);
}

std::size_t bytesOf(const Texture& texture) {
    return texture.pixels.size() * sizeof(std::uint32_t);
}

}  // namespace

Shared<Texture> RasterCache::get(const Shared<const Drawing>& drawing, float pixels_per_unit, const Coat& coat) {
    const float finest = longest_raster / std::max(drawing->size.x, drawing->size.y);
    // Written as a comparison so that NaN becomes the coarsest too, not only zero or less. The
    // limits apply before the step is rounded up, so a raster may exceed them by almost a fifth.
    const float wanted = std::min({pixels_per_unit > coarsest ? pixels_per_unit : coarsest, finest, drawing->detail});
    // Rounds up, to be fine enough: 3 pixels per unit give 6.34 and so step 7, a scale of 3.36.
    // The 0.01 keeps a tiny float error above a step from reaching the next.
    const float step = std::ceil(std::log2(wanted) * sizes_per_doubling - 0.01f);
    const Key key{drawing.get(), coat, static_cast<int>(step)};
    if (const auto known = _entries.find(key); known != _entries.end()) {
        // A splice leaves iterators valid, so those in _entries still point to their entries.
        _newest_first.splice(_newest_first.begin(), _newest_first, known->second);
        return known->second->texture;
    }
    if (const Shared<Texture> other = otherSize(key, drawing)) return other;
    // Only listed for now; the white texture stands in until the caller draws again.
    if (_awaited) {
        _awaited->emplace(key, drawing);
        return Texture::white();
    }
    // Adding puts it at the front, and forgetOldest keeps at least one entry, so the front is the
    // one asked for.
    make({{key, drawing}});
    return _newest_first.front().texture;
}

void RasterCache::drawWithAll(const std::function<void()>& draw, const Judge& judge) {
    // Before the listing, so that what threads have finished counts as there.
    takeFinished();
    _judge = judge ? &judge : nullptr;
    if (Missing missing = missingIn(draw); !missing.empty()) {
        // If the budget has already pushed some of these out, the second run makes them one by one
        // in get.
        make(std::move(missing));
        draw();
    }
    _judge = nullptr;
}

void RasterCache::drawAhead(const std::function<void()>& draw) {
    for (const auto& [key, drawing] : missingIn(draw))
        if (!_coming.contains(key)) makeAhead(key, drawing);
}

void RasterCache::makeAhead(const Key& key, const Shared<const Drawing>& drawing) {
    const auto& [address, coat, step] = key;
    // The Raster has its own copy of the shapes, so the thread doesn't need the drawing.
    const auto raster = std::make_shared<Raster>(*drawing, step, coat);  // here, since it reads the palette
    auto texture = std::async(std::launch::async, [raster] {
        raster->make(0, raster->height);
        raster->finish();
        return raster->texture();
    });
    // Callers first check that the key isn't coming yet: a future of std::async that is thrown
    // away blocks until its thread ends.
    _coming.emplace(key, Coming{drawing, std::move(texture)});
}

// Rather a finer one, and none that is more than twice as coarse.
Shared<Texture> RasterCache::otherSize(const Key& key, const Shared<const Drawing>& drawing) {
    if (!_judge) return nullptr;
    const auto& [address, coat, step] = key;
    auto chosen = _entries.end();
    Serves serves = Serves::no;
    // Keys sort by drawing, coat and then step, so sizes run from coarse to fine. For step 8 it
    // tries 4 to 7, keeping the last that serves, and then takes the first finer one that does.
    for (auto next = _entries.lower_bound({address, coat, step - sizes_per_doubling});
         next != _entries.end() && isSameDrawing(next->first, key); ++next) {
        const Serves answer = (*_judge)(*next->second->texture);
        if (answer == Serves::no) continue;
        chosen = next;
        serves = answer;
        if (next->first > key) break;
    }
    if (serves == Serves::no) return nullptr;
    if (serves == Serves::meanwhile) makeMeanwhile(key, drawing);
    _newest_first.splice(_newest_first.begin(), _newest_first, chosen->second);
    return chosen->second->texture;
}

// What changes its size quickly is made again only once the last one is there.
void RasterCache::makeMeanwhile(const Key& key, const Shared<const Drawing>& drawing) {
    const auto& [address, coat, step] = key;
    // The smallest int sorts before the other steps, so this finds a coming raster of whatever
    // size.
    const auto next = _coming.lower_bound({address, coat, std::numeric_limits<int>::min()});
    const bool is_coming = next != _coming.end() && isSameDrawing(next->first, key);
    if (!is_coming && std::ssize(_coming) < coreCount()) makeAhead(key, drawing);
}

RasterCache::Missing RasterCache::missingIn(const std::function<void()>& draw) {
    _awaited.emplace();
    draw();
    return *std::exchange(_awaited, std::nullopt);
}

void RasterCache::make(Missing missing) {
    // What is already coming is waited for rather than made twice.
    std::erase_if(missing, [&](const auto& entry) { return take(entry.first); });
    // A deque, since a once_flag can't be moved and the strips hold pointers that must stay valid
    // while it grows.
    std::deque<Raster> rasters;
    int pixels = 0;
    for (const auto& [key, drawing] : missing) {
        const auto& [address, coat, step] = key;
        const Raster& raster = rasters.emplace_back(*drawing, step, coat);
        pixels += raster.width * raster.height;
    }
    struct Strip {
        Raster* of;
        int top, rows;
    };
    std::vector<Strip> strips;
    // A million pixels on 8 cores make strips of 125,000, which is 251 rows of a raster 500 wide.
    const int pixels_in_strip = std::max(pixels / coreCount(), least_strip);  // few, since each reads all shapes
    for (Raster& raster : rasters) {
        const int rows = pixels_in_strip / raster.width + 1;
        for (int top = 0; top < raster.height; top += rows)
            strips.push_back({&raster, top, std::min(rows, raster.height - top)});
    }
    const auto share = [&](std::size_t count, const auto& work) {
        std::atomic<std::size_t> next = 0;
        onCores(1 + pixels / pixels_per_core, [&] {
            for (std::size_t number = next++; number < count; number = next++) work(number);
        });
    };
    share(strips.size(), [&](std::size_t number) { strips[number].of->make(strips[number].top, strips[number].rows); });
    // A second round, since corners and rim need the whole raster: a rim reads across the borders
    // of strips.
    share(rasters.size(), [&](std::size_t number) { rasters[number].finish(); });

    auto raster = rasters.begin();
    for (const auto& [key, drawing] : missing) add(key, drawing, raster++->texture());
    forgetOldest();
}

// The key must be new, or its older entry would stay in the list and in the count of bytes.
void RasterCache::add(const Key& key, const Shared<const Drawing>& drawing, const Shared<Texture>& texture) {
    _newest_first.push_front({key, drawing, texture});
    _entries[key] = _newest_first.begin();
    _bytes += bytesOf(*texture);
}

// Waits for it. One that failed is made like any other.
bool RasterCache::take(const Key& key) {
    // Taken out first, so that one that failed doesn't stay among the coming.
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
    // In a loop of its own, since take removes from the map that the loop above walks through.
    for (const Key& key : finished) take(key);
    forgetOldest();
}

// The newest stays even if it alone exceeds the budget. Textures are shared, so who still holds a
// forgotten one can go on using it.
void RasterCache::forgetOldest() {
    for (; _bytes > _budget && _newest_first.size() > 1; _newest_first.pop_back()) {
        _bytes -= bytesOf(*_newest_first.back().texture);
        _entries.erase(_newest_first.back().key);
    }
}

Shared<Texture> Sprite::textureFor(float pixels_per_unit, std::string_view team, float rim) const {
    if (!drawing) return texture;
    // Without a team the rim is set to 0, so that such requests share one key whatever rim they
    // name.
    return ofPackage<RasterCache>().get(drawing, pixels_per_unit, {std::string(team), team.empty() ? 0 : rim});
}

}  // namespace tarnhold::engine
