#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Its shots slow the attacks of buildings and shrink the ground on which they let units deploy.
class LogicLegendGorilla : public LogicCharacter {
public:
    static constexpr auto buff_id_spawn_range = GameConst::BuffID::makeID("legend.gorilla.debuff"),
                          buff_id_attack_speed = GameConst::BuffID::makeID("legend.gorilla.buff");

    // Tells the building when its spawn range changes.
    class GorillaBuffEffect : public LogicBuffEffect {
    protected:
        void StartBuffEffect() override;
        void EndBuffEffect() override;

    private:
        Ptr<LogicBuilding> _owner_building;
    };

protected:
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
};

}  // namespace tarnhold
