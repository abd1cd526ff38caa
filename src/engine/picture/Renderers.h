#pragma once

#include <vector>

#include "engine/picture/Drawable.h"
#include "engine/picture/Material.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// The material that things of a kind start with.
Shared<Material> defaultMaterial(const std::string& shader);

// A sprite in its own size, around its pivot.
class SpriteRenderer : public Renderer {
public:
    SpriteRenderer() { materials = {defaultMaterial("Sprites/Default")}; }

    Shared<Sprite> sprite;
    Color color;
    bool flip_x = false, flip_y = false;

    Rect bounds() const override;
    void draw(Brush& brush) override;

    FIELDS(SpriteRenderer, sprite, color, flip_x, flip_y)
};

// Three indices a triangle.
class Mesh : public Asset {
public:
    std::vector<Float3> vertices;
    std::vector<Float2> uvs;
    std::vector<Color> colors;  // white where there are none
    std::vector<int> triangles;
};

// A mesh with the texture of its material, or without one the quad of a sprite: over the node's rectangle, or in its
// own size where the node has none.
class MeshRenderer : public Renderer {
public:
    MeshRenderer() { materials = {defaultMaterial("Sprites/Default")}; }

    Shared<Mesh> mesh;
    Shared<Sprite> sprite;
    Color color;

    Rect bounds() const override;
    void draw(Brush& brush) override;

    FIELDS(MeshRenderer, mesh, sprite, color)
};

class SkinnedRenderer : public MeshRenderer {};

// Keeps its settings; nothing of it is drawn.
class TrailRenderer : public Renderer {
public:
    float seconds = 1, width = 1;
    void draw(Brush&) override {}
    FIELDS(TrailRenderer, seconds, width)
};

}  // namespace tarnhold::engine
