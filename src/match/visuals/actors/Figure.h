#pragma once

#include "match/visuals/Forward.h"

namespace tarnhold {

// Lets a flat drawing answer the parameters that its visual gives the animator on this node: it faces its way, walks
// or stands, strikes on time, and beats its wings.
class Figure : public Component {
public:
    Ref<Node> facing;                   // mirrored when the actor looks to the left
    Ref<Animator> gait;                 // with the states "default" and "run"
    std::vector<Shared<Sprite>> wings;  // the drawings of one beat; none for those without wings
    FIELDS(Figure, facing, gait, wings)

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;
    void onLateFrame() override;

private:
    void onEntered(int state, int layer);
    void face(float direction_x);
    void beatWings();

    Ref<Animator> _animator;
    Ref<MeshRenderer> _picture;
    Float3 _place;
    float _strike_speed = 0;  // 0 while it doesn't strike
    float _beats = 0;
    bool _runs = false, _has_fallen = false;
};

}  // namespace tarnhold
