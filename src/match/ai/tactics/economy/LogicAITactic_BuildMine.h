#pragma once

#include "match/ai/tactics/economy/BuildTactic.h"

namespace tarnhold {

// Without graphs: the safest free mine spot, or the wish for a camp that leads to it.
class LogicAITactic_BuildMine : public TacticOfType<LogicAIConst::TacticType::build_mine, BuildTactic> {
public:
    void analyze() override;
    bool analyzeCustom() override;
    bool analyzeReserver() override { return !status().getEmptyMinePositionList().empty(); }
    Command makeCommand() override;
    void reset() override;

    bool hasValidMinePosition() const { return _has_valid_mine_position; }
    bool needCamp() const { return _need_camp; }
    IntVector2 getTargetMinePosition() const { return _target_mine_position; }

    // Spots that could be built on now; an enhanced one counts twice.
    int GetImmediatelyBuildMineCount() const;
    // The same, and the enhanced ones that are one camp away.
    int GetOptimumBuildMineCount() const;

private:
    bool isUrgent() const;
    void findBestMinePosition(const Spots& spots);
    void checkNeedCamp();
    Spots buildable(const Spots& spots) const;
    bool isOneCampAway(IntVector2 spot) const;

    bool _has_valid_mine_position = false;
    bool _need_camp = false;
    IntVector2 _target_mine_position;
};

}  // namespace tarnhold
