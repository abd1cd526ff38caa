/*
 * Finishes the base death first, then places the companions that its power row names in a ring
 * around the spot.
 */
#include "match/actors/kinds/units/LogicGolem.h"

#include <algorithm>

#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicGolem::startDead(LogicActor& attacker) {
    LogicCharacter::startDead(attacker);
    spawnMiniGolems();
}

void LogicGolem::spawnMiniGolems() {
    const int ref_id = _ref_base_power->param1.toInt();
    const int count = _ref_base_power->param2.toInt();
    const auto card = makeCompanionCard(ref_id, _match_card->getGrowthLevel());  // common cards start at level 1
    if (!card) return;
    const Row<RefActor>& row = card->getRefActor();
    // Both circles just touch at this distance. The companion's radius comes in cells and is
    // scaled by the grid size before it is added to _radius.
    const IntFloat distance = _radius + row->radius * _measurement->grid_size.x;
    auto& spawned_rows = _match_room->getClassState().extra_spawnd_actor;
    for (int i = 0; i < count; ++i) {
        // A companion that couldn't be placed is passed over without a retry, and its row is
        // recorded once however many appear.
        if (!spawnCompanion(card, getCurrentPos() + _random.Direction() * distance)) continue;
        if (std::ranges::find(spawned_rows, row) == spawned_rows.end()) spawned_rows.push_back(row);
    }
}

}  // namespace tarnhold
