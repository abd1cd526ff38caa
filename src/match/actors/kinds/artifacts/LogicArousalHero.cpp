#include "match/actors/kinds/artifacts/LogicArousalHero.h"

#include "match/actors/kinds/LogicHero.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"

namespace tarnhold {

void LogicArousalHero::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicUpgradeTypeActor::spawn(position, cell_position, field);
    const Shared<LogicMatchCard_Hero> card = _owner_brain->getHeroCard();
    if (!card) return;
    card->SetArousal(_ref_data, this);
    if (_owner_brain->IsHeroDead()) return;
    LogicHero& hero = *_owner_brain->getHeroActor();
    hero.RecalcStats();
    hero.setHP(card->hp());
}

}  // namespace tarnhold
