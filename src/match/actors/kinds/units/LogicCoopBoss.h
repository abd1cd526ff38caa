#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// The bosses that modes against the machine put on the field.
class LogicCoopBoss : public LogicCharacter {
public:
    bool not_use_deploy_ready_effect = false;

protected:
    void init() override;
    std::unique_ptr<LogicMatchActorParam> CreateBattleParam() override;
    bool ProcessDeploy() override;
    void onDeployEnd() override;

    // A buff on itself that lasts until the match ends.
    void AddLastingBuff(Const::BuffID id, Const::BuffType type, IntFloat param1);
};

}  // namespace tarnhold
