/*
 * Puts badges for running bonus events on the ranked and co-op buttons, and a tooltip that shows
 * while a badge is pressed. The event manager reports starts and ends, and each is routed by its
 * type to one of the two badges. A badge keeps its events sorted by end time, and a timer in
 * onFrame renews the remaining time about once a second. InitUI() has to run before
 * InitUserData(), since it clears the badges that the latter fills.
 */
#include "ui/modes/tab/UIBattleButton.h"

#include <algorithm>

#include "core/base/StableSort.h"
#include "core/time/DateTime.h"
#include "engine/loop/Clocks.h"
#include "ui/events/Countdown.h"
#include "ui/events/panel/UIBurningEventTooltip.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/modes/ModeKit.h"
#include "userdata/events/BurningEventDataManager_Client.h"

namespace tarnhold {

void UIBattleButton::InitUI() {
    burning_ranked.Clear();
    burning_coop.Clear();
    setShown(burniing_event_tip, false);
    onPress(burning_ranked.root_event, [this] { OnRankedBurningPointerDown(); }, [this] { OnBurningPointerUp(); });
    onPress(burning_coop.root_event, [this] { OnCoopBurningPointerDown(); }, [this] { OnBurningPointerUp(); });
}

void UIBattleButton::InitUserData() {
    // The handlers are bound to this object's life, because the manager may outlive the button.
    BurningEventDataManager_Client::instance()->RegistEventStateHandler(
        whileAlive(this, [this] { SetupBurningEvent(); }),
        whileAlive(this, [this](const Panel& panel) { OnBurningEventActive(panel); }),
        whileAlive(this, [this](const Panel& panel) { OnBurningEventDeactive(panel); }));
    // Picks up events that were already running before the handlers were registered, for which no
    // start would be reported.
    SetupBurningEvent();
}

void UIBattleButton::onFrame() {
    if (_tip_end.isDue()) {
        _tip_end.stop();
        setShown(burniing_event_tip, false);
    }
    // 0 means that no badge needs the clock. Otherwise the refresh waits until the set time has
    // passed and then books the next one.
    if (next_update_time == 0 || engine::now() <= next_update_time) return;
    next_update_time = engine::now() + 1;
    for (BurningEvent* badge : {&burning_ranked, &burning_coop})
        if (badge->is_actived()) badge->RefreshTime();
}

void UIBattleButton::SetupBurningEvent() {
    // Emptied first, as this also runs as a handler later on; without it, running events would be
    // listed twice.
    burning_ranked.Clear();
    burning_coop.Clear();
    for (const Panel& panel : BurningEventDataManager_Client::instance()->GetEventActives())
        OnBurningEventActive(panel);
}

void UIBattleButton::OnBurningEventActive(const Panel& panel) {
    BurningEvent* const badge = badgeOf(panel);
    // Event types other than the two boosts have no badge and are ignored.
    if (!badge) return;
    if (!has_timed_job()) next_update_time = engine::now() + 1;
    badge->Active(panel);
}

void UIBattleButton::OnBurningEventDeactive(const Panel& panel) {
    if (BurningEvent* const badge = badgeOf(panel)) badge->SetDeactive(panel);
    if (!has_timed_job()) next_update_time = 0;
}

void UIBattleButton::OnRankedBurningPointerDown() {
    if (!burniing_event_tip) return;
    // Stops the hiding planned by an earlier release, which would otherwise take the tip away
    // under the finger.
    _tip_end.stop();
    burniing_event_tip->ShowTip(UIBurningEventTooltip::TipPart::PVP);
    placeTip(btn_ranked);
}

void UIBattleButton::OnCoopBurningPointerDown() {
    if (!burniing_event_tip) return;
    _tip_end.stop();
    burniing_event_tip->ShowTip(UIBurningEventTooltip::TipPart::Coop);
    placeTip(btn_coop);
}

// After a short tap there is still time to read it.
void UIBattleButton::OnBurningPointerUp() {
    // Hiding is left to onFrame, when this timer is due. A new press before then stops it.
    _tip_end.setIn(3);
}

// Type 1 goes to the ranked badge and type 2 to the co-op badge. Null means that the panel is no
// burning event or is of another type, so callers must check.
UIBattleButton::BurningEvent* UIBattleButton::badgeOf(const Panel& panel) {
    constexpr int ranked_boost = 1, coop_boost = 2;
    const auto burning = panel->refEventBurning();
    if (!burning) return nullptr;
    return burning->burn_type == ranked_boost ? &burning_ranked
           : burning->burn_type == coop_boost ? &burning_coop
                                              : nullptr;
}

void UIBattleButton::placeTip(Ref<Button> button) {
    // There is one tooltip for both buttons, so it is moved to the pressed one each time.
    burniing_event_tip->node()->setWorldPosition(button->node()->worldPosition());
}

void UIBattleButton::BurningEvent::Clear() {
    list_actives.clear();
    SetDeactive();
}

void UIBattleButton::BurningEvent::Active(const Panel& panel) {
    // An event that has already ended is not listed, so it cannot light the badge.
    if (panel->time_event_end <= DateTime::utcNow()) return;
    list_actives.push_back(panel);
    // The event that ends first comes to the front, and events with the same end keep the order in
    // which they came.
    stableSort(list_actives, [](const Panel& a, const Panel& b) { return a->time_event_end < b->time_event_end; });
    SetActive();
    RefreshIcons();
    RefreshTime();
}

void UIBattleButton::BurningEvent::SetDeactive(const Panel& panel) {
    // A panel may be missing, because RefreshTime() drops ended events by itself; then nothing is
    // erased and the badge is just redrawn.
    if (const auto listed = std::ranges::find(list_actives, panel); listed != list_actives.end())
        list_actives.erase(listed);
    RefreshIcons();
    RefreshTime();
}

void UIBattleButton::BurningEvent::RefreshTime() {
    // Removes events whose time is up without waiting for the manager's report. The icons are
    // redrawn only if something was removed.
    if (std::erase_if(list_actives, [](const Panel& panel) { return panel->time_event_end <= DateTime::utcNow(); }))
        RefreshIcons();
    // Has to come before view_item() is used, since an empty list has no event to show.
    if (list_actives.empty()) return SetDeactive();
    const TimeSpan left = timeUntil(view_item()->time_event_end);
    // The larger of the two bonuses on top of the normal 1: ratios of 0.5 and 0.2 give 1.5.
    // Open-ended events show "x1.5" in place of a countdown.
    const float factor = 1 + std::max(view_item()->bonus_gold_ratio, view_item()->bonus_token_ratio);
    txt_remain_time->text =
        events::isOpenEnded(left) ? "x" + numberText(factor, "F1") : StringManager::MakeTimeSpanString(left);
}

void UIBattleButton::BurningEvent::RefreshIcons() {
    // Looks at all listed events, not just the one whose time is shown, so gold and token icons
    // can be lit by different events. An empty list turns both off.
    burning_gold->setActive(
        std::ranges::any_of(list_actives, [](const Panel& panel) { return panel->bonus_gold_ratio > 0; }));
    burning_token->setActive(
        std::ranges::any_of(list_actives, [](const Panel& panel) { return panel->bonus_token_ratio > 0; }));
}

}  // namespace tarnhold
