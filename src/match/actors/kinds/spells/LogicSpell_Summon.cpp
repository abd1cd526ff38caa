/*
 * Spawns another actor at the place of the cast, through a card made for the purpose, and then
 * lasts one more second as an ordinary spell.
 */
#include "match/actors/kinds/spells/LogicSpell_Summon.h"

#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell_Summon::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell::spawn(position, cell_position, field);
    // Follows the base spawn because it reads the position back from the actor.
    spawnObjects();
}

void LogicSpell_Summon::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(IntFloat::one);
}

void LogicSpell_Summon::spawnObjects() {
    const int ref_id = getRefBasePowerParam(1).toInt();
    // An id of 0 or one without reference data summons nothing; the spell itself still runs its
    // course.
    if (ref_id == 0 || !RefActor::GetActor(ref_id, _match_room->getUseDataType() != 0)) return;
    // The new card takes owner and level from the one that was cast, so the summoned actor matches
    // the caster's.
    const auto card = makeShared<LogicMatchCard>(_match_card->getOwner(), -1, ref_id, _match_card->getLevel());
    // Buildings are placed by cell.
    const IntVector2 cell = _domination_data->MakeCellPos(getCurrentPos());
    const Vector2 place = card->isObstacle() ? Vector2::fromInts(cell.x, cell.y) : getCurrentPos();
    _owner_brain->SpawnCard(card, place)->setNonePopulation(true);
}

}  // namespace tarnhold
