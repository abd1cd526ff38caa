/*
 * Puts a mass buff on itself right after the base spawn, lasting for the deploy time rounded to
 * frames.
 */
#include "match/actors/kinds/units/LogicRevivalKnight.h"

#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicRevivalKnight::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicCharacter::spawn(position, cell_position, field);
    AddBuffEffect(_team_type, _id, _buff_id, Const::BuffType_Mass, timer().timeToFrameRound(_ref_data->deploy_time),
                  IntFloat::fromInt(999), {});
}

}  // namespace tarnhold
