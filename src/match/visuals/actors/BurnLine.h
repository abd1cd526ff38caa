#pragma once

#include <array>

#include "match/actors/core/LogicActorSoftLink.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// The beam of an attacker that grows stronger while it stays on one target. It has four states: 0 at rest, then three
// strengths, each with an effect on the attacker, one on the target and a sound.
class BurnLine {
public:
    void link(Ref<MatchClientActor> owner, const char* start_link);
    void hideEffects();
    void bind();

    // Empty: it shows nothing.
    void aimAt(LogicActorSoftLink target) { _target = target; }
    // Each frame. Whether its state has changed.
    bool update(int amplified_level);
    void showRestEffect();
    // Each step: it hums for as long as it burns, but not beyond the match.
    void updateSound();
    void fadeSound(float fade_time);

private:
    using Effects = std::array<Ref<Node>, 4>;

    int draw(Float2 aim, int amplified_level);
    void changeState(int state);

    Ref<MatchClientActor> _owner;
    Ref<Node> _burn_line, _burn_line_start;
    std::array<Effects, 2> _state_effects, _target_effects;  // by side
    LogicActorSoftLink _target;
    std::size_t _side = 0, _cur_state_effect = 0;
};

}  // namespace tarnhold
