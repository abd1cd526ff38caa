#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// Sends the hero out whenever it waits, as far forward as it can land.
class LogicAITactic_HeroSpawn : public TacticOfType<LogicAIConst::TacticType::hero_spawn> {
public:
    void analyze() override { want(!isCoolingDown() && isHeroWaiting()); }
    Command makeCommand() override;

private:
    const FieldCell& selectTargetCell() const;
};

// An aimed skill waits for a crowd, any other for a fight.
class LogicAITactic_HeroActiveSkill : public TacticOfType<LogicAIConst::TacticType::hero_active_skill> {
public:
    void analyze() override;
    Command makeCommand() override;

private:
    const Shared<LogicMatchHeroSkill>& skill() const { return hero()->skills()[Const::HeroSkillType_Active]; }

    Ptr<const FieldCell> _target_cell;
};

// Puts the hero in the way of the opponent's, or else opposite to the opponent's front building.
class LogicAITactic_DeployHero : public TacticOfType<LogicAIConst::TacticType::deploy_hero> {
public:
    bool analyzeCustom() override { return want(isHeroWaiting()); }
    Command makeCommand() override;

private:
    std::optional<IntVector2> chooseCell() const;
};

}  // namespace tarnhold
