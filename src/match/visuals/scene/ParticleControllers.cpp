/*
 * Shows and hides particles by changing their colour or alpha over time. ParticleColorChange runs
 * tweens between two colours and switches its node off after hiding, while ParticleDisable fades
 * the alpha in a routine. ParticleDisable needs init before the other calls, since they work on
 * the particles and alphas collected there.
 */
#include "match/visuals/scene/ParticleControllers.h"

#include "engine/animation/Tween.h"
#include "engine/picture/Canvas.h"
#include "match/visuals/VisualTools.h"

namespace tarnhold {

void ParticleColorChange::Show_N_Change(bool show) {
    const State wanted = show ? State::shown : State::hiding;
    // Asking again for the state already under way must not start its tween anew.
    if (std::exchange(_cur_state, wanted) == wanted) return;
    const auto paint = [this](Color color) {
        for (const Ref<Particles>& particles : _list_apply_color) particles->color_over_lifetime = {color};
    };
    // A hide still running would otherwise switch the node off at its end, although it has been
    // shown again.
    engine::cancelTweens(node());
    if (show) {
        node()->setActive(true);
        engine::tween(node(), start_color, end_color, start_color_duration, engine::Ease::linear, paint);
    } else {
        engine::tween(node(), end_color, start_color, end_color_duration, engine::Ease::linear, paint, [this] {
            node()->setActive(false);
            _cur_state = State::hidden;
        });
    }
}

void ParticleColorChange::onStart() {
    _list_apply_color = node()->below<Particles>(Inactive::count);
    // Without apply_child the list keeps only the particles on this very node.
    if (!apply_child) std::erase_if(_list_apply_color, [&](const auto& each) { return each->node() != node(); });
    for (const Ref<Particles>& particles : _list_apply_color) particles->start_color = Color();
}

void ParticleDisable::init() {
    systems = node()->below<Particles>(Inactive::count);
    particle_colors.clear();
    for (const Ref<Particles>& system : systems) particle_colors.push_back(system->start_color.a);
}

void ParticleDisable::onEnablePartice() {
    // A fade still running would lower the alpha again in the next frame.
    engine::stopAll(this);
    setAlpha(1);
    // setAlpha brings the canvas group back to 1 but also sets the particles to 1, so their
    // recorded alphas follow: one recorded at 0.4 ends at 0.4.
    for (std::size_t i = 0; i < systems.size(); ++i) setTeamMarkerAlpha(*systems[i], particle_colors[i]);
}

void ParticleDisable::onDisableParticle() {
    if (!node()->activeInScene()) return DisableParticleImmediate();
    engine::start(this, fade());
}

Routine ParticleDisable::fade() {
    for (float faded = 0; faded < 1;) {
        co_await NextFrame{};
        // A speed of 2 fades out in half a second. The speed must be above zero, or the loop does
        // not reach its end.
        faded += frameSeconds() * speed;
        // The last step may pass 1, so it is capped and the alpha ends at exactly 0.
        setAlpha(1 - std::min(faded, 1.0f));
    }
}

void ParticleDisable::setAlpha(float alpha) {
    for (const Ref<Particles>& system : systems) setTeamMarkerAlpha(*system, alpha);
    if (const Ref<CanvasGroup> group = node()->get<CanvasGroup>()) group->alpha = alpha;
}

void ParticleDisable::setTeamMarkerAlpha(Particles& system, float alpha) {
    system.start_color.a = alpha;
}

}  // namespace tarnhold
