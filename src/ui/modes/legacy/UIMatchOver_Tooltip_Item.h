#pragma once

#include <string>

#include "engine/Names.h"

namespace tarnhold {

// The player's value beside the opponent's, counted up, and then the gap between them.
class UIMatchOver_Tooltip_Item : public Component {
public:
    static constexpr int view_numbers = 0, view_times = 1;

    Ref<Text> txt_gap_value, txt_my_value, txt_opponent_value;
    Ref<Node> tr_effect, tr_slush;
    float duration = 1;

    void Setup(int my_value, int opponent_value, std::string gap_value, Color clr_gap_value, int view_type,
               bool active_effect);
    void MoveValue();
    void ActiveValue() { tr_slush->setActive(true); }
    // Ends the count at its next step.
    void set_active_gap(bool active) { _active_gap = active; }
    void OnAnimationProcess(int index) {}
    static std::string MakeInfo_TierUpString(int seconds);

    FIELDS(UIMatchOver_Tooltip_Item, txt_gap_value, txt_my_value, txt_opponent_value, tr_effect, tr_slush, duration)

private:
    Routine countUp();
    void showValues(int mine, int opponents);

    int _my_value = 0, _opponent_value = 0;
    int _view_type = view_numbers;
    bool _active_effect = false, _active_gap = false;
};

}  // namespace tarnhold
