/*
 * Adds a param1 share of its attack power against returning targets: 100 with 0.2 gives 120.
 */
#include "match/actors/kinds/units/LogicLightCavalry.h"

#include "refdata/battle/RefActor.h"

namespace tarnhold {

IntFloat LogicLightCavalry::calcAttackPower(LogicActor& target) {
    const IntFloat power = getAttackPower();
    return target.isReturning() ? power + power * _ref_base_power->param1 : power;
}

}  // namespace tarnhold
