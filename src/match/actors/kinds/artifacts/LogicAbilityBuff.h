#pragma once

#include "core/base/OrderedMap.h"
#include "core/constants/ActorConst.h"
#include "match/actors/kinds/artifacts/LogicUpgradeTypeActor.h"

namespace tarnhold {

class LogicMatchAbility;

// Strengthens its player's actors of one type by an ability that was picked, and again whenever the ability grows.
class LogicAbilityBuff : public LogicUpgradeTypeActor {
public:
    static constexpr auto artifact_buff_ability_attack = GameConst::BuffID::makeID("artifact.buff.ability.attack");
    static constexpr auto artifact_buff_ability_hp = GameConst::BuffID::makeID("artifact.buff.ability.hp");
    static constexpr auto artifact_buff_ability_attack_range =
        GameConst::BuffID::makeID("artifact.buff.ability.attack.range");

    void hashState(StateHash& hash) const override;

protected:
    // A locked card doesn't suspend it.
    bool doStepLogic() override;

private:
    void strengthen(LogicActor& actor) const;

    OrderedMap<int, LogicActorSoftLink> _dic_target_actor;  // by actor id
    int _ability_revision = -1;
    Shared<LogicMatchAbility> _logic_ability;
};

}  // namespace tarnhold
