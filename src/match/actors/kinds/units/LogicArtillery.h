#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Shoots at what flies, and strikes what walks.
class LogicArtillery : public LogicCharacter {
protected:
    Ptr<LogicActor> ChooseAttackableActor(const EnemySearch& search) override;
    int CheckAttackableDistance(const LogicActor& target) override;
    bool isMeleeAgainst(const LogicActor& target) const override { return !target.isAirUnit(); }
};

}  // namespace tarnhold
