#pragma once

#include <functional>

#include "match/visuals/Forward.h"

namespace tarnhold {

// Counts down over an actor that is being deployed, built or upgraded.
class Effect_DeployDelay : public Component {
public:
    using GetRatioDelegate = std::function<float()>;

    float delete_delay = 0.5f;
    FIELDS(Effect_DeployDelay, delete_delay)

    // A copy from the pool on the owner; none without a template. With a callback it shows that ratio, else the time.
    static Ref<Effect_DeployDelay> Spawn(Ref<Effect_DeployDelay> source, Ref<MatchClientActor> owner, int end_frame,
                                         GetRatioDelegate ratio_callback = {});
    void setup(Ref<MatchClientActor> owner, int end_frame, GetRatioDelegate ratio_callback);
    void onFrame() override;

    void OnDeleteBySceneObjectCache();
    CALLS(Effect_DeployDelay, OnDeleteBySceneObjectCache)

private:
    void initResources();
    void setTeamColor();
    void showStripes();
    void setGauge(float ratio);
    void end();

    Ref<MatchClientActor> _owner;
    Ref<Node> _pivot;
    Ref<MeshRenderer> _mesh_renderer;
    float _duration = 0, _remain_time = 0;
    bool _update = false;
    GetRatioDelegate _ratio_callback;
};

// What the two gauges on a canvas share: an image for each side, below a pivot that the fog hides.
class Effect_SideGauge : public Component {
public:
    void SetOffsetPos(float x, float y);

    void OnDeleteBySceneObjectCache() { _owner = nullptr; }
    CALLS(Effect_SideGauge, OnDeleteBySceneObjectCache)

protected:
    void showFor(Ref<MatchClientActor> owner);
    void followFog();
    void setGauge(float ratio);
    void end();

    Ref<MatchClientActor> _owner;
    Ref<ActorData> _actor_data;

private:
    Ref<Image> _image_gauge;
};

class Effect_UnitDelay : public Effect_SideGauge {
public:
    void Setup(Ref<MatchClientActor> owner);
    void onFrame() override;

private:
    float _duration = 0, _remain_time = 0;
};

class Effect_UnitDelay_Building : public Effect_SideGauge {
public:
    void Setup(Ref<MatchClientBuilding> owner, int end_frame);
    void SetRemainTime(float seconds);
    void UpdateEndTime(int end_frame);
    void ReplaceGaugeSprige(Shared<Sprite> sprite);
    int start_frame() const { return _start_frame; }
    void onFrame() override;

private:
    static constexpr float gauge_min = 0.108f, gauge_length = 0.79f;

    void showSide();
    void countDown(const LogicActor& building);

    int _duration_frame = 0, _start_frame = 0, _last_frame = 0, _team_type = 0;
    float _cur_gauge = 0, _target_gauge = 0;
};

// A flag whose half circle empties.
class Effect_GatherFlag : public Component {
public:
    void Setup(float pos_x, float pos_y, float duration);
    void onFrame() override;

private:
    Ref<Image> _gauge;
    float _duration = 0, _remain_time = 0;
};

}  // namespace tarnhold
