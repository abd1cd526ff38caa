/*
 * Builds the hero card with the invalid index and swaps it for a valid one when the hero's id is
 * given.
 */
#include "match/sim/cards/LogicMatchCardDeck_SingleMode.h"

#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

Shared<LogicMatchCard_Hero> LogicMatchCardDeck_SingleMode::BuildHeroCard(const Shared<BattleCardItem>& item) {
    return makeShared<LogicMatchCard_Hero>(this, LogicMatchCard_Hero::invalid_hero_slot_index, item);
}

void LogicMatchCardDeck_SingleMode::UpdateValidHero(int hero_id) {
    // The level is read from the old card, so _hero must be set by then. Nothing else is taken
    // from it.
    _hero = makeShared<LogicMatchCard_Hero>(this, LogicMatchCard_Hero::valid_hero_slot_index,
                                            makeShared<BattleCardItem>(hero_id, _hero->getLevel(), 0));
}

}  // namespace tarnhold
