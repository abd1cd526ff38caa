/*
 * Lets a building guard its surroundings from where it stands. Activation starts the guard
 * command, whose update looks for a target in sight, attacks when ready, or swaps the target for
 * another. It can't follow a target, so one that stays out of reach builds up stress until a new
 * search. GuardCommand_SetAttackTarget() is the way to a new target, and it clears that stress.
 */
#include "match/actors/kinds/LogicDefenseTower.h"

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

// frames in which it could have attacked a target that is out of reach, before it looks for another
constexpr int guard_stress_max = 5;

}  // namespace

IntFloat LogicDefenseTower::GetBuildingTime() const {
    const IntFloat time = _ref_data->training_time;
    // The rune function is given the time and answers an amount to add, not a factor: 60 with an
    // answer of -6 gives 54.
    return time + _owner_brain->rune_param().attack_tower_build_time(time);
}

void LogicDefenseTower::OnBuildingActivated() {
    LogicBuilding::OnBuildingActivated();
    startCommandGuard();
}

void LogicDefenseTower::startCommandGuard() {
    // A building without attack power gets no guard command at all.
    if (_attack_power() == IntFloat::zero) return;
    setCommand(LogicActorCommand(Const::CommandType::Guard), &LogicDefenseTower::updateCommandGuard);
    _attack_target = nullptr;
    attack_target_stress = 0;
}

void LogicDefenseTower::updateCommandGuard() {
    if (!_attack_target) return GuardCommand_AttackTargetIsNull();
    LogicActor& target = *_attack_target;
    // Checked before the attack state, so a target that dies or slips into the fog is dropped even
    // during an attack. The next update then searches.
    if (!target.canPick() || !target.isFogRevealed(_team_type) || _is_stunned) return GuardCommand_TargetIsDead();
    if (_actor_state == Const::ActorState_Attack) return;
    if (HaveToChangeTargetToLasterAttacker())
        return GuardCommand_SetAttackTarget(*_last_attacked_actor_link.getActor(*_field));

    const bool is_ready = currentFrame() >= next_attackable_frame;
    const int distance = CheckAttackableDistance(target);
    if (distance == 0 && is_ready) {
        startAttack(target);
        return;
    }
    // Being in reach and ready has returned above, so this counts ready frames with the target out
    // of reach. The fifth one starts a search, a distance of 1 does so at once.
    if (is_ready) ++attack_target_stress;
    if (distance != 1 && attack_target_stress < guard_stress_max) return;
    attack_target_stress = 0;
    const Ptr<LogicActor> found = FindAttackableActor(getSightRange(), _can_attack_air_unit, _can_attack_ground_unit);
    // With nothing better in sight the target is kept, and the count begins again from 0.
    if (found && found != _attack_target) GuardCommand_SetAttackTarget(*found);
}

void LogicDefenseTower::GuardCommand_SetAttackTarget(LogicActor& actor) {
    _attack_target = &actor;
    _attack_pos = actor.GetClosestOutline(getCurrentPos(), false);
    attack_target_stress = 0;
    // The target is kept even if the attack can't start yet; later updates start it.
    if (CheckAttackableDistance(actor) != 0 || _actor_state == Const::ActorState_Attack ||
        currentFrame() < next_attackable_frame || _is_stunned)
        return;
    startAttack(actor);
}

void LogicDefenseTower::GuardCommand_TargetIsDead() {
    _attack_target = nullptr;
}

void LogicDefenseTower::GuardCommand_AttackTargetIsNull() {
    if (const Ptr<LogicActor> found =
            FindAttackableActor(getSightRange(), _can_attack_air_unit, _can_attack_ground_unit))
        GuardCommand_SetAttackTarget(*found);
}

bool LogicDefenseTower::HaveToChangeTargetToLasterAttacker() {
    if (!_last_attacked_actor_link) return false;
    const Ptr<LogicActor> attacker = _last_attacked_actor_link.getActor(*_field);
    if (!attacker) {
        _last_attacked_actor_link.reset();
        return false;
    }
    if (attacker == _attack_target) return false;

    const LogicActor& target = *_attack_target;
    const bool is_armed = target.getAttackPower() > IntFloat::zero;
    const int type = _match_room->getConfig_AICounterAttackType();
    // Type 0 leaves only harmless targets: unarmed buildings and upgrading castles. Type 1 stays
    // with an armed target that can hit this tower and leaves others. With other values any
    // attacker draws the tower away, provided that the last check passes.
    if (type == 0) {
        const auto* castle = dynamic_cast<const LogicTownHall*>(&target);
        const bool is_harmless = (target.isBuilding() && !is_armed) || (castle && castle->isUpgrading());
        if (!is_harmless) return false;
    } else if (type == 1 && is_armed && target.CanAttack(*this)) {
        return false;
    }
    return CanAttack(*attacker) && _ref_data->ai_type != Const::AIType_NoCounterAttack;
}

}  // namespace tarnhold
