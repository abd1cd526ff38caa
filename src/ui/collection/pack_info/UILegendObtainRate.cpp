/*
 * Shows a rate on a slider and as a percentage, either at once or by counting towards it. SetRate
 * stores the destination and the speed, onFrame moves the shown rate, and the end state follows
 * when the two are equal. The revision of the player's coins tells whether the shown rate is out
 * of date.
 */
#include "ui/collection/pack_info/UILegendObtainRate.h"

#include "engine/picture/Canvas.h"
#include "ui/collection/CollectionKit.h"
#include "ui/events/panel/UIEventTooltipTouch.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {

using namespace collection;

void UILegendObtainRate::onEnabled() {
    // This can run before there is any user data, so the instance is tested before it is used.
    const auto coin = UserDataManager::is_instance_created() ? userData().coin() : nullptr;
    if (!coin) return;
    if (coin->revision != revision) showOwnRate(true);
    if (event_tooltip_touch)
        event_tooltip_touch->SetText(uiText("EXPEDITION_LEGEND_CHANCE_TITLE"),
                                     formatText("{0}\n\n{1}", uiText("EXPEDITION_LEGEND_CHANCE_DESC_01"),
                                                uiText("EXPEDITION_LEGEND_CHANCE_DESC_02")));
}

void UILegendObtainRate::showOwnRate(bool immediate) {
    const auto coin = userData().coin();
    SetRate(coin->legend_card_probability, immediate);
    revision = coin->revision;
}

void UILegendObtainRate::SetRate(float to_rate, bool immediate) {
    _dest_rate = to_rate;
    // An unchanged rate also ends here, since onFrame would see nothing to count and never reach
    // the end state.
    if (immediate || to_rate == _cur_rate) {
        animator()->rebind();
        showRate(to_rate);
        return showEndState();
    }
    // The speed makes a change of any size take the same time: from 0.2 to 0.5 with a duration of
    // 1 it is 0.3 a second.
    speed = (to_rate - _cur_rate) / duration;
    setShown(effect_gauge, true);
    setShown(effect_gauge_progress, to_rate > 0);
    setShown(effect_gauge_reset, to_rate == 0);
    fire(animator(), "progress");
}

void UILegendObtainRate::onFrame() {
    if (!is_counting()) return;
    const float next = _cur_rate + speed * static_cast<float>(engine::delta());
    // Clamping lands exactly on the destination, which the exact comparison in is_counting() needs
    // in order to stop.
    showRate(speed > 0 ? std::min(next, _dest_rate) : std::max(next, _dest_rate));
    if (!is_counting()) showEndState();
}

void UILegendObtainRate::showRate(float rate) {
    _cur_rate = rate;
    sld_rate->set(rate);
    txt_rate->text = formatText("{0:F1}%", rate * 100);
}

void UILegendObtainRate::showEndState() {
    // The gauge effect stays on only when the slider is at its maximum.
    const bool full = _cur_rate >= sld_rate->maximum();
    showAll(std::array{effect_gauge_progress, effect_gauge_reset}, false);
    setShown(effect_gauge, full);
    if (full) fire(animator(), "enable");
}

void UILegendObtainRate::ResetClient() {
    SetRate(0, true);
    // The dash must come after SetRate, which writes 0.0% to the same text. The revision of -1
    // then marks the rate as not yet shown.
    txt_rate->text = "-";
    revision = -1;
}

Ref<Canvas> UILegendObtainRate::canvs() const {
    return node()->getOrAdd<Canvas>();
}

void UILegendObtainRate::OverrideCanvasLayer(bool use_override_set) {
    canvs()->overrideSorting = use_override_set;
}

}  // namespace tarnhold
