#pragma once

#include "core/base/OrderedMap.h"
#include "core/constants/ActorConst.h"
#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// Makes actors of its team immune, wherever they stand, until it ends. Actors that join the team meanwhile are
// protected for the time that is left.
class LogicSpell_Immune : public LogicSpell {
public:
    static constexpr auto artifact_buff_immune = GameConst::BuffID::makeID("artifact.buff.immune");

protected:
    void init() override;
    void _calcFrameValue() override;
    void UpdateCommand_Spell() override;
    void rangeHitTargets() override;

private:
    bool isProtected(const LogicActor& actor) const;

    OrderedMap<int, LogicActorSoftLink> _dic_target_actor;  // by actor id
};

}  // namespace tarnhold
