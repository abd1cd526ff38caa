#pragma once

#include "core/constants/ActorConst.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// A side of an authored scene, for instance one that shows what a card does: its events may name any actor, which
// appears at once and costs nothing.
class LogicMatchBrain_Preview : public LogicMatchBrain {
public:
    void OnReturnCompleted(LogicActor&) override {}
    IntFloat getRefBasePowerParam(const RefActorBasePower& power, int paramIndex) const override;

protected:
    int ProcessSync_Event_SpawnActor(const PlayEvent& event) override;
    int ProcessSync_Event_ControlHero(const Shared<PlayEvent>& event) override;

private:
    Ptr<LogicActor> spawnHero(int ref_id, Vector2 position, IntFloat hp);
    Ptr<LogicActor> spawnOther(const Shared<LogicMatchCard>& card, Vector2 position);

    Shared<LogicMatchHeroSkill> skillOfHero(Const::HeroSkillType type) const;
    bool canUseHero() const;
    template <class F>
    void eachCharacter(F&& command);

    Shared<LogicMatchCard_Hero> _hero;  // of the last hero spawn
};

}  // namespace tarnhold
