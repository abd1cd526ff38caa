#pragma once

#include <array>

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Fires two shots at once, and has a range, speed and power of its own against what flies.
class LogicIntercepter : public LogicCharacter {
public:
    IntFloat getHitDelayTime(int index) const override;
    IntFloat getProjectileSpeed() const override;
    IntFloat calcAttackPower(LogicActor& target) override;

protected:
    void init() override;
    Ptr<LogicActor> ChooseAttackableActor(const EnemySearch& search) override;
    int CheckAttackableDistance(const LogicActor& target) override;
    void startRangeAttack() override;

private:
    bool aimsAtAir() const { return _attack_target && _attack_target->isAirUnit(); }

    std::array<IntFloat, 2> _hit_delay_times_air{};
};

}  // namespace tarnhold
