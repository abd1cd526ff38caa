#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicTownHall.h"

// The castles of co-op matches.
namespace tarnhold {

// The mode sets their ranges.
class LogicTownHall_Co_op_Base : public LogicTownHall {
public:
    IntFloat getSightRange() const override { return _townhall_sightrange; }
    IntFloat getDominationRange() const override { return _townhall_domination_range; }
    IntFloat getUnitSpawnRange() const override { return _townhall_unit_spawn_range; }

protected:
    void init() override;

    IntFloat _townhall_sightrange;
    IntFloat _townhall_unit_spawn_range;
    IntFloat _townhall_domination_range;
};

// The players' castle. All of them own it, and it sees the whole field. Hits and healing reach every castle of the
// team once.
class LogicTownHall_Co_op : public LogicTownHall_Co_op_Base {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;

    IntFloat getTeamHpMax() const override;
    IntFloat getTeamPredictedDamage() const override;
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
    void Heal(IntFloat heal_power, bool team_heal) override;

protected:
    void init() override;

private:
    template <class F>
    void eachTeamCastle(F&& call) const;
};

}  // namespace tarnhold
