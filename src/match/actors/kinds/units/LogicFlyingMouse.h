#pragma once

#include <vector>

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Hangs from two balloons, each a shield; what breaks one doesn't touch the next.
class LogicFlyingMouse : public LogicCharacter {
public:
    static constexpr int shield_max_count = 2;

    bool isDead() const override;
    void RecalcStats() override;
    void addPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) override;
    void subtractPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) override;
    int getShieldCount() const { return _shield_count; }

    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void decreaseHp(IntFloat damage, LogicActor& attacker) override;
    void onBrokenShield() override;

private:
    IntFloat shieldPower(int shields_left) const;

    int _shield_count = shield_max_count;
    std::vector<IntFloat> _predicted_damages;  // one by one
};

}  // namespace tarnhold
