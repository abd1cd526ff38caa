#pragma once

#include "match/visuals/actors/MatchClientActor.h"

namespace tarnhold {

// A height that moves towards its target at a steady speed.
class MatchClientActorHeightModifier {
public:
    void set(float current, float target, float speed);
    // Whether it has moved.
    bool update(float seconds);
    float getTarget() const { return _target; }
    float getCurrent() const { return _current; }

private:
    float _target = 0, _current = 0, _speed = 0;
};

// A unit or hero that walks or flies. It drops in or plays its own entry, with a gauge while it is deployed.
class MatchClientCharacter : public MatchClientActor {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void initWaitSpawn(Float3 position) override;

protected:
    void linkEffects() override;
    void resetTransformers() override;
    void initTransform() override;
    void initTransformDragDeploy() override;
    void initTransformWaitSpawn(Float3 position) override;
    void updateTransform() override;
    void onStartDisappear(Event param) override;

    // 1 at the first frame of the deploy, 0 at its end.
    virtual float getRemainDeployingRatio() const;
    virtual void spawnDelayEffect();
    virtual Ref<ActorData> getSpawnEffect(int team_type) const;
    void spawnDeployEffect();
    virtual void onDeployEffectSpawned(Effect_Single& effect);
    Ref<ActorData> ownSpawnEffect(int team_type) const;

private:
    void placeAtHeight();

    MatchClientActorHeightModifier _height_modifier;
    Ref<Effect_DeployDelay> _effect_deploy_gauge;
};

}  // namespace tarnhold
