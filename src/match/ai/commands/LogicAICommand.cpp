/*
 * Holds what the bot's commands share: the step that checks and then executes, and helpers that
 * reach the deck, the mana and the maker through _owner. init has to come before any of them,
 * since it sets _owner.
 */
#include "match/ai/commands/LogicAICommand.h"

#include "match/ai/module/LogicAIModule.h"
#include "match/ai/module/LogicPlayEventMaker_AI.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"

namespace tarnhold {

void LogicAICommand::init(LogicAIModule& owner) {
    _owner = &owner;
}

bool LogicAICommand::doStep() {
    // False leaves the command undone, and nothing has been sent.
    if (!checkExecuteCondition()) return false;
    execute();
    return true;
}

bool LogicAICommand::checkMana(int cost) const {
    return _owner->canConsumeMana(cost);
}

LogicMatchCardDeck& LogicAICommand::deck() const {
    return _owner->getCardDeck();
}

LogicPlayEventMaker_AI& LogicAICommand::maker() const {
    return LogicPlayEventMaker_AI::of(_owner->getOwner());
}

Shared<LogicMatchCard> LogicAICommand::cardAt(int index) const {
    // Tested before the range check, as the hero isn't read from the card list.
    if (index == LogicMatchCard_Hero::valid_hero_slot_index) return deck().getHero();
    return index >= 0 && index < std::ssize(deck().getCards()) ? deck().getCards()[index] : nullptr;
}

void LogicAICommand::spawnNear(const Shared<LogicMatchCard>& card, IntVector2 position) const {
    Vector2 field_pos = Vector2::fromInts(position.x, position.y);
    IntVector2 cell = _owner->getOwner().getDominationData().MakeCellPos(field_pos);
    // The snap may move both the cell and the position, so the spawn uses what it leaves in them.
    // Without a free place nothing is sent.
    if (maker().snapToSafeDomination(card, cell, field_pos)) maker().spawnActor(card, field_pos, cell, 0);
}

// No snapping here: a spell goes exactly where it was aimed.
void LogicAICommand::castAt(const Shared<LogicMatchCard>& spell, IntVector2 position) const {
    const Vector2 field_pos = Vector2::fromInts(position.x, position.y);
    maker().spawnActor(spell, field_pos, _owner->getOwner().getDominationData().MakeCellPos(field_pos), 0);
}

}  // namespace tarnhold
