/*
 * Shows a tip, stops the pause layer of the time scale while it is open, and puts arrows on the
 * targets in the hand. Closing by button, by time or by the return action goes through
 * _show_state, which hideInTime checks at the end of each frame before it calls Hide. The old time
 * scale is given back in release, whether the tip is hidden or its node disabled.
 */
#include "ui/battle/panels/UISingleModeTips.h"

#include "core/constants/ConfigKeys.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"

namespace tarnhold {

void UISingleModeTips::Init() {
    showAll(tr_arrow_slot, false);
    _tooltip_time =
        static_cast<float>(RefSingleModeConfig::GetValue(GameConst::SingleMode::Config::tooltip_duration_time));
    HideNLockAni();
}

void UISingleModeTips::ShowText(const std::string& text, int slot1_id, int slot2_id, int slot3_id) {
    // With a tooltip time of 3 the tip may stay for 3.1 seconds. A new text moves this limit, and
    // a routine that is already running picks it up.
    _next_hide_time = engine::realNow() + _tooltip_time + 0.1;
    Show();
    txt_text->text = text;
    engine::rebuild(txt_text->node()->parent());
    point(0, slot1_id);
    point(1, slot2_id);
    point(2, slot3_id);
    if (!_hiding.running()) _hiding = start(this, hideInTime());
}

void UISingleModeTips::Show() {
    UIBase::Show();
    // Kept only the first time. A second tip during the stop would read 0 here, and the match
    // would never go on.
    if (!orgin_time_scale) orgin_time_scale = TimeScaleControl::getScale(pause_layer);
    TimeScaleControl::setScale(pause_layer, 0);
    _show_state = true;
}

void UISingleModeTips::Hide() {
    release();
    UIBase::Hide();
}

void UISingleModeTips::OnReturnStart() {
    if (std::ranges::count(slot_target_ids, deck_return_id) > 0) _show_state = false;
}

void UISingleModeTips::OnDeckSelected(int slot_contain_id) {
    // Targets are compared by the reference id of the card, not by the number of the slot; just
    // the arrow of the first match goes out.
    const auto found = std::ranges::find(slot_target_ids, slot_contain_id);
    if (found != slot_target_ids.end()) tr_arrow_slot[found - slot_target_ids.begin()]->setActive(false);
}

void UISingleModeTips::point(std::size_t arrow, int slot_id) {
    const auto hand = UICardDeck2::instance();
    Ref<UICardDeck_ItemBase> slot;
    // 0 stands for no target. It stays so for a slot without a card, which still gets its arrow.
    slot_target_ids[arrow] = 0;
    if (slot_id == deck_return_id) {
        slot = hand->item_return;
        slot_target_ids[arrow] = deck_return_id;
    } else if (slot_id >= 0) {
        slot = hand->getDeckItem(slot_id);
        if (slot && slot->card()) slot_target_ids[arrow] = slot->getRefId();
    }
    tr_arrow_slot[arrow]->setActive(static_cast<bool>(slot));
    if (slot) tr_arrow_slot[arrow]->setWorldPosition(slot->node()->worldPosition());
}

Routine UISingleModeTips::hideInTime() {
    do co_await EndOfFrame{};
    while (_show_state && engine::realNow() <= _next_hide_time);
    Hide();
}

void UISingleModeTips::release() {
    // The exchange empties the stored scale, so a second call, as when Hide also disables the
    // node, doesn't set it again.
    if (const auto scale = std::exchange(orgin_time_scale, {})) TimeScaleControl::setScale(pause_layer, *scale);
    _show_state = false;
}

}  // namespace tarnhold
