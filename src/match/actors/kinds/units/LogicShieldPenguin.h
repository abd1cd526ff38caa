#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Fights behind a shield, and is disarmed for a while when it breaks.
class LogicShieldPenguin : public LogicCharacter {
public:
    void RecalcStats() override;

protected:
    void init() override;
    void onBrokenShield() override;
    virtual void processDisarm();
};

}  // namespace tarnhold
