#pragma once

#include "match/actors/kinds/LogicBuilding.h"

namespace tarnhold {

// Raises its owner's population limit while it stands; the brain counts it.
class LogicCamp : public LogicBuilding {
public:
    IntFloat GetBuildingTime() const override;
};

}  // namespace tarnhold
