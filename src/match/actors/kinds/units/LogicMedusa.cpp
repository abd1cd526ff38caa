/*
 * Reads from the power row which card slots to lock, and sends that list to the opposing brains on
 * spawn. Death and return send the same list again with the enabled state, so it must stay
 * unchanged in between. A lasting buff from param4 is added at spawn too.
 */
#include "match/actors/kinds/units/LogicMedusa.h"

#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicMedusa::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicCoopBoss::spawn(position, cell_position, field);
    // The list has to be filled before processLockSlot sends it below.
    addLockSlotList();
    AddStartBuff();
    processLockSlot(Const::MatchCard_ModeLock_State_Medusa);
}

void LogicMedusa::startDead(LogicActor& attacker) {
    LogicCoopBoss::startDead(attacker);
    processLockSlot(Const::MatchCard_ModeLock_State_Enable);
}

// A return leaves the field without a death, so the slots must be released here as well.
void LogicMedusa::EndCommand_Return() {
    LogicCoopBoss::EndCommand_Return();
    processLockSlot(Const::MatchCard_ModeLock_State_Enable);
}

// The mask is a decimal number: 101 locks slots 0 and 2.
void LogicMedusa::addLockSlotList() {
    constexpr int slot_count = 6;
    _list_lock_slot_index.clear();
    int mask = _ref_base_power->param5.toInt();
    // Digits are read from the right, so 10 locks slot 1 alone. Digits other than 1 leave their
    // slot open, and those past the sixth are ignored.
    for (int slot = 0; slot < slot_count; ++slot, mask /= 10)
        if (mask % 10 == 1) _list_lock_slot_index.push_back(slot);
}

void LogicMedusa::AddStartBuff() {
    AddLastingBuff(decrease_ma, Const::BuffType_Damage_Decrease_MA, _ref_base_power->param4);
    ForceStartBuffUpdate();
}

void LogicMedusa::processLockSlot(Const::MatchCard_ModeLock_State state) {
    for (const Ptr<LogicMatchBrain> brain : _match_room->getBrains(getOpponentTeamType()))
        brain->LockStateChangeMatchCard(_list_lock_slot_index, state);
}

}  // namespace tarnhold
