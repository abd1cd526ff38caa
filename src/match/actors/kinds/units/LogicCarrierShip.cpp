#include "match/actors/kinds/units/LogicCarrierShip.h"

#include "refdata/battle/RefActor.h"

namespace tarnhold {

bool LogicCarrierShip::canSpawnUnit(Vector2 position) const {
    return canPick() && _measurement->lengthInCells(position - getCurrentPos()) <= _ref_base_power->param1;
}

}  // namespace tarnhold
