#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Bursts some time after its death, and freezes and hurts the enemies around it.
class LogicIceGolem : public LogicCharacter {
public:
    static constexpr auto _buff_id = GameConst::BuffID::makeID("hero.leonhart.active");

    void startDead(LogicActor& attacker) override;
    void hashState(StateHash& hash) const override;

protected:
    void processDead() override;

private:
    void explode();

    int _explosion_frame = 0;  // 0: none to come
};

}  // namespace tarnhold
