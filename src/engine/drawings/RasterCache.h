#pragma once

#include <functional>
#include <future>
#include <list>
#include <map>
#include <optional>
#include <string>
#include <tuple>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// What a drawing wears for a team: its colour in place of blue, and a line of it around the outline.
struct Coat {
    std::string team;  // a name of the palette, or empty
    float rim = 0;     // the line's width in units of the drawing
    auto operator<=>(const Coat&) const = default;
};

// Drawings as pixels, one texture for each size and coat that they are shown in. Over its budget it forgets those that
// were shown longest ago.
class RasterCache {
public:
    // Whether pixels for another size may be shown where the right ones aren't there yet. `meanwhile`: until a thread of
    // its own has made those.
    enum class Serves { no, meanwhile, well };
    using Judge = std::function<Serves(const Texture& other_size)>;

    explicit RasterCache(std::size_t budget = 96 << 20) : _budget(budget) {}

    // At least as fine as asked for.
    Shared<Texture> get(const Shared<const Drawing>& drawing, float pixels_per_unit, const Coat& coat = {});
    // What it asks for and isn't there yet, nor served by another size, is made together, on all cores; then it draws
    // once more.
    void drawWithAll(const std::function<void()>& draw, const Judge& judge = {});
    // The same for what will be shown soon: each is made on a thread of its own, and only who needs it early waits.
    void drawAhead(const std::function<void()>& draw);
    std::size_t bytes() const { return _bytes; }

private:
    using Key = std::tuple<const Drawing*, Coat, int>;  // and its size
    using Missing = std::map<Key, Shared<const Drawing>>;
    struct Entry {
        Key key;
        Shared<const Drawing> drawing;  // held, so that no other comes to lie at its address
        Shared<Texture> texture;
    };
    struct Coming {
        Shared<const Drawing> drawing;
        std::future<Shared<Texture>> texture;
    };

    Shared<Texture> otherSize(const Key& key, const Shared<const Drawing>& drawing);
    void makeMeanwhile(const Key& key, const Shared<const Drawing>& drawing);
    void makeAhead(const Key& key, const Shared<const Drawing>& drawing);
    Missing missingIn(const std::function<void()>& draw);
    void make(Missing missing);
    void add(const Key& key, const Shared<const Drawing>& drawing, const Shared<Texture>& texture);
    bool take(const Key& key);  // of those that are coming
    void takeFinished();
    void forgetOldest();

    const Judge* _judge = nullptr;    // while something is drawn
    std::optional<Missing> _awaited;  // while drawings are only listed
    std::map<Key, Coming> _coming;
    std::list<Entry> _newest_first;
    std::map<Key, std::list<Entry>::iterator> _entries;
    std::size_t _budget, _bytes = 0;
};

}  // namespace tarnhold::engine
