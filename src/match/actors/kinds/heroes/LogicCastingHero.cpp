/*
 * Carries out a skill that needs the hero near its target. Using it starts a skill command, whose
 * update walks until the target is in reach, casts once, and then waits out the recovery before
 * the hero attacks again. active_skill_step tells the two phases apart, and subclasses supply the
 * range and the cast.
 */
#include "match/actors/kinds/heroes/LogicCastingHero.h"

#include "match/StateHash.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicTimer.h"

namespace tarnhold {

void LogicCastingHero::init() {
    LogicHero::init();
    _moving_for_use_active_skill = false;
}

bool LogicCastingHero::canReturn() const {
    return LogicHero::canReturn() && !hasSkillCommand();
}

void LogicCastingHero::UseActiveSkill(Vector2 position) {
    LogicHero::UseActiveSkill(position);
    startCommandSkill(position);
}

void LogicCastingHero::CancelMovingForUseActiveSkill() {
    LogicHero::CancelMovingForUseActiveSkill();
    _moving_for_use_active_skill = false;
}

void LogicCastingHero::startCommandSkill(Vector2 position) {
    // A returning hero, or one without an agent to move it, gets no command, and the skill isn't
    // cast.
    if (isReturning() || !_rvo_agent) return;
    cancelState();
    LogicActorCommand command(Const::CommandType::Skill);
    command.setTargetPosition(position);
    setCommand(std::move(command), &LogicCastingHero::updateCommandSkill);
    setDestination(position);
    attack_target_stress = 0;
    // Turns cells into field units: 4 cells on a grid of 2 make 8.
    active_skill_range = castRange() * _measurement->grid_size.x;
    active_skill_step = 0;
    _moving_for_use_active_skill = true;
    ++_revision;
}

void LogicCastingHero::updateCommandSkill() {
    const int step = active_skill_step == 0 ? walkToCast() : recoverFromCast();
    _cur_command.process_step = step;
}

int LogicCastingHero::walkToCast() {
    // A copy, so the target holds even if the cast replaces the current command.
    const Vector2 target = _cur_command.target_position;
    if (isWithinCastRange()) {
        _moving_for_use_active_skill = false;
        // Set before the cast, so that the next update recovers instead of casting again.
        active_skill_step = 1;
        castSkill(target);
        return 1;
    }
    // The present path is kept until it expires, which avoids a new search in each frame.
    if (!isPathExpired()) return 4;
    setDestination(target);
    return 3;
}

int LogicCastingHero::recoverFromCast() {
    // stepCast() stands first so that it runs in each frame of the recovery. The other way round,
    // it would be skipped until next_attackable_frame had come.
    if (stepCast(_cur_command.target_position) || currentFrame() < next_attackable_frame) return 6;
    startCommandAttackMove();
    return 5;
}

void LogicCastingHero::revealTarget(Vector2 target, IntFloat radius, float seconds) {
    using namespace LogicMatchConst;
    const IntVector4 bound = _match_fog->makeBound(target, radius);
    LogicMatchFog_InstanceReveal& reveal = _match_fog->createInstanceReveal(*this, 1, _team_type);
    // The same area is opened for both kinds of fog, so bushes there don't hide anyone.
    reveal.setBound(FogBoundType::normal, bound);
    reveal.setBound(FogBoundType::bush, bound);
    reveal.setEndFrame(timer().futureFrameRound(seconds));
}

void LogicCastingHero::hashState(StateHash& hash) const {
    LogicHero::hashState(hash);
    hash.add(_moving_for_use_active_skill, active_skill_step);
}

}  // namespace tarnhold
