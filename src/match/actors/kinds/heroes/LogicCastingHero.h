#pragma once

#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

// A hero that walks within reach of the skill's target, casts, and fights on after recovering. The skill
// is used up by the cast alone. Meanwhile the hero can't be called back to the castle.
class LogicCastingHero : public LogicHero {
public:
    void UseActiveSkill(Vector2 position) override;
    bool isNeedMovingForUseActiveSkill() const override { return true; }
    // Another command on the way ends it, too.
    bool isMovingForUseActiveSkill() const override { return _moving_for_use_active_skill && hasSkillCommand(); }
    void CancelMovingForUseActiveSkill() override;
    bool canReturn() const override;
    void hashState(StateHash& hash) const override;

protected:
    void init() override;

    // how near the hero must come, in cells
    virtual IntFloat castRange() const = 0;
    virtual bool isWithinCastRange() const { return ReachToDestination(active_skill_range); }
    // Sets the frame from which on the hero fights again, if it casts at all.
    virtual void castSkill(Vector2 target) = 0;
    // Whether the cast goes on.
    virtual bool stepCast(Vector2 target) { return false; }
    // The hero's team sees the place where the skill comes down.
    void revealTarget(Vector2 target, IntFloat radius, float seconds);

    bool _moving_for_use_active_skill = false;
    IntFloat active_skill_range;  // field units
    int active_skill_step = 0;    // 0: on the way, 1: cast

private:
    bool hasSkillCommand() const { return _has_command && _cur_command.type == Const::CommandType::Skill; }
    void startCommandSkill(Vector2 position);
    void updateCommandSkill();
    int walkToCast();
    int recoverFromCast();
};

}  // namespace tarnhold
