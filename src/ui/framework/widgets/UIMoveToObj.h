#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Names.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

// A copy of an icon that flies to a destination on a bent path, tells somebody there, and is destroyed.
class UIMoveToObj : public Component, public Resettable {
public:
    struct MovetoParam {
        Ref<Node> obj_base = {}, dest_tr = {};
        Ref<Node> callback_obj = {};
        std::string callback_name = {};  // the message that it gets on arrival
        float speed = 1.5f;              // flights a second
        float gravity_x = 0, gravity_y = 0;
        float scale_pivot = 0.3f;  // the share of the way at which it is largest
        bool block_scaleing = false;
        float start_delay_time = 0, destroy_delay_time = 0;
        std::shared_ptr<void> cargo = {};  // let go with the icon, wherever that ends

        // An active copy of the base as it looks now, beside it. Returns none without base or destination.
        Ref<UIMoveToObj> CreateMoveFader() const;
    };

    MovetoParam param;
    // The start and the control point of the curve, in the space of its parent.
    Float3 start_pos, force;
    Ref<Node> bind_cashed_obj;  // goes back to its pool at the end

    // In game time; it lands on a hidden screen as well.
    void StartMove();
    void SetCallback(Ref<Node> object, std::string name);

    void reset() override { vanish(); }

private:
    void aim();
    void fly(float share);
    void land();
    void vanish();

    Float3 _destination;
    Float3 _start_scale;
    float _end_size = 1;  // as a share of that at the start
};

// For a swarm: `launch` is called for each icon. However many they are, all have soon left.
Routine launchIcons(int count, std::function<void()> launch);

}  // namespace tarnhold
