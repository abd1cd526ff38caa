#pragma once

#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/field/LogicField.h"

namespace tarnhold {

// A partner's graph: other processes, and more values. The "team member" of their names is the first of the other team.
class LogicCoopAINodeLogic : public LogicAINodeLogic {
public:
    float GetGameStateValue(int value_type) const override;

private:
    void act(const AINode& node) override;

    const LogicActorList& teamActors(int team_type) const;
    // the player's actors, except buildings
    LogicActorList armyOf(const LogicMatchBrain& brain) const;
    LogicActorList getAIBuildings() const;
    LogicActorList getOpponentTotalActorList() const;
    // the number that the present condition compares with
    float inputOfCondition() const;

    int linePopulation(bool left) const;
    float getAverageY(const LogicActorList& actors) const;
    bool needsRangeProtection() const;
    float towerImportance() const;
    int towerTypeCount() const;
    float castleHp(Const::TeamType team_type) const;
};

}  // namespace tarnhold
