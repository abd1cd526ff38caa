/*
 * Gives the boss a lasting buff against spell damage when it spawns, and puts a companion where it
 * stands when it dies.
 */
#include "match/actors/kinds/units/LogicBomberMan.h"

namespace tarnhold {

void LogicBomberMan::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicCoopBoss::spawn(position, cell_position, field);
    AddStartBuff();
}

void LogicBomberMan::AddStartBuff() {
    AddLastingBuff(decrease_spell, Const::BuffType_Damage_Decrease_Spell, getRefBasePowerParam(4));
    ForceStartBuffUpdate();
}

void LogicBomberMan::startDead(LogicActor& attacker) {
    LogicCoopBoss::startDead(attacker);
    spawnSpell();
}

void LogicBomberMan::spawnSpell() {
    // If no card can be made from parameter 1, the boss dies without leaving anything.
    if (const auto card = makeCompanionCard(getRefBasePowerParam(1).toInt())) spawnCompanion(card, getCurrentPos());
}

}  // namespace tarnhold
