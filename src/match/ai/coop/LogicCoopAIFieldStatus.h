#pragma once

#include <map>

#include "match/ai/module/UnitKinds.h"
#include "match/ai/status/Lane.h"

namespace tarnhold {

class LogicCoopAIFieldStatus;
class LogicCoopAIModule;

// A lane from the bottom up. The state is the process that asks: Coop_NormalDefense meets those who have come near,
// any other all who are in the lane's columns.
class LogicCoopAIFieldStatus_Cell : public ai::Lane {
public:
    LogicCoopAIFieldStatus_Cell(const LogicCoopAIFieldStatus& owner, int index) : Lane(index), _owner(&owner) {}

    bool isInside(IntVector2 cell) const override { return reaches(cell, _cell_rect.top); }
    bool isInsideDefense(IntVector2 cell) const override { return reaches(cell, _cell_rect.top + defense_margin); }
    bool isTarget(const LogicActor& opponent) const;
    bool isOffenseTarget(const LogicActor& opponent) const { return isInsideWidth(ai::cellOf(opponent)); }

    // the one that has come farthest
    Ptr<LogicActor> getTargetActor(int state, const LogicActorList& opponents) const;
    LogicActorList getTargetActors(int state, const LogicActorList& opponents) const;

    // In mana: opponents by the kind that they are; of defenders only the last that counters a kind counts.
    static ai::ByKind<int> opponentCosts(const LogicActorList& targets);
    static ai::ByKind<int> defenderCosts(const LogicActorList& defenders);

private:
    bool reaches(IntVector2 cell, int top) const {
        return isInsideWidth(cell) && cell.y >= _cell_rect.bottom && cell.y <= top;
    }
    LogicActorList targets(int state, const LogicActorList& opponents) const;

    const LogicCoopAIFieldStatus* _owner;
};

// Two lanes in front of the partner's castle, which grow around its towers.
class LogicCoopAIFieldStatus : public ai::Lanes<LogicCoopAIFieldStatus_Cell> {
public:
    explicit LogicCoopAIFieldStatus(const LogicCoopAIModule& owner);

    void doStep();
    void registerBuildings();
    // By lane: the mana of its targets that its defenders leave open.
    std::vector<ai::ByKind<int>> scoreLanes(int state);

private:
    void resetCells();
    const LogicActor& getTopHeightBuilding(const LogicActorList& buildings);
    void fitAround(const LogicActor& building, int layer);
    void fitWidths();
    void fitHeight(LogicCoopAIFieldStatus_Cell& lane, const LogicActorList& buildings) const;
    const LogicActorList& ownActors() const;

    const LogicCoopAIModule& _owner;
    std::map<int, IntVector2> _dic_top_height_building;  // by the key of its search
};

}  // namespace tarnhold
