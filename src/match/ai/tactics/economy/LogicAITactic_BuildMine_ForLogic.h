#pragma once

#include "match/ai/tactics/economy/BuildTactic.h"

namespace tarnhold {

// For graphs: a mine on the spot of the own half that needs the fewest camps, or the next of those camps.
class LogicAITactic_BuildMine_ForLogic : public TacticOfType<LogicAIConst::TacticType::build_mine_logic, BuildTactic> {
public:
    bool analyzeCustom() override;
    bool analyzeReserver() override { return !status().getEmptyMinePositionList().empty(); }
    Command makeCommand() override;

    IntVector2 getTargetMinePosition() const { return _target_mine_position; }

private:
    struct EmptyMineInfo {
        IntVector2 pos;
        IntVector2 pos_near_camp;  // or the castle
        int priority = 0;          // camps that are still needed
    };

    EmptyMineInfo judge(IntVector2 spot, bool is_enhanced) const;
    // the best first
    std::vector<EmptyMineInfo> rankSpots() const;

    EmptyMineInfo _target_mine;
    IntVector2 _target_mine_position;
    std::optional<EmptyMineInfo> _reserved_target_mine;  // a camp has been ordered for it
};

}  // namespace tarnhold
