/*
 * Throws a delayed blast and lets melee attacks shorten the skill's cooldown. castSkill spends the
 * charge and starts a countdown, stepCast moves it on by one per call, and on its way down it
 * triggers first the visible effect and then the hit. The countdown is the state that links these
 * steps, so it is part of the hash.
 */
#include "match/actors/kinds/heroes/LogicHero_Modric.h"

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"

namespace tarnhold {

void LogicHero_Modric::castSkill(Vector2 target) {
    stop();
    SetLookDir(target);
    next_attackable_frame = timer().futureFrameRound(skillParam(idx_skill_param_attack_duration));
    // The extra 1 makes up for stepCast counting down before it compares. A delay of 10 frames
    // starts at 11, shows the effect on the 9th call and hits on the 11th. A delay under 2 frames
    // starts below 3, so the hit comes without the effect.
    stun_shoot_remain_frame = timer().timeToFrameRound(skillParam(idx_skill_param_shoot_delay)) + 1;
    _skill_active->UseSkill();
    // The event goes out here without a value; spawnSpellEffect sends it again with the position.
    raise(LogicEventConst::Actor::hero_use_active_skill);
}

// The blast shows two frames before it hits.
bool LogicHero_Modric::stepCast(Vector2 target) {
    if (stun_shoot_remain_frame < 1) return false;
    --stun_shoot_remain_frame;
    if (stun_shoot_remain_frame == 2) spawnSpellEffect(target);
    if (stun_shoot_remain_frame == 0) rangeHitTargets(target);
    return true;
}

void LogicHero_Modric::spawnSpellEffect(Vector2 position) {
    _event_bridge->invokeValue(LogicEventConst::Actor::hero_use_active_skill, position);
    revealTarget(position, skillParam(idx_skill_param_effectable_half_range), 3.0f);
}

void LogicHero_Modric::rangeHitTargets(Vector2 position) {
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    _field->pickRangeHitActors(position, skillParam(idx_skill_param_effectable_half_range),
                               skillParam(idx_skill_param_ranged_hit_type).toInt(),
                               skillParam(idx_skill_param_ranged_hit_mass).toInt(), _team_type, true, true, *hits);
    const int stun = timer().timeToFrameRound(skillParam(idx_skill_param_sturn_duration));
    int remaining = skillParam(idx_skill_param_ranged_hit_max).toInt();
    for (const LogicRangeHitData& hit : *hits) {
        // With a maximum of 3 the counter passes 2, 1 and 0, and the fourth hit stops the loop.
        // Buildings use up places too, though they are not stunned.
        if (--remaining < 0) break;
        LogicActor& actor = *hit.actor;
        actor.AddDamage(*this, calcAttackPower(actor) * skillParam(idx_skill_param_attack_power),
                        Const::DamageType_Range, false);
        if (!actor.isBuilding())
            actor.AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_Stun, stun, IntFloat::one, {});
    }
}

void LogicHero_Modric::startMeleeAttack() {
    LogicCastingHero::startMeleeAttack();
    // The random draw comes last, so it happens only with a rune and a missing charge. Another
    // order would shift the later draws of the same generator.
    if (!_rune_option || _skill_active->getStackCount() >= _skill_active->getStackCountMax() ||
        !_owner_brain->getRandom().BoolRandom(_rune_option->sum_param1))
        return;
    // The sign is turned because the cooldown takes a change: a rune value of 2 becomes -2
    // seconds.
    const float seconds = -_rune_option->sum_param2;
    _skill_active->CoolTimeChangeDelta(seconds);
    noticeRune("TIME_STRING_SECOND", seconds);
}

void LogicHero_Modric::hashState(StateHash& hash) const {
    LogicCastingHero::hashState(hash);
    hash.add(stun_shoot_remain_frame);
}

}  // namespace tarnhold
