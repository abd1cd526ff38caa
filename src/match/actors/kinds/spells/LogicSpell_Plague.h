#pragma once

#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// Spreads its power over ticks.
class LogicSpell_Plague : public LogicSpell {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    // of one tick
    IntFloat getAttackPower() const override { return _single_attack_power; }
    void hashState(StateHash& hash) const override;

protected:
    void _calcFrameValue() override;
    void UpdateCommand_Spell() override;
    void startDisappear() override;

private:
    int _next_hit_frame = 0;
    IntFloat _single_attack_power;
};

// Sleeps until its room lets it break out.
class LogicSpell_Challenge_Plague : public LogicSpell_Plague {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

private:
    int _remain_active_frame = 0;
};

}  // namespace tarnhold
