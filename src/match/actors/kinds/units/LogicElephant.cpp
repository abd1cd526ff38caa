/*
 * Scales the attack with the remaining health and turns damage on the elephant itself once the
 * attack is over. _in_attack spans the time from startMeleeAttack to the end of the state or a
 * cancel, and return commands are ignored during it.
 */
#include "match/actors/kinds/units/LogicElephant.h"

#include "match/StateHash.h"

namespace tarnhold {

IntFloat LogicElephant::calcAttackPower(LogicActor&) {
    return battle_param->attack_power * getHpRatio();
}

int LogicElephant::CheckAttackableDistance(const LogicActor& target) {
    // Any distance but 0 is out of reach, so a provoked elephant doesn't attack, nor is an
    // invisible target attacked.
    constexpr int never = 100;
    const bool is_distracted =
        GetBuffCounts(Const::BuffType_Provocation) > 0 || target.GetBuffCounts(Const::BuffType_Invisible) > 0;
    return is_distracted ? never : LogicCharacter::CheckAttackableDistance(target);
}

void LogicElephant::startMeleeAttack() {
    LogicCharacter::startMeleeAttack();
    _in_attack = true;
}

void LogicElephant::processAttack() {
    if (currentFrame() < state_end_frame) return;
    _in_attack = false;
    // The damage goes to the elephant, which is its own attacker here.
    if (_attack_target && CanAttack(*_attack_target))
        AddDamage(*this, IntFloat::fromInt(10000), Const::DamageType_Melee, false);
    else
        cancelState();  // the target got away
}

void LogicElephant::cancelState() {
    LogicCharacter::cancelState();
    _in_attack = false;
}

void LogicElephant::StartCommand_Return(int remain_frame) {
    if (!_in_attack) LogicCharacter::StartCommand_Return(remain_frame);
}

void LogicElephant::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    hash.add(_in_attack);
}

}  // namespace tarnhold
