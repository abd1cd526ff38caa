#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Whom her shots hit walks and strikes more slowly for a while.
class LogicFrostEnchantress : public LogicCharacter {
public:
    static constexpr auto move_buff_id = GameConst::BuffID::makeID("frostenchantress.move.buff"),
                          attack_buff_id = GameConst::BuffID::makeID("frostenchantress.attack.buff");

protected:
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
};

}  // namespace tarnhold
