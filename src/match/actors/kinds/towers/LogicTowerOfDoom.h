#pragma once

#include "match/actors/kinds/LogicDefenseTower.h"

namespace tarnhold {

// Drops meteors on its targets. Everybody sees where it is being built.
class LogicTowerOfDoom : public LogicDefenseTower {
public:
    bool isCheckVisible() const override { return false; }
    void ForceErase() override;

protected:
    void startActivate() override;
    void initStartupHp() override;
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
    void processCoopForceReturn() override;
};

}  // namespace tarnhold
