#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Goes for the character that shoots farthest, then for buildings, which suffer more from its shots.
class LogicSniper : public LogicCharacter {
public:
    IntFloat calcAttackPower(LogicActor& target) override;

protected:
    Ptr<LogicActor> ChooseAttackableActor(const EnemySearch& search) override;
};

}  // namespace tarnhold
