#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Shoots at what flies, and strikes what walks.
class LogicArtillery : public LogicCharacter {
protected:
    bool triesNearestFirst() const override { return false; }
    Ptr<LogicActor> ChooseAttackableActor(LogicPickActorDataList& actor_list) override;
    int CheckAttackableDistance(const LogicActor& target) override;
    bool isMeleeAgainst(const LogicActor& target) const override { return !target.isAirUnit(); }
};

}  // namespace tarnhold
