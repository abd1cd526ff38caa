/*
 * Simulates soft dots in plain code and draws each as a tinted quad. Motions::frame calls advance,
 * which ages and moves the living dots, drops the old ones and only then makes new ones while
 * _running holds. play, stop and clear merely change that state, so dots already in flight outlive
 * a stop. ParticleRenderer keeps no state of its own for this: it reads _dots of the Particles on
 * the same node whenever it is drawn.
 */
#include "engine/animation/Particles.h"

#include <algorithm>
#include <cmath>

#include "core/math/Random.h"
#include "engine/objects/Node.h"
#include "engine/picture/Canvas.h"

namespace tarnhold::engine {
namespace {

// White, and ever thinner towards its edge.
const Shared<Texture>& softDot() {
    // Made at the first call and shared by every renderer from then on.
    static const Shared<Texture> dot = [] {
        constexpr int size = 32;
        const auto made = std::make_shared<Texture>(size, size);
        made->colorless = true;
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                // Pixels run from 0 to 31, so 15.5 is the exact middle. A corner lies about 1.41
                // radii away, which the clamp turns into strength 0.
                const float distance = std::hypot(static_cast<float>(x) - 15.5f, static_cast<float>(y) - 15.5f) / 15.5f;
                const float strength = std::clamp(1 - distance, 0.0f, 1.0f);
                // The strength goes squared into the top byte as alpha: halfway out it is 0.5, so
                // 0.25 * 255 gives 63.
                made->pixels[static_cast<std::size_t>(y * size + x)] =
                    static_cast<std::uint32_t>(strength * strength * 255) << 24 | 0xFFFFFF;
            }
        return made;
    }();
    return dot;
}

}  // namespace

template <class F>
void Particles::eachBelow(bool below, F&& call) {
    if (!below) return call(*this);
    for (const Ref<Particles>& particles : node()->below<Particles>(Inactive::skip)) call(*particles);
}

void Particles::play(bool below) {
    eachBelow(below, [](Particles& each) {
        if (!each.active()) return;
        each._running = true;
        // Time below 0 is the delay still to wait; advance makes no dots until it reaches 0. Dots
        // of an earlier play stay.
        each._time = -each.start_delay;
        each._made = 0;
    });
}
void Particles::stop(bool below) {
    eachBelow(below, [](Particles& each) { each._running = false; });
}
void Particles::clear(bool below) {
    eachBelow(below, [](Particles& each) { each._dots.clear(); });
}

void Particles::onCreated() {
    // A renderer that is there already keeps its layer and order.
    if (node()->get<ParticleRenderer>()) return;
    const Ref<ParticleRenderer> renderer = node()->add<ParticleRenderer>();
    if (!node()->above<Graphic>()) return;
    // on a screen they fly over its canvas, not behind it
    const Ref<Canvas> canvas = node()->above<Canvas>();
    renderer->layer = canvas ? canvas->layer : Layer::UI;
    renderer->order = canvas ? canvas->order + 1 : 1;
}
void Particles::onEnabled() {
    Motion::onEnabled();
    play(false);
}
void Particles::onDisabled() {
    stop(false);
    clear(false);
}

void Particles::advance(double seconds) {
    // Speed scales the whole effect: ages, ways, the delay and the duration.
    seconds *= speed;
    for (Dot& dot : _dots) {
        dot.age += seconds;
        dot.position = dot.position + dot.way * static_cast<float>(seconds);
    }
    // Dropped before new ones are made, so their places can be filled in the same frame.
    std::erase_if(_dots, [&](const Dot& dot) { return dot.age >= lifetime; });
    if (!_running) return;
    _time += seconds;
    if (_time < 0) return;
    // as many at once as there may be, over one lifetime
    _made += lifetime > 0 ? std::min(seconds, _time) * most / lifetime : 0;
    // The rate is most / lifetime, by default 20 / 0.8 = 25 a second. A frame of 0.1 s adds 2.5:
    // two dots come now and 0.5 waits in _made. If the delay ended only 0.06 s ago, just that part
    // counts and adds 1.5.
    for (; _made >= 1; --_made) {
        // The dot is skipped but still counted off, so no burst follows once places become free.
        if (count() >= most) continue;
        const float angle = Random::Range(0.0f, 6.2831853f), swift = start_speed * Random::Range(0.5f, 1.0f);
        _dots.push_back({{}, {std::cos(angle) * swift, std::sin(angle) * swift}, 0});
    }
    if (!loop && _time >= duration) _running = false;
}

Color Particles::colorAt(float share) const {
    const std::vector<Color>& colors = color_over_lifetime;
    if (colors.empty()) return {1, 1, 1, 1 - share};
    const float at = share * static_cast<float>(colors.size() - 1);
    // With three colors a share of 0.25 gives at = 0.5, halfway between the first and the second.
    // At share 1 both indexes are held at the last color, so nothing is read past the end.
    const std::size_t first = std::min(static_cast<std::size_t>(at), colors.size() - 1);
    return lerp(colors[first], colors[std::min(first + 1, colors.size() - 1)], at - static_cast<float>(first));
}

void ParticleRenderer::draw(Brush& brush) {
    const Ref<Particles> particles = node()->get<Particles>();
    if (!particles) return;
    const Color start = particles->start_color;
    for (const Particles::Dot& dot : particles->_dots) {
        const Color now = particles->colorAt(static_cast<float>(dot.age / particles->lifetime));
        brush.quad(softDot(), Rect::around(dot.position, {particles->size, particles->size}), {{0, 0}, {1, 1}},
                   {start.r * now.r, start.g * now.g, start.b * now.b, start.a * now.a});
    }
}

}  // namespace tarnhold::engine
