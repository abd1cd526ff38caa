#pragma once

#include "match/ai/tactics/economy/BuildTactic.h"

namespace tarnhold {

// Camps: without graphs up the middle until the population is at its limit, for a graph towards free mine spots.
class LogicAITactic_BuildCamp : public TacticOfType<LogicAIConst::TacticType::build_camp, BuildTactic> {
public:
    void analyze() override;
    bool analyzeCustom() override;
    Command makeCommand() override;
    void reset() override;

    // (0, 0) is none
    IntVector2 getTargetPosition() const { return _target_position; }
    void setTargetPosition(IntVector2 pos) { _target_position = pos; }

    // The free spot nearest to the castle; the very first camp has a place of its own.
    IntVector2 findBestCampPosition_For_Mine() const;
    IntVector2 findBestCampPosition_For_EnchancedMine() const;

private:
    IntVector2 nearestToCastle(const Spots& spots) const;
    bool isPopulationAtLimit() const;
    IntVector2 findBestCampPosition() const;
    IntVector2 findBestCampPosition_For_Logic() const;
    static IntVector2 placeToServe(const Spots& spots, IntVector2 otherwise);

    IntVector2 _target_position;
};

}  // namespace tarnhold
