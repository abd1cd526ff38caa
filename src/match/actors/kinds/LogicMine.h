/*
 * Declares a building driven by two frame counters, one for the next payment and one for the wait
 * after its destruction; the second also decides whether the mine still pays and dominates.
 */
#pragma once

#include "match/actors/kinds/LogicBuilding.h"

namespace tarnhold {

// Pays mana to its owner. A destroyed mine stays for a moment, without paying or dominating.
class LogicMine : public LogicBuilding {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void doStep() override;

    IntFloat GetBuildingTime() const override;
    IntFloat getDominationRange() const override;
    bool isEnchanced() const { return _is_enchanced; }
    // The counter itself is the state, so there is no flag that could disagree with it.
    bool isWaitingDelete() const { return _remain_delete_frame > 0; }
    IntFloat getCurrentRefillAmount() const;
    void SetRefillExtraAddAmount(IntFloat amount, Ptr<LogicActor> artifact);
    void startDead(LogicActor& attacker) override;

    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void ProcessEtc() override;
    void dropLinks() override;
    void OnBuildingActivated() override;
    virtual void UpdateRefillAmount();

private:
    void ProcessDelete();

    bool _is_enchanced = false;
    int _remain_refill_mana = 0;
    int _refill_interval = 0;
    IntFloat _refill_amount;
    IntFloat _refill_amount_boost1;
    IntFloat _refill_amount_boost2;
    // Kept apart from the amounts above, so that UpdateRefillAmount() can reload them without
    // losing it.
    IntFloat _refill_extra_add;
    Ptr<LogicActor> _artifact_actor;
    int _remain_delete_frame = 0;
    // Held from startDead() until ProcessDelete(), since the report comes frames after the blow.
    Ptr<LogicActor> _destroyer;
};

}  // namespace tarnhold
