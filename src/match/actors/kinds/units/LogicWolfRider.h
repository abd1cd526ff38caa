#pragma once

#include <vector>

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Takes mana from the mines that it hits.
class LogicWolfRider : public LogicCharacter {
public:
    void hashState(StateHash& hash) const override;

protected:
    void ReserveAbility(int remain_frame) override;
    void ProcessDelayedAbility() override;

private:
    std::vector<int> _reserved_ablility_list;  // frames until each hit
};

}  // namespace tarnhold
