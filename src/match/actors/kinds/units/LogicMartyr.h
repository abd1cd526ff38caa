#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Dies where it stands when it is called back; its death heals the friends around it.
class LogicMartyr : public LogicCharacter {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("martyr.active.heal");

    void startDead(LogicActor& attacker) override;
    void StartCommand_Return(int remain_frame) override;

protected:
    void UpdateCommand_Return() override;
};

}  // namespace tarnhold
