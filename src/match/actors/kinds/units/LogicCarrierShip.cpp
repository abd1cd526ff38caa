#include "match/actors/kinds/units/LogicCarrierShip.h"

#include "refdata/battle/RefActor.h"

namespace tarnhold {

bool LogicCarrierShip::canSpawnUnit(Vector2 position) const {
    return canPick() && isNear(position, 0);
}

bool LogicCarrierShip::isNear(Vector2 position, int cells_beside) const {
    return _measurement->lengthInCells(position - getCurrentPos()) <=
           _ref_base_power->param1 + IntFloat::fromInt(cells_beside);
}

}  // namespace tarnhold
