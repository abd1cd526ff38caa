#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// The liches of a team share what any of them suffers.
class LogicLich : public LogicCharacter {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void despawn() override;
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
    void startDead(LogicActor& attacker) override;

protected:
    void EndCommand_Return() override;

private:
    void leaveTeam();
};

}  // namespace tarnhold
