#pragma once

#include "match/ai/tactics/army/LogicAITactic_Basic.h"

namespace tarnhold {

// Meets the most dangerous cell of the field status with units whose roles answer what stands there.
class LogicAITactic_Defense : public TacticOfType<LogicAIConst::TacticType::defense, LogicAITactic_Basic> {
public:
    void init(LogicAIModule& owner) override;
    void analyze() override;
    bool analyzeCustom() override;
    Command makeCommand() override;
    void reset() override;

    Ptr<const FieldCell> getDefenseTargetCell() const { return _defense_target_cell; }

    // The hero in place of a unit: when there is none, or when three own units are there to cover it.
    Card decideHeroSpawn(const Card& normal_best_unit) const;
    // All at the gathering point, not spread. Answers the mana spent.
    int pickNBuildSpawn(ParamList& list, int mana_max, const CardPickerFunction& picker) const;
    // Right in front of the target's enemies; a ranged unit as far from them as it shoots.
    bool findBestSpawnPosition(const LogicMatchCard& unit, IntVector2& spawn_pos) const;

private:
    struct EnemySquard {
        bool cannot_attack_air = true;
        bool range_attacker_effective = false;  // a splash would fell most of it
        bool air_unit = false;                  // flyers that attack the ground
        int air_unit_score = 0;
    };

    void analyzeEnemySquard();
    void buildDefeneSquard(ParamList& list);
    void buildByRoles(ParamList& list, int mana);
    Card pickTanker(int mana_max) const;
    Card pickRangeDealer(int mana_max) const;
    Card pickAirUnit(int mana_max) const;
    Card pickAirAttacker(int mana_max) const;

    int BuildDragSpawn(ParamList& list, const LogicMatchCard& card, int mana, int total_spawn_count) override;
    int CalcSpawnHeight(const LogicMatchCard& card, int spawn_index, int total_spawn_count) override;

    Ptr<const FieldCell> _defense_target_cell;
    EnemySquard _enemy_squard;
};

}  // namespace tarnhold
