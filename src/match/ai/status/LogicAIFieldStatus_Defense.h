#pragma once

#include "match/ai/status/Lane.h"

namespace tarnhold {

class LogicAIFieldStatus_Defense;

class LogicAIFieldStatus_DefenseCell : public ai::BotLane {
public:
    LogicAIFieldStatus_DefenseCell(const LogicAIFieldStatus_Defense& owner, int index)
        : BotLane(index), _owner(&owner) {}

    // Whether the bot sees that opponent, and this is the lane to meet it.
    bool isTarget(const LogicActor& opponent) const override;

private:
    const LogicAIFieldStatus_Defense* _owner;
};

// Three lanes in front of a bot's castle, which grow around its forward buildings.
class LogicAIFieldStatus_Defense : public ai::Lanes<LogicAIFieldStatus_DefenseCell> {
public:
    explicit LogicAIFieldStatus_Defense(const LogicAIModule& owner);

    // At most once a frame.
    void updateFieldStatus();
    const LogicAIModule& getOwner() const { return _owner; }

private:
    void resetCells();
    void updateField(const LogicActorList& spawn_buildings);
    void setupBuildingInfo(const LogicActorList& spawn_buildings, int layer);
    void updateCellWidth();
    void updateCellHeight(LogicAIFieldStatus_DefenseCell& lane, const LogicActorList& spawn_buildings) const;
    int laneOf(const LogicActor* building) const { return getCellIndexWidth(ai::cellOf(*building)); }

    const LogicAIModule& _owner;
    int _updated_frame = 0;
};

}  // namespace tarnhold
