#pragma once

#include "ui/battle/Forward.h"

namespace tarnhold {

// Marks the point that a hero's skill is aimed at. Positions are those of the simulation.
class UIHeroSkillTarget : public Component {
public:
    enum class TargetType : int { Normal, Ping };

    Ref<ActorData> range_effect;  // of an Effect_Spell
    std::array<Ref<Node>, 2> rt_ping;

    void Setup(Ref<MatchClient> match_client, Ptr<LogicHero> hero_actor, Float2 pos, TargetType type);
    // Of a ping, the extra value chooses the mark: 1 or 2.
    void UpdatePosition(Float2 pos, int extra_value);
    void Hide();
    void Reset();

    FIELDS(UIHeroSkillTarget, range_effect, rt_ping)

private:
    Ref<MatchClient> _match_client;
    TargetType _target_type = TargetType::Normal;
};

}  // namespace tarnhold
