#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// What the tactics share that place mines and camps. All places are cells.
class BuildTactic : public LogicAITactic {
protected:
    using Spots = LogicAIFieldStatus::Spots;

    int mineCost() const { return _owner->getTrainingCost(Const::ActorID_Mine); }
    int campCost() const { return _owner->getTrainingCost(Const::ActorID_Camp); }
    // across a camp's ground, in cells
    static float campReach() { return 2 * RefActor::GetActor(Const::ActorID_Camp)->unit_spawn_range.toFloat(); }
    IntVector2 castleCell() const;
    int castleRange() const;

    bool canBuildMine(IntVector2 spot) const;
    // Moves the cell to where a camp may stand, if there is such a place near it.
    bool snapCamp(IntVector2& cell) const;
    // Whether anything that can attack is within 15 cells.
    bool checkNearByEnemy(IntVector2 cell) const;
    // The first of those nearest to the bot's end; none but above row 0.
    static std::optional<IntVector2> hindmost(const Spots& spots);
    static IntVector2 midpoint(IntVector2 a, IntVector2 b) { return {(a.x + b.x) / 2, (a.y + b.y) / 2}; }
};

}  // namespace tarnhold
