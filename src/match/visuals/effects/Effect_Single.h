#pragma once

#include <functional>
#include <optional>

#include "match/visuals/data/ActorData.h"

namespace tarnhold {

// The actors that an effect comes from and is meant for.
struct Effect_Param {
    Ref<MatchClientActor> new_owner, new_target;
};

// The particles below a node, as they were authored.
struct Effect_PSOriginalData {
    struct OriginalData {
        double duration = 0, start_delay = 0;
    };

    static Effect_PSOriginalData CreateOrignalData(const Node& root);
    static OriginalData GetOriginalData(const Particles& particles);

    OrderedMap<Ref<Particles>, OriginalData> map_data;
};

// An effect that is shown once, and goes back to its pool after its "duration_time".
class Effect_Single : public Component {
public:
    using Delegate_EffectPosition = std::function<Float3()>;
    using Spawned = std::function<void(Effect_Single& effect)>;

    // Returns none without a template.
    static Ref<Effect_Single> Spawn(Ref<ActorData> data, Float3 position, Ref<Node> parent, Effect_Param param = {});
    template <class T>
    static Ref<T> Spawn(Ref<ActorData> data, Float2 position, Ref<Node> parent, Effect_Param param = {}) {
        return Spawn(data, Float3{position.x, position.y, 0}, parent, param).template as<T>();
    }
    // As a routine of the host. The position is asked when the time has come.
    static void SpawnDelayed(Ref<Component> host, Ref<ActorData> data, Delegate_EffectPosition position,
                             Ref<Node> parent, float delay_time, Effect_Param param = {}, Spawned callback_spawn = {});
    static void SpawnDelayed(Ref<Component> host, Ref<ActorData> data, Float3 position, Ref<Node> parent,
                             float delay_time, Effect_Param param = {}, Spawned callback_spawn = {});

    void Setup(Ref<ActorData> actor_data, Float3 position, Effect_Param param = {});
    void SetDurtionTime(float duration_time);
    // Always from the authored scale and delays.
    void ChangeScale(float original, float target);
    void ChangeStartDelay(int root, float original, float target);

    Ref<ActorData> getActorData() const { return _actor_data; }
    // Changes whenever it goes back to its pool.
    int use() const { return _use; }

    void OnDeleteBySceneObjectCache() { ++_use; }
    CALLS(Effect_Single, OnDeleteBySceneObjectCache)

protected:
    virtual void init();
    virtual void SetDurtionTime();
    Ptr<const Effect_PSOriginalData> GetPSOriginalData(int root);

    Ref<ActorData> _actor_data;

private:
    OrderedMap<int, Effect_PSOriginalData> _original_map;
    std::optional<Float3> _original_scale;
    int _use = 0;
};

// An effect that its owner remembers. It reads as none once it is back in its pool, even when it is in use again.
template <class T>
class HeldEffect {
public:
    HeldEffect(Ref<T> effect = {}) : _effect(effect), _use(effect ? effect->use() : 0) {}
    Ref<T> get() const { return _effect && _effect->use() == _use ? _effect : nullptr; }

private:
    Ref<T> _effect;
    int _use;
};

// The area of a spell: as large as its range, with its hit on time, and for as long as it works.
class Effect_Spell : public Effect_Single {
public:
    // The linked effect itself, set up where it is.
    template <class T>
    static Ref<T> PrepareLink(ActorData& actor_data, ActorData::Id id) {
        const Ref<ActorData> linked = actor_data.FindLinkActorData(id);
        const Ref<T> effect = ActorData::PrepareComponentClass<T>(linked);
        if (effect) effect->Setup(linked, {});
        return effect;
    }

    void SetRange(float new_range);
    void SetHitDelay(float hit_delay);
    void SetHitStopEmit(float delay);
    void SetupDeleteDelayed(float delay_time);
    // In place of whatever the effect still waits for.
    void DelayedEvent(float delay_time, std::function<void()> callback);

protected:
    void init() override;
    void SetDurtionTime() override;

private:
    static constexpr int id_hit_root = nameHash("hit_root"), id_stop_root = nameHash("stop_root"),
                         id_ring_root = nameHash("ring_root");
    static constexpr float _end_anim_time = 0.16f;

    void endRingBefore(float seconds);

    Ref<Node> ring_root;
    Ref<Animator> _animator_ring;
};

}  // namespace tarnhold
