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
    float team_rim = 0;  // the width of a line in the team's colour around a drawing

    Rect bounds() const override;
    void draw(Brush& brush) override;

    FIELDS(MeshRenderer, mesh, sprite, color, team_rim)
};

class SkinnedRenderer : public MeshRenderer {};

// The way that its node has gone in the last seconds, as a ribbon that narrows and fades.
class TrailRenderer : public Renderer {
public:
    float seconds = 0.25f, width = 8;  // at the node
    Color color;

    // Before the node is put to another place.
    void clear() { _way.clear(); }

    void onFrame() override;
    void onDisabled() override { clear(); }
    Rect bounds() const override;
    void draw(Brush& brush) override;

    FIELDS(TrailRenderer, seconds, width, color)

private:
    struct Point {
        Float2 place;  // in the world
        double time;
    };
    std::vector<Point> _way;  // the oldest first
};

}  // namespace tarnhold::engine
