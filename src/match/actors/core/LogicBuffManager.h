#pragma once

#include <array>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "match/actors/core/LogicBuffEffect.h"

namespace tarnhold {

// The buffs of one actor and the sums of their parameters by buff type.
class LogicBuffManager {
public:
    using EffectMap = OrderedMap<std::int64_t, Shared<LogicBuffEffect>>;

    // Starts or renews an effect. Returns none when the actor already carries this buff as another class than T.
    template <class T>
    Shared<T> Add(Const::TeamType attacker_team_type, int attacker_id, Const::BuffID buff_id, Const::BuffType type,
                  int duration, IntFloat param1, IntFloat param2) {
        if (const Shared<LogicBuffEffect>* found = _effect_map.find(LogicBuffEffect::makeKey(buff_id, type))) {
            Shared<T> effect = std::dynamic_pointer_cast<T>(*found);
            if (effect) renew(effect, duration, attacker_id, param1, param2);
            return effect;
        }
        Shared<T> effect = makeShared<T>();
        start(effect, attacker_team_type, attacker_id, buff_id, type, duration, param1, param2);
        return effect;
    }
    void remove(Const::BuffID id, Const::BuffType type);
    void addRemainFrameAll(int frames);
    // Ends everything without events.
    void reset(LogicActor& owner);
    // Forgets the effects, each of which holds the owner, without ending them.
    void dropEffects();
    // whether the sums were computed anew
    bool doStep();

    bool hasBuff(Const::BuffID id, Const::BuffType type) const {
        return _effect_map.contains(LogicBuffEffect::makeKey(id, type));
    }
    int GetBuffCounts(Const::BuffType type) const { return _buff_counts.at(type); }
    IntFloat operator[](Const::BuffType type) const { return _buff_params.at(type); }
    const std::array<IntFloat, Const::BuffType_Count>& getBuffParams() const { return _buff_params; }
    Ptr<LogicActor> getOwner() const;
    const EffectMap& getEffectMap() const { return _effect_map; }
    const Shared<LogicBuffEffect>& getEffectProvocation() const { return _effect_provocation; }
    // appends the attackers of a type's effects; with a reference id only of effects whose first attacker has it
    void getEffectMapAttacker(std::vector<LogicActor*>& list, Const::BuffType type, int attaker_ref_id) const;

    void hashState(StateHash& hash) const;

private:
    void start(const Shared<LogicBuffEffect>& effect, Const::TeamType attacker_team_type, int attacker_id,
               Const::BuffID buff_id, Const::BuffType type, int duration, IntFloat param1, IntFloat param2);
    void renew(const Shared<LogicBuffEffect>& effect, int duration, int attacker_id, IntFloat param1, IntFloat param2);
    void raise(int event, const Shared<LogicBuffEffect>& effect) const;
    void recalcBuffParams();

    EffectMap _effect_map;
    LogicActor* _owner = nullptr;  // no Ptr: the actor would hold itself
    bool _dirty_params = false;
    std::array<IntFloat, Const::BuffType_Count> _buff_params{};
    std::array<int, Const::BuffType_Count> _buff_counts{};
    Shared<LogicBuffEffect> _effect_provocation;
    std::vector<std::int64_t> _ended;  // keys; scratch of a step
};

}  // namespace tarnhold
