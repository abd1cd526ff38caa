#pragma once

#include "core/base/OrderedMap.h"
#include "core/math/FloatVector.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// What a buff looks like on the actor that carries it.
class MatchClientBuffEffect {
public:
    static Shared<MatchClientBuffEffect> create(Ref<MatchClientActor> owner, Ref<ActorData> effect_source,
                                                Shared<LogicBuffEffect> logic_buff_effect);

    std::int64_t getKey() const;
    const Shared<LogicBuffEffect>& getLogicBuffEffect() const { return _logic_buff_effect; }
    Ref<Effect_Buff> getEffect() const { return _effect; }

    void setDir(Float2 look_pos);
    void spawnStartEffect(Ref<ActorData> effect_source, Ref<Node> parent);
    void changeScale(float effect_scale);
    // It stops at once, and goes when its last particles have.
    void deleteEffect();

private:
    void init(Ref<MatchClientActor> owner, Ref<ActorData> effect_source, Shared<LogicBuffEffect> logic_buff_effect);

    Ref<MatchClientActor> _owner;
    Ref<Effect_Buff> _effect;
    Shared<LogicBuffEffect> _logic_buff_effect;
    float _delete_delay = 0.2f;
};

// The effects on one actor: one at most for each buff.
class MatchClientBuffEffectManager {
public:
    void register_(Shared<MatchClientBuffEffect> effect);
    void unregister(std::int64_t key);
    void clear();
    bool containsBuff(std::int64_t key) const { return _effect_map.contains(key); }

private:
    OrderedMap<std::int64_t, Shared<MatchClientBuffEffect>> _effect_map;
};

}  // namespace tarnhold
