/*
 * Decides whether a position is close enough to the ship to deploy units, now or after some frames
 * of straight flight.
 */
#include "match/actors/kinds/units/LogicCarrierShip.h"

#include <algorithm>

#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

bool LogicCarrierShip::canSpawnUnit(Vector2 position) const {
    return canPick() && couldSpawnUnit(position, 0, 0);
}

// It flies straight ahead, or straight home.
bool LogicCarrierShip::couldSpawnUnit(Vector2 position, int frames, int cells_beside) const {
    const IntFloat flown = _ref_data->move_speed * IntFloat(timer().frameToTime(frames)) * _measurement->grid_size.y;
    Vector2 away = position - getCurrentPos();
    // Reduces away.y to the smallest gap within the flight: -5 with 3 flown becomes -2, and with 8
    // flown 0. A gap of 4, which this flight would widen, stays 4.
    if ((_team_type == 0) != isReturning())
        away.y = std::min(away.y + flown, std::max(away.y, IntFloat::zero));
    else
        away.y = std::max(away.y - flown, std::min(away.y, IntFloat::zero));
    return _measurement->lengthInCells(away) <= _ref_base_power->param1 + IntFloat::fromInt(cells_beside);
}

}  // namespace tarnhold
