/*
 * Scales the training time by one plus the owner's rune value: 100 with a value of -0.2 gives 80.
 */
#include "match/actors/kinds/LogicCamp.h"

#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

IntFloat LogicCamp::GetBuildingTime() const {
    return _ref_data->training_time * (IntFloat::one + _owner_brain->rune_param().camp_building_time());
}

}  // namespace tarnhold
