#pragma once

#include "match/visuals/actors/MatchClientActor.h"

namespace tarnhold {

// Stands where it was placed. It rises in steps behind a construction site, and once seen it stays seen.
class MatchClientBuilding : public MatchClientActor {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void updateFixed() override;
    void onFreeToCache() override;

    Ptr<LogicBuilding> getLogicBuilding() const { return _logic_building; }
    // Forgets the gauge that it has kept; with clearCache that goes back to its pool.
    virtual void clearGaugeEffect(bool clearCache) {}

protected:
    void linkAnimator() override { _animator = _actor_data->animator; }
    void linkEffects() override;
    void initAnimator() override;
    void bindLogicEvent() override;
    int getFogState() const override;
    void updateAnimatorState() override;
    void updateTransform() override {}
    void onStartDead(Event param) override;
    void onStartDisappear_Petrificacation(Event param) override;

    virtual void onStartActivating(Event param);
    virtual void onEndActivating(Event param);
    void spawnConstructEffect_n_Gauge();
    virtual void spawnConstructEffect();
    virtual void spawnConstructGauge();
    virtual void spawnDestroyEffect();

    // Fires the next construction step when it is due at this ratio, and answers it.
    Ptr<const ActorData::ConstructionAni> advanceConstruction(float ratio);
    bool isHeard() const { return isPlayerTeam() || isSeenByPlayer(); }
    bool isPreview() const;
    float buildingHue() const;
    void fadeBuildStartSound();

    Ref<Effect_DeployDelay> _effect_deploy_gauge;
    int _cur_ani_index = -1;  // the next construction step; -1: none
    bool _setup_effect = false;

private:
    void playStepSound(float step_ratio);

    Ptr<LogicBuilding> _logic_building;
    int _cur_snd_index = 0;
    float _prev_step_ratio = -1;
    bool _no_fog_state = false;
};

}  // namespace tarnhold
