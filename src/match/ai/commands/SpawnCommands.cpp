/*
 * Plays cards from the hand, either one at a time or as a squad. The single commands check the
 * card before execute. The squad command overrides doStep and walks through _param_list with
 * _cur_spawn_index, waiting _delay frames between entries.
 */
#include "match/ai/commands/SpawnCommands.h"

#include "core/util/Util.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"

namespace tarnhold {

bool LogicAICommand_Spawn_Unit::checkExecuteCondition() const {
    const auto card = cardAt(_param.i_value);
    // Mana matters only for a card that is neither the hero nor in stock in the deck.
    return card && !card->isLock() &&
           (card->isHero() || card->getAmountInDeck() != 0 || checkMana(card->getTrainingCost()));
}

bool LogicAICommand_Use_Spell::checkExecuteCondition() const {
    // An empty slot and a card that is no spell both end up as null.
    const auto* spell = dynamic_cast<const LogicMatchCard_Spell*>(cardAt(_param.i_value).get());
    return spell && !spell->isLock() && spell->CanUse() && checkMana(spell->getTrainingCost());
}

void LogicAICommand_Spawn_Unit_Multi::setParamList(LogicAICommand_ParamList list) {
    _param_list = std::move(list);
    _cur_spawn_index = 0;
    _delay = 0;
    _is_running = true;
}

bool LogicAICommand_Spawn_Unit_Multi::doStep() {
    // A delay of 3 set in frame 10 is counted down in frames 11 to 13, and the next card is played
    // in frame 14.
    if (_delay > 0)
        --_delay;
    else if (_cur_spawn_index < _param_list.size())
        spawnNext();
    _is_running = _cur_spawn_index < _param_list.size();
    return !_is_running;
}

void LogicAICommand_Spawn_Unit_Multi::spawnNext() {
    const LogicAICommand_Param& entry = _param_list[_cur_spawn_index];
    const auto card = cardAt(entry.i_value);
    // The index stays, so the whole squad waits for this card. An empty slot or a locked card is
    // skipped instead.
    if (card && !checkMana(card->getTrainingCost())) return;
    if (card && !card->isLock()) card->isSpell() ? castAt(card, entry.p_value) : spawnNear(card, entry.p_value);
    if (++_cur_spawn_index < _param_list.size()) _delay = delayBetween(entry, _param_list[_cur_spawn_index]);
}

int LogicAICommand_Spawn_Unit_Multi::delayBetween(const LogicAICommand_Param& last,
                                                  const LogicAICommand_Param& next) const {
    return next.i_value == last.i_value ? Util::IntRandom(0, 1) : Util::IntRandom(3, 5);
}

}  // namespace tarnhold
