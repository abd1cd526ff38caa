#pragma once

#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// Puts another actor where it was cast.
class LogicSpell_Summon : public LogicSpell {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;

protected:
    void _calcFrameValue() override;

private:
    void spawnObjects();
};

}  // namespace tarnhold
