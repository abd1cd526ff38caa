#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/units/LogicCoopBoss.h"

namespace tarnhold {

// Resists spells, and leaves one behind when it dies.
class LogicBomberMan : public LogicCoopBoss {
public:
    static constexpr auto decrease_spell = GameConst::BuffID::makeID("decrease.spell");

    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void startDead(LogicActor& attacker) override;

private:
    void AddStartBuff();
    void spawnSpell();
};

}  // namespace tarnhold
