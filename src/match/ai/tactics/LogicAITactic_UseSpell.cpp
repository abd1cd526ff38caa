/*
 * Picks a spell and aims it at the middle of the enemy units in the cell that has the most of
 * them. A reserved spell goes before the bot's own pick. analyzeCustom stores both spell and cell,
 * so it must run before makeCommand.
 */
#include "match/ai/tactics/LogicAITactic_UseSpell.h"

#include "match/sim/cards/LogicMatchCard_Spell.h"

namespace tarnhold {

void LogicAITactic_UseSpell::SetReserveSpell(int spell_id) {
    // An id that matches no unlocked spell leaves an earlier reservation in place.
    for (const Spell& spell : unlockedSpells())
        if (spell->getRefId() == spell_id && spell_id != Const::ActorID_Spell_Seer) _reserved_spell = spell;
}

bool LogicAITactic_UseSpell::analyzeCustom() {
    // A reserved spell that is not ready is dropped and ends this attempt. The next call is free
    // to pick another.
    if (_reserved_spell && (_reserved_spell->isLock() || _reserved_spell->getRemainCoolTime() > 0)) {
        _reserved_spell = nullptr;
        return false;
    }
    _pick_spell = _reserved_spell ? _reserved_spell : PickAttackSpell();
    _target_cell = &status().GetCell_EnemyUnitInField();
    return want(_pick_spell && !_target_cell->getEnemyUnits().empty() && mana() >= _pick_spell->getTrainingCost());
}

LogicAITactic::Command LogicAITactic_UseSpell::makeCommand() {
    // A reservation lasts for one command at most.
    _reserved_spell = nullptr;
    if (!_pick_spell) return nullptr;
    return command(LogicAIConst::CommandType::use_spell,
                   Param::Create(_pick_spell->getIndex(), _target_cell->enemyCentre()));
}

std::vector<LogicAITactic_UseSpell::Spell> LogicAITactic_UseSpell::unlockedSpells() const {
    std::vector<Spell> spells;
    for (const Card& card : deck().getCards())
        if (const Spell spell = std::dynamic_pointer_cast<LogicMatchCard_Spell>(card); spell && !spell->isLock())
            spells.push_back(spell);
    return spells;
}

LogicAITactic_UseSpell::Spell LogicAITactic_UseSpell::PickAttackSpell() const {
    Spell last;
    // The loop runs to the end, so of several ready spells the last in deck order wins.
    for (const Spell& spell : unlockedSpells())
        if (spell->getRefId() >= Const::ActorID_Spell_BladeWind && spell->getRefId() <= Const::ActorID_Spell_Poison &&
            spell->getRemainCoolTime() < 1)
            last = spell;
    return last;
}

}  // namespace tarnhold
