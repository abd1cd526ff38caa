#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Breathes fire: a cone that hits later and weaker the farther it goes.
class LogicSalamander : public LogicCharacter {
protected:
    void init() override;
    void startMeleeAttack() override;

private:
    bool inCone(Vector2 aim, const LogicActor& hit) const;
    // the section of the cone that a part of the hit range lies in
    int sectionOf(IntFloat ratio) const;
};

}  // namespace tarnhold
