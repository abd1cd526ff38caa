#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Her shots slow the walk and the strikes of their targets for a while.
class LogicFrostEnchantress : public LogicCharacter {
public:
    static constexpr auto move_buff_id = GameConst::BuffID::makeID("frostenchantress.move.buff"),
                          attack_buff_id = GameConst::BuffID::makeID("frostenchantress.attack.buff");

protected:
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
};

}  // namespace tarnhold
