#pragma once

#include <map>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "engine/drawings/RasterCache.h"
#include "engine/picture/DrawList.h"

namespace tarnhold::engine {

// Puts a draw list onto pixels: places, clips and tints what the pieces draw. Its classes fill the triangles.
class Painter : public Brush {
public:
    // The part of the world that fills the picture.
    struct View {
        Float2 center;
        Float2 pixels;  // of the picture
        float per_unit = 1;
        bool rough = false;  // drawings needn't be made for its size
    };
    static View screen();
    void paint(std::span<const Drawn> list, const View& view = screen());

    void triangles(const Shared<Texture>& texture, std::span<const Vertex> vertices,
                   std::span<const int> indices) final;
    float scale() const final { return _scale; }
    Float2 snapped(Float2 point) const final;
    std::string_view team() const final { return _team; }

protected:
    // Positions in pixels from the upper left, colours from 0 to 1, indices and texture sound.
    virtual void fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
                      const Rect& clip) = 0;
    // Has the drawings made that it needs. What grows or shrinks keeps its pixels until the right ones are there.
    void drawWithAll(const std::function<void()>& draw);

private:
    RasterCache::Serves serves(const Texture& other_size) const;
    bool isOutOfSight(const Drawable& what) const;
    Float2 inPixels(Float2 world) const;
    Float2 toPixels(Float2 point) const;

    const Drawn* _drawn = nullptr;
    // The drawables that showed a texture in this picture, and in the one before.
    using Shown = std::pair<const Drawable*, const Texture*>;
    std::vector<Shown> _shown, _shown_before;
    View _view;
    Color _tint;
    // A texture as a grey material shows it, or all in white, for as long as both are used.
    struct Copy {
        std::weak_ptr<Texture> of;
        int revision;
        Shared<Texture> copy;
    };
    static constexpr float all_white = 3;
    const Shared<Texture>& copyIn(const Shared<Texture>& texture, float grey);
    void fillRim(const Shared<Texture>& texture, std::span<const int> indices);

    std::string_view _team;
    float _scale = 1;
    float _grey = 0;  // 1 is grey, 2 half way from there to white
    float _rim = 0;   // in pixels
    std::map<std::pair<const Texture*, float>, Copy> _copies;
    Rect _clip;
    std::vector<Vertex> _placed;
};

// Behind everything.
inline constexpr Color backdrop = Color::fromBytes(13, 17, 26);

}  // namespace tarnhold::engine
