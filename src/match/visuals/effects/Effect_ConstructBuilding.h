#pragma once

#include "match/visuals/Forward.h"

namespace tarnhold {

// The scaffold, crane and stacks around a building that is being built, or a castle that is being upgraded.
class Effect_ConstructBuilding : public Component {
public:
    // Returns none in the tutorial.
    static Ref<Effect_ConstructBuilding> Spawn(Ref<ActorData> actor_data, Ref<MatchClientBuilding> target);
    void setup(Ref<MatchClientBuilding> target);
    void deleteNow();
    void onAddDamage();
    bool isValid() const;

    void onFrame() override;
    void OnDeleteBySceneObjectCache() { forgetTarget(); }
    CALLS(Effect_ConstructBuilding, OnDeleteBySceneObjectCache)

private:
    void init();
    void setupRandomData();
    void applyTeamFogProperties();
    void followFog();
    float targetRatio() const;
    void updateParts(float ratio);
    void updateSteps(float ratio);
    void deleteDelayed();
    void forgetTarget();

    Ref<MatchClientBuilding> _target;
    Ptr<LogicBuilding> _target_logic_building;
    Ref<Animator> _anim_main, _anim_crane;
    std::vector<Ref<Animator>> _anim_total;
    std::vector<Ref<Node>> _part_objs;
    std::vector<Ref<MeshRenderer>> _team_fog_renderers;
    std::size_t _anim_index = 0;
    int _field_frame = -1, _fog_texture_trans_revision = -1;
    float _delete_remain_time = 0, _part_play_remain_time = 0;
    bool _is_dead = false, _even_numble = false, _setup = false;
};

}  // namespace tarnhold
