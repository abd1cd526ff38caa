#pragma once

#include "engine/animation/Animator.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UIEventTooltipTouch;

// The player's luck for a legendary card. Its template is "legend_rate".
class UILegendObtainRate : public Component {
public:
    Ref<Text> txt_rate;
    Ref<Slider> sld_rate;
    Ref<Node> effect_gauge, effect_gauge_progress, effect_gauge_reset;
    Ref<UIEventTooltipTouch> event_tooltip_touch;
    float duration = 1;

    void SetRate(float to_rate, bool immediate);
    // Counts to what the player has now.
    void RefreshRate() { showOwnRate(false); }
    void ResetClient();
    void OverrideCanvasLayer(bool use_override_set);

    float cur_rate() const { return _cur_rate; }
    float dest_rate() const { return _dest_rate; }
    bool is_counting() const { return _dest_rate != _cur_rate; }
    Ref<Canvas> canvs() const;

    void onEnabled() override;
    void onFrame() override;

    FIELDS(UILegendObtainRate, txt_rate, sld_rate, effect_gauge, effect_gauge_progress, effect_gauge_reset,
           event_tooltip_touch, duration)

private:
    void showOwnRate(bool immediate);
    void showRate(float rate);
    void showEndState();
    Ref<Animator> animator() const { return node()->getOrAdd<Animator>(); }

    float _cur_rate = 0, _dest_rate = 0;
    float speed = 1;
    int revision = -1;  // of the player's coins, when they were last shown
};

}  // namespace tarnhold
