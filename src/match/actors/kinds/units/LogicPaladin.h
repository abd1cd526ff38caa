#pragma once

#include <vector>

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Heals the heroes around it with every blow.
class LogicPaladin : public LogicCharacter {
public:
    void hashState(StateHash& hash) const override;

protected:
    void startMeleeAttack() override;
    void ProcessEtc() override;

private:
    void healHeroes();

    std::vector<int> _heal_delay_frames;  // left before each blow
};

}  // namespace tarnhold
