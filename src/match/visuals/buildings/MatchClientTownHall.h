#pragma once

#include <array>

#include "match/visuals/buildings/MatchClientBuilding.h"

namespace tarnhold {

class Effect_TownHallBurning;

// A castle: an image for each tier, its landing at the start of the match and its fall at the end.
class MatchClientTownHall : public MatchClientBuilding {
public:
    // Below these shares of its hit points it burns, the first the most.
    static constexpr std::array<float, 3> check_burning_value{0.3f, 0.6f, 0.8f};

    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void updateFixed() override;
    void onFreeToCache() override;
    void clearGaugeEffect(bool clearCache) override;
    float getTeamColorHue() const override;
    Float3 getMuzzlePosition(int muzzle_index) const override;
    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile> logic_projectile) const override;
    void setTownHallEffect() {}  // the tutorial's; a castle has no such effect

    // The landing: 1 it touches the ground, 2 it stands.
    void StartAppear();
    void OnAnimationProcess(int index);
    CALLS(MatchClientTownHall, OnAnimationProcess)
    CUES("land: 1 2")

    // The fall, as the screens at the end of a match drive it. The first answers the seconds that it takes.
    float ShowDestroyReadyEffect();
    void ShowDestroyEffect(float delay_time, float camera_shake_time, float time_scale, float = 0);
    void ActiveDestroyedEffect();

protected:
    void linkResources() override;
    void bindLogicEvent() override;
    int getFogState() const override { return isPreview() ? 1 : 0; }
    void updateAnimatorState() override;
    void onAddDamage(Event param) override;
    void spawnConstructGauge() override;
    void spawnDestroyEffect() override {}
    virtual void setTownhallImage(int tier, bool upgrade);
    Ref<Effect_DeployDelay> spawnUpgradeGauge(int frames);

    Ptr<LogicTownHall> _logic_townhall;

private:
    void onStartUpgrade(Event param);
    void onEndUpgrade(Event param);
    void onStartSuddenDeathMode(Event param);
    void onRefillMana(Event param);
    void ShowUpgradeEffect_(int tier);
    bool hidePrevObjState() const;
    void showShadowPlane(bool shown);
    Routine fall(float delay_time, float camera_shake_time, float time_scale);
    void blurAround() const;
    void putOutFire();

    std::array<Ref<Node>, 3> _images, _muzzles;  // by tier
    int _current_image_tier = 1, _prev_tier = 1, _team_shown = 0;
    Ref<Effect_TownHallBurning> _burning_effect;
    Ref<Effect_DeployDelay> _gauge_delay;
    Float4 _shadow_material_value;
};

// The enemy's castle of a co-op match: it grows behind a shield, and has no images of tiers.
class MatchClientTownHallOrc : public MatchClientTownHall {
public:
    void init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) override;
    void onEnabled() override;
    void updateFixed() override;
    Float3 getMuzzlePosition(int index) const override { return MatchClientActor::getMuzzlePosition(index); }
    Ref<ActorData> getArrowDataSource(Ptr<const LogicProjectile>) const override { return _arrow_source_data; }

    void onEffectCrashPve();
    CALLS(MatchClientTownHallOrc, onEffectCrashPve)

protected:
    void linkEffects() override;
    void bindLogicEvent() override;
    void onStartDead(Event param) override;
    void spawnConstructGauge() override;
    void setTownhallImage(int, bool) override {}

private:
    void onStartUpgradeMatchTier(Event param);
    void onEndUpgradeMatchTier(Event param);
    int upgradeTriggerIndex_(float ratio) const;
    void setUpgradeAniTrigger_(int index);

    Ref<Particles> _ps_effect_crash_pve, _ps_effect_upgrade_shield, _ps_effect_tier_up_pve;
    bool _is_upgrade_progress = false;
    int _upgrade_trigger_index = 0;
};

}  // namespace tarnhold
