#pragma once

#include "ui/battle/Forward.h"

namespace tarnhold {

// The effects that belong to the match and to none of its actors.
class UIMatchEffectRoot : public Component {
public:
    std::vector<Ref<ActorData>> effect_pve_delete_unit;  // by team
    Ref<ActorData> effect_pve_unit_ready, effect_pve_unit_spawn;
    Ref<ActorData> effect_deploy, effect_deploy_hero;  // for characters without their own

    void init(Ref<MatchClient> match_client);

    // ---- the waves of a co-op match
    void OnEffectPveUnitReady();
    void DeletePveUnitReady();
    void OnDelayEffectCoopSpawnUnit(const Shared<LogicEvent>& event);
    void OnEffectCoopSpawnUnit();
    void OnEffectDeletUnit(const Shared<LogicEvent>& event);

    FIELDS(UIMatchEffectRoot, effect_pve_delete_unit, effect_pve_unit_ready, effect_pve_unit_spawn, effect_deploy,
           effect_deploy_hero)
    CALLS(UIMatchEffectRoot, OnEffectCoopSpawnUnit)

private:
    std::array<Float3, 2> spawnPoints() const;

    Ref<MatchClient> _match_client;
    std::vector<Ref<Effect_Single>> _list_effect_pve_unit_ready;
};

// A mark that tells on which side something appears.
class UISpawnPingSide : public Component {
public:
    Ref<Animator> animator;
    Ref<Node> tr_icon_pivot;

    void setPivotScale(Float3 scale) { tr_icon_pivot->setScale(scale); }
    void OnAnimationProcess(int) {}

    FIELDS(UISpawnPingSide, animator, tr_icon_pivot)
    CALLS(UISpawnPingSide, OnAnimationProcess)
    CUES("default: 0")
};

}  // namespace tarnhold
