#pragma once

#include "engine/Names.h"
#include "engine/loop/Clocks.h"

namespace tarnhold {

// Once armed, it stops one layer of the time scale for as long as its node is shown.
class UIBattleHolder : public Component {
public:
    int time_scale_layer = 1;
    bool is_hold = false;

    void StartCheckAndHold() { start_check_and_hold = true; }
    void EndCheckAndHold() { start_check_and_hold = false; }
    bool isArmed() const { return start_check_and_hold; }

    void onEnabled() override {
        if (!start_check_and_hold) return;
        is_hold = true;
        release_target_speed = TimeScaleControl::getScale(time_scale_layer);
        TimeScaleControl::setScale(time_scale_layer, 0);
    }
    void onDisabled() override {
        if (std::exchange(is_hold, false)) TimeScaleControl::setScale(time_scale_layer, release_target_speed);
    }

    FIELDS(UIBattleHolder, time_scale_layer)

private:
    float release_target_speed = 1;
    bool start_check_and_hold = false;
};

}  // namespace tarnhold
