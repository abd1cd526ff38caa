#pragma once

#include <vector>

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/units/LogicCoopBoss.h"

namespace tarnhold {

// Locks some of the opponents' card slots as long as she is on the field.
class LogicMedusa : public LogicCoopBoss {
public:
    static constexpr auto decrease_ma = GameConst::BuffID::makeID("decrease.melee.attack");

    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void startDead(LogicActor& attacker) override;
    void EndCommand_Return() override;

private:
    void addLockSlotList();
    void AddStartBuff();
    void processLockSlot(Const::MatchCard_ModeLock_State state);

    std::vector<int> _list_lock_slot_index;
};

}  // namespace tarnhold
