#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// Casts an attack spell into the thickest crowd of enemies, if it can be paid at once.
class LogicAITactic_UseSpell : public TacticOfType<LogicAIConst::TacticType::use_spell> {
public:
    // The next cast is of this spell, if the deck has it.
    void SetReserveSpell(int spell_id);
    bool analyzeCustom() override;
    Command makeCommand() override;

private:
    using Spell = Shared<LogicMatchCard_Spell>;
    std::vector<Spell> unlockedSpells() const;
    // the last ready one of the deck
    Spell PickAttackSpell() const;

    Ptr<const FieldCell> _target_cell;
    Spell _pick_spell;
    Spell _reserved_spell;
};

}  // namespace tarnhold
