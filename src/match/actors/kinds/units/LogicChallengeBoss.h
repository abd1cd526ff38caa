#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/units/LogicCoopBoss.h"

namespace tarnhold {

// Barkhan throws melee damage back; the others of this class don't.
class LogicChallengeBoss : public LogicCoopBoss {
public:
    static constexpr auto boss_reflect_damage = GameConst::BuffID::makeID("boss.reflect.damage");

    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    IntFloat getReflectPower() const override;
    int getModeLevel() const { return _current_mode_level; }
    void setModeLevel(int level) { _current_mode_level = level; }

protected:
    void invokeAddDamage(Const::DamageType damage_type, Const::ActorType attacker_type) override;

private:
    void AddStartBuff();

    int _current_mode_level = 0;  // for views
};

}  // namespace tarnhold
