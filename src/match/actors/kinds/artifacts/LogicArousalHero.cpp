/*
 * Spawns the artifact first, then hands it with its row to the owner's hero card; without such a
 * card nothing more happens.
 */
#include "match/actors/kinds/artifacts/LogicArousalHero.h"

#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"

namespace tarnhold {

void LogicArousalHero::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicUpgradeTypeActor::spawn(position, cell_position, field);
    if (const Shared<LogicMatchCard_Hero> card = _owner_brain->getHeroCard()) card->SetArousal(_ref_data, this);
}

}  // namespace tarnhold
