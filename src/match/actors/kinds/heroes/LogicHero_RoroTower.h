#pragma once

#include "match/actors/kinds/LogicDefenseTower.h"

namespace tarnhold {

// A small tower that fights for its hero. It falls like a character: the room counts no lost building.
class LogicHero_RoroTower : public LogicDefenseTower {
public:
    void setOwnerHero(LogicHero& hero) { _owner_hero = &hero; }
    void HpGain(IntFloat damage) override;
    void startDead(LogicActor& attacker) override;

protected:
    Shared<NavMesh2D_Obstacle> createObstacle() override;

private:
    Ptr<LogicHero> _owner_hero;
};

}  // namespace tarnhold
