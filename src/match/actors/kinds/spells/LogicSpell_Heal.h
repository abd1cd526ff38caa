/*
 * Declares a healing spell that reuses the range hit of its base class with the sides swapped.
 */
#pragma once

#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// Heals the caster's side and neutral actors in ticks.
class LogicSpell_Heal : public LogicSpell {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void hashState(StateHash& hash) const override;

protected:
    void _calcFrameValue() override;
    void UpdateCommand_Spell() override;
    // The hit picks the enemies of this team, so naming the opponents brings in the caster's side.
    Const::TeamType hitTargetTeamType() const override { return getOpponentTeamType(); }
    void hitTarget(const LogicRangeHitData& hit_data) override;

private:
    // A frame of the match, not a countdown.
    int _next_heal_frame = 0;
    IntFloat _single_heal_power;
};

}  // namespace tarnhold
