/*
 * Charges a skill with ordinary shots and releases it as a piercing shot. An ordinary attack
 * starts a countdown, and doStep charges the skill when it runs out. Using the skill merely sets a
 * flag: the next range attack then aims, and processAttack fires once the delay is over. The flag
 * and the charge are given up only after the shot has fallen.
 */
#include "match/actors/kinds/heroes/LogicHero_Scalet.h"

#include <algorithm>

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

constexpr IntFloat _hit_effect_range = IntFloat::fromInt(100);  // length of the piercing shot in cells

}  // namespace

void LogicHero_Scalet::init() {
    LogicHero::init();
    _skill_shot = false;
    _attack_frame = 0;
    _refresh_skill_frame = -1;
}

void LogicHero_Scalet::OnHeroSpawn(const Shared<LogicMatchCard_Hero>& hero_card, IntFloat hp) {
    LogicHero::OnHeroSpawn(hero_card, hp);
    // The cast gives null for another kind of skill, and chargeSkill then does nothing.
    _skill_active_aCount = std::dynamic_pointer_cast<LogicMatchHeroSkill_AttackCount>(_skill_active);
}

// Charging

void LogicHero_Scalet::doStep() {
    LogicHero::doStep();
    if (_refresh_skill_frame == -1) return;
    // A countdown of 3 charges on the third step, and one of 0 on the next step. It goes back to
    // -1 before charging, so one countdown charges once.
    if (_refresh_skill_frame > 0) --_refresh_skill_frame;
    if (_refresh_skill_frame > 0) return;
    _refresh_skill_frame = -1;
    chargeSkill();
}

void LogicHero_Scalet::chargeSkill() {
    if (!_skill_active_aCount) return;
    _skill_active_aCount->ChargeCount();
    // The rune can add a second charge. Without a rune no random number is drawn.
    if (!_rune_option || !_owner_brain->getRandom().BoolRandom(_rune_option->sum_param1)) return;
    _skill_active_aCount->ChargeCount();
    noticeRune("RUNE_SKILL_DOUBLE_CHARGE");
}

// The piercing shot goes at her target, not at the position that the player chose.

void LogicHero_Scalet::UseActiveSkill(Vector2) {
    if (_skill_shot) return;
    _skill_shot = true;
    // The attack that she is in ends now.
    next_attackable_frame = state_end_frame = currentFrame();
}

void LogicHero_Scalet::startRangeAttack() {
    if (!_skill_shot) {
        LogicHero::startRangeAttack();
        _refresh_skill_frame = timer().timeToFrameRound(getHitDelayTime(0));
        return;
    }
    _attack_frame = timer().futureFrameRound(skillParam(idx_skill_param_shoot_delay));
    next_attackable_frame = timer().futureFrameRound(skillParam(idx_skill_param_attack_duration));
    // The later of the two frames is taken, so that the state can't end before the shot is due.
    state_end_frame = std::max(_attack_frame, next_attackable_frame);
    const Vector2 way = _attack_target->getCurrentPos() - getCurrentPos();
    // The end point is fixed while aiming, so a target that moves aside afterwards can leave the
    // line.
    _pierce_target_position = getCurrentPos() + RVOMath::new_length(way, _hit_effect_range * _measurement->grid_size.y);
    _attack_dir = RVOMath::normalize(way);
}

void LogicHero_Scalet::processAttack() {
    if (!_skill_shot) return LogicHero::processAttack();
    // A frame of 0 means that the skill was chosen during an ordinary attack and nothing is aimed
    // yet. That attack is then just ended, and the flag stays set for the next one.
    const bool falls = _attack_frame != 0 && currentFrame() >= _attack_frame && _skill_active->CanUse();
    if (!falls && currentFrame() < state_end_frame) return;
    _actor_state = Const::ActorState_Normal;
    cur_state_handle = nullptr;
    if (!falls) return;
    PierceAttack();
    _attack_frame = 0;
    _skill_shot = false;
    _skill_active->UseSkill();
}

void LogicHero_Scalet::PierceAttack() {
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    _field->pickRangeHitActors_Box(
        getCurrentPos(), _pierce_target_position, _hit_effect_range, skillParam(idx_skill_param_attack_width),
        skillParam(idx_skill_param_range_hit_type).toInt(), skillParam(idx_skill_param_range_hit_mass).toInt(),
        _team_type, _ref_data->can_attack_air_unit, _ref_data->can_attack_ground_unit, *hits);
    int remaining = skillParam(idx_skill_param_range_hit_max).toInt();
    for (const LogicRangeHitData& hit : *hits) {
        // Counted before the ratio is checked, so a hit without damage uses up a place too.
        if (--remaining < 0) break;
        if (hit.damage_ratio <= IntFloat::zero) continue;
        LogicActor& actor = *hit.actor;
        const IntFloat damage = calcAttackPower(actor) * skillParam(idx_skill_param_attack_power);
        // A target hidden from her team is revealed for 3 seconds, and the fog is rebuilt before
        // the damage is reserved.
        if (!actor.isFogRevealed(_team_type)) {
            actor.RevealForAttack(3.0f);
            _match_fog->buildFogData();
        }
        actor.ReserveDamage(*this, damage, 0, Const::DamageType_Range);
    }
    // Sent even when nothing was hit, with the direction found while aiming.
    _event_bridge->invokeValue(LogicEventConst::Actor::hero_use_active_skill, _attack_dir);
}

void LogicHero_Scalet::hashState(StateHash& hash) const {
    LogicHero::hashState(hash);
    // The direction is left out, as it goes only to the event and decides no hit.
    hash.add(_skill_shot, _attack_frame, _refresh_skill_frame, _pierce_target_position);
}

}  // namespace tarnhold
