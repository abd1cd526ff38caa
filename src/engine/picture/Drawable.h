#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/picture/Layer.h"
#include "engine/picture/Rect.h"

namespace tarnhold::engine {

class Material;
class Texture;
struct MaterialValues;

struct Vertex {
    Float2 position;  // in the node's own space
    Float2 uv;
    Color color;
};

// Takes the triangles of what is drawn, in the window or in a picture file.
class Brush {
public:
    virtual ~Brush() = default;
    // Three indices a triangle; without texture the plain colours. Nothing is drawn where an index is wrong or a
    // position is no number.
    virtual void triangles(const Shared<Texture>& texture, std::span<const Vertex> vertices,
                           std::span<const int> indices) = 0;
    void quad(const Shared<Texture>& texture, const Rect& place, const Rect& area, Color color);

    // Pixels of one unit of the node's own space, and the nearest point of it where a pixel begins.
    virtual float scale() const { return 1; }
    virtual Float2 snapped(Float2 point) const { return point; }
    // The palette's name for the team of what is drawn; empty without one.
    virtual std::string_view team() const { return {}; }
};

// Whatever can be seen: a graphic on a canvas, or a renderer.
class Drawable : public Component {
public:
    virtual void draw(Brush& brush) = 0;
};

// What a canvas shows, in the rectangle of its node: texts, images and whatever brings its own vertices.
class Graphic : public Drawable {
public:
    Color color;
    // Multiplied with the colour by the control that it belongs to: pressed, or not interactable.
    Color shade;
    Shared<Material> material;  // none: the default
    bool touchable = true;
    // Catches touches only for a node that answers them: its own, or the nearest above if that has no graphic.
    bool decoration = false;
    // Nothing outside of it is drawn; in the node's own space.
    Rect clip = everywhere;

    FIELDS(Graphic, color, material, touchable, decoration, clip)
};

// What enters the picture on its own, wherever it stands: sprites, meshes, particles.
class Renderer : public Drawable {
public:
    Layer layer = Layer::Default;
    int order = 0;
    int lightmap_index = -1;                  // kept, not drawn
    std::vector<Shared<Material>> materials;  // shared with others; a slot may be empty
    bool masked = true;                       // its mask interaction: without it, the masks above don't clip it

    // The material of a slot as a copy of its own, from the first call on. Returns none for an empty slot.
    Shared<Material> ownMaterial(std::size_t slot = 0);
    // Values for this renderer alone, over those of its materials.
    MaterialValues block() const;
    void setBlock(const MaterialValues& values);
    const MaterialValues* ownValues() const { return _block.get(); }  // null where none were set

    // What covers it, in the node's own space and in the world.
    virtual Rect bounds() const;
    Rect worldBox() const;

    FIELDS(Renderer, layer, order, materials, masked)

private:
    std::vector<Shared<Material>> _own;
    std::shared_ptr<MaterialValues> _block;
};

}  // namespace tarnhold::engine
