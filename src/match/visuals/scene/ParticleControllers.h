#pragma once

#include "core/math/FloatVector.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// Shows and hides its particles through a change of their colour.
class ParticleColorChange : public Component {
public:
    Color start_color, end_color;
    float start_color_duration = 1, end_color_duration = 1;
    bool apply_child = false;
    FIELDS(ParticleColorChange, start_color, start_color_duration, end_color, end_color_duration, apply_child)

    void Show_N_Change(bool show);

    void onStart() override;
    void OnDeleteBySceneObjectCache() { _cur_state = State::hidden; }
    CALLS(ParticleColorChange, OnDeleteBySceneObjectCache)

private:
    enum class State { hidden, shown, hiding };

    std::vector<Ref<Particles>> _list_apply_color;
    State _cur_state = State::hidden;
};

// Fades the particles below it out, and with a canvas group on its node all else there too.
class ParticleDisable : public Component {
public:
    float speed = 1;
    FIELDS(ParticleDisable, speed)

    // Once, while nothing has faded.
    void init();
    void onEnablePartice();
    void onDisableParticle();
    void DisableParticleImmediate() { setAlpha(0); }

private:
    Routine fade();
    void setAlpha(float alpha);
    static void setTeamMarkerAlpha(Particles& system, float alpha);

    std::vector<Ref<Particles>> systems;
    std::vector<float> particle_colors;
};

}  // namespace tarnhold
