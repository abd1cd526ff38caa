#pragma once

#include "match/ai/tactics/LogicAITactic.h"

// A partner's tactics that do just what its graph says.

namespace tarnhold {

// Any unit of the hand, at a given cell.
class LogicCoopAITactic_SpawnUnit : public TacticOfType<LogicAIConst::TacticType::coop_spawn_unit> {
public:
    void setSpawnPosition(IntVector2 cell) { spawn_position = cell; }
    bool analyzeCustom() override { return want(true); }
    Command makeCommand() override;

private:
    IntVector2 spawn_position;
};

// Any ability of the given types.
class LogicCoopAITactic_SelectAbility : public TacticOfType<LogicAIConst::TacticType::coop_select_ability> {
public:
    // "3,5"
    void setAbilityType(std::string_view text);
    bool analyzeCustom() override;
    Command makeCommand() override;

private:
    std::vector<int> _selected_type_list;
};

// Any spell of the hand, at the wave's boss.
class LogicCoopAITactic_UseSpell : public TacticOfType<LogicAIConst::TacticType::coop_use_spell> {
public:
    static bool isBoss(int ref_id) { return Const::isCoopBoss(ref_id); }
    bool analyzeCustom() override { return want(!castableSpells().empty()); }
    Command makeCommand() override;

private:
    Cards castableSpells() const;
};

// Any tower of the hand, as near to the castle as it may stand.
class LogicCoopAITactic_SpawnTower : public TacticOfType<LogicAIConst::TacticType::coop_spawn_tower> {
public:
    bool analyzeCustom() override { return want(true); }
    Command makeCommand() override;

private:
    std::optional<IntVector2> findPlace(const LogicMatchCard& tower) const;
};

}  // namespace tarnhold
