#pragma once

#include "engine/objects/HandlerList.h"
#include "match/visuals/effects/Effect_Single.h"

namespace tarnhold {

class TeamColorData;

// Lies on a buffed actor for as long as the buff.
class Effect_Buff : public Component {
public:
    void Setup();
    void StopParticle();
    Ref<ActorData> getActorData() const { return _actor_data; }

private:
    Ref<ActorData> _actor_data;
};

// Marks what an actor shows while it lives.
class Effect_Idle : public Component {};

class Effect_BuildRange : public Component {
public:
    void Show();
    void Hide() { node()->setActive(false); }
};

class Effect_BuildingSubtract : public Effect_Single {
public:
    void SetText(const std::string& text);
};

// Lets the particles below it fade in or out. Each setting of the status acts once.
class EffectGradient : public Component {
public:
    enum class status { Default, Start, End };

    status currentStatus = status::Default;
    float startLifeTimeValue = 1, endLifeTimeValue = 1;
    FIELDS(EffectGradient, currentStatus, startLifeTimeValue, endLifeTimeValue)

    void onStart() override;
    void onFrame() override;

private:
    std::vector<Ref<Particles>> children;
};

class Effect_PlaybackSpeed : public Component {
public:
    float speed = 1;
    FIELDS(Effect_PlaybackSpeed, speed)

    void onStart() override;
};

// Burns the more, the less is left of its castle.
class Effect_TownHallBurning : public Component {
public:
    static Ref<Effect_TownHallBurning> Spawn(Ref<ActorData> actor_data, Ref<MatchClientTownHall> target);
    void Setup(Ref<MatchClientTownHall> town_hall);
    void onFrame() override;

private:
    Ref<MatchClientTownHall> _target;
    Ref<Particles> _particle_system;
    Ref<Node> _flames;
    int _revision = -1;
    bool _stands = true;
};

class RendererEventTrigger : public Component {
public:
    engine::HandlerList<> will_render_object;
    void onWillDraw() override { will_render_object(); }
};

// The pieces that fly off an actor, and then lie on the ground.
class Effect_DisarmParts : public Effect_Single {
public:
    void setup(int team_type, bool is_my_team, float direction_x, float direction_y, int sort_order);
    void OnWillRenderObject();

protected:
    void init() override;

private:
    struct Piece {
        Ref<SpriteRenderer> renderer;
        Shared<Sprite> sprite;  // as last drawn, and its mask
        Shared<Texture> mask;
    };

    Shared<TeamColorData> _team_color_data;
    std::vector<Piece> _pieces;
    Ref<RendererEventTrigger> _renderer_event_trigger;
    bool _is_my_team = false;
};

struct RendererUtil {
    // Binds the materials below the node to the shaders of their names; one that there isn't is logged.
    static void RefreshShader(Ref<Node> trans);
};

}  // namespace tarnhold
