#include "match/actors/kinds/heroes/LogicHero_RoroTower.h"

#include "match/actors/kinds/LogicHero.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

void LogicHero_RoroTower::HpGain(IntFloat damage) {
    if (_owner_hero && _owner_hero->canPick()) _owner_hero->HpGain(damage);
}

void LogicHero_RoroTower::startDead(LogicActor& attacker) {
    LogicActor::startDead(attacker);
    _owner_brain->OnBuildingDestroyed(*this, &attacker);  // gives back its cell, and the builder who was at it
}

// Half a cell wide. However many towers the hero builds around itself, it can walk out.
Shared<NavMesh2D_Obstacle> LogicHero_RoroTower::createObstacle() {
    const Vector2 half = _measurement->grid_size * IntFloat::quarter;
    const IntFloat left = getCurrentPos().x - half.x, right = getCurrentPos().x + half.x;
    const IntFloat low = getCurrentPos().y - half.y, high = getCurrentPos().y + half.y;
    auto obstacle = makeShared<NavMesh2D_Obstacle>();
    obstacle->team_type = _team_type;
    obstacle->can_be_crossed = true;
    obstacle->paths = {{left, low}, {right, low}, {right, high}, {left, high}};
    obstacle->bound = {left, low, right, high};
    return obstacle;
}

}  // namespace tarnhold
