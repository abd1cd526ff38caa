/*
 * Gives one boss id a reflection of damage, and tells views whether a hit was a shot. The
 * reflection is stored as a buff at spawn, and getReflectPower multiplies it with the attack
 * power.
 */
#include "match/actors/kinds/units/LogicChallengeBoss.h"

#include "match/sim/LogicEventBridge.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicChallengeBoss::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicCoopBoss::spawn(position, cell_position, field);
    AddStartBuff();
}

void LogicChallengeBoss::AddStartBuff() {
    const IntFloat reflection = _ref_base_power->param4;
    if (getRefId() == Const::ActorID_Coop_Barkhan && reflection > IntFloat::zero)
        AddLastingBuff(boss_reflect_damage, Const::BuffType_Reflect_Damage, reflection);
}

IntFloat LogicChallengeBoss::getReflectPower() const {
    if (getRefId() != Const::ActorID_Coop_Barkhan) return {};
    // An attack power of 200 and a reflection of 0.5 give 100.
    return getAttackPower() * GetBuffParam_Ori(Const::BuffType_Reflect_Damage);
}

void LogicChallengeBoss::invokeAddDamage(Const::DamageType damage_type, Const::ActorType attacker_type) {
    // Ranged damage from a spell is reported as ordinary damage.
    const bool is_shot = damage_type == Const::DamageType_Range && attacker_type != Const::ActorType_Spell;
    raise(is_shot ? LogicEventConst::Actor::add_damage_range : LogicEventConst::Actor::add_damage);
}

}  // namespace tarnhold
