/*
 * Shows two values counting up from 0 and then the gap between them. Setup stores the targets and
 * resets the widgets, and MoveValue has to follow it to start the count.
 */
#include "ui/modes/legacy/UIMatchOver_Tooltip_Item.h"

#include <cmath>

#include "engine/loop/Clocks.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void UIMatchOver_Tooltip_Item::Setup(int my_value, int opponent_value, std::string gap_value, Color clr_gap_value,
                                     int view_type, bool active_effect) {
    _my_value = my_value;
    _opponent_value = opponent_value;
    _view_type = view_type;
    _active_effect = active_effect;
    _active_gap = false;
    txt_my_value->text = my_value != 0 ? "0" : "-";
    txt_opponent_value->text = opponent_value != 0 ? "0" : "-";
    txt_gap_value->text = std::move(gap_value);
    txt_gap_value->color = clr_gap_value;
    setShown(txt_gap_value, false);
    setShown(tr_slush, false);
    setShown(tr_effect, false);
}

void UIMatchOver_Tooltip_Item::MoveValue() {
    ActiveValue();
    // Nothing to count, so the gap appears at once and the effect stays off.
    if (_my_value == 0 && _opponent_value == 0) return setShown(txt_gap_value, true);
    if (_view_type == view_numbers || _view_type == view_times) start(this, countUp());
}

Routine UIMatchOver_Tooltip_Item::countUp() {
    constexpr int near_enough = 19;
    int mine = 0, opponents = 0;
    for (double elapsed = 0;; co_await Seconds{0.1}) {
        // A duration of 0 or less gives a share of 1, which reaches the targets in the first step.
        const double share = duration > 0 ? std::min(elapsed / duration, 1.0) : 1;
        // Starts from the last value, not from 0: at 40 of 100, a share of 0.5 gives 70.
        mine = static_cast<int>(std::lerp(mine, _my_value, share));
        opponents = static_cast<int>(std::lerp(opponents, _opponent_value, share));
        showValues(mine, opponents);
        elapsed += engine::delta();
        if (_active_gap || elapsed >= duration ||
            std::max(std::abs(mine - _my_value), std::abs(opponents - _opponent_value)) <= near_enough)
            break;
    }
    // The loop may stop up to 19 short or be cut off by _active_gap, so the exact values are
    // written here.
    showValues(_my_value, _opponent_value);
    setShown(txt_gap_value, true);
    setShown(tr_effect, _active_effect);
}

void UIMatchOver_Tooltip_Item::showValues(int mine, int opponents) {
    const auto written = [this](int value) {
        return _view_type == view_times ? MakeInfo_TierUpString(value) : numberText(value);
    };
    txt_my_value->text = written(mine);
    txt_opponent_value->text = written(opponents);
}

std::string UIMatchOver_Tooltip_Item::MakeInfo_TierUpString(int seconds) {
    // 45 gives 45s, 120 gives 2m and 125 gives 2m5s. The abs keeps a second minus sign out: -125
    // gives -2m5s.
    if (seconds == 0) return "-";
    if (seconds / 60 == 0) return formatText("{0}s", seconds);
    return seconds % 60 == 0 ? formatText("{0}m", seconds / 60)
                             : formatText("{0}m{1}s", seconds / 60, std::abs(seconds % 60));
}

}  // namespace tarnhold
