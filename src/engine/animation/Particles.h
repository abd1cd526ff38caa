#pragma once

#include <vector>

#include "engine/animation/Motion.h"
#include "engine/picture/Renderers.h"

namespace tarnhold::engine {

// Soft dots that leave the node in all directions and fade. They begin whenever it becomes active.
class Particles : public Motion {
public:
    double duration = 1;  // during which new ones come
    bool loop = false;
    double start_delay = 0;
    double lifetime = 0.8;
    Color start_color;
    std::vector<Color> color_over_lifetime;  // multiplied, evenly spread; without any they fade
    int most = 20;
    float size = 14, start_speed = 50;  // in units
    float speed = 1;

    // All three also reach the particles below the node, unless told otherwise.
    void play(bool below = true);
    void stop(bool below = true);  // those that live still finish
    void clear(bool below = true);
    // Some live, or are yet to come.
    bool playing() const { return _running || !_dots.empty(); }
    int count() const { return static_cast<int>(_dots.size()); }

    void advance(double seconds) override;
    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;

    FIELDS(Particles, duration, loop, start_delay, lifetime, start_color, color_over_lifetime, most, size, start_speed,
           speed)

private:
    friend class ParticleRenderer;
    struct Dot {
        Float2 position, way;
        double age;
    };
    template <class F>
    void eachBelow(bool below, F&& call);
    Color colorAt(float share) const;

    std::vector<Dot> _dots;
    double _time = 0, _made = 0;
    bool _running = false;
};

// Draws the particles of its node.
class ParticleRenderer : public Renderer {
public:
    ParticleRenderer() { materials = {defaultMaterial("Particles/Alpha Blended")}; }
    Shared<Material> trail_material;
    void draw(Brush& brush) override;
    FIELDS(ParticleRenderer, trail_material)
};

// For particles that may be missing.
inline void play(Ref<Particles> particles) {
    if (particles) particles->play();
}

}  // namespace tarnhold::engine
