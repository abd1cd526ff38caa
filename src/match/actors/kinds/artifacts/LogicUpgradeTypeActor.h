#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

// A lasting upgrade of its player's side that stands on the field: nobody can see, aim at or hurt it.
class LogicUpgradeTypeActor : public LogicActor {
public:
    bool canPick() const override { return false; }
    bool isDead() const override { return false; }
    void doStep() override;
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override {
        return false;
    }

protected:
    void init() override;
    void ProcessEtc() override {}
    // Answers whether the effect is active: a locked card suspends it.
    virtual bool doStepLogic();
};

}  // namespace tarnhold
