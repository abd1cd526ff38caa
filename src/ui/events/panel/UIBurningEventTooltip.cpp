/*
 * Fills a tooltip with the boosts that are running for one part of the game. ShowTip filters the
 * active panels by part and adds a row for each benefit, and each row writes its own text and time
 * left.
 */
#include "ui/events/panel/UIBurningEventTooltip.h"

#include "ui/events/Countdown.h"
#include "ui/events/EventKit.h"
#include "userdata/events/BurningEventDataManager_Client.h"

namespace tarnhold {

void UIBurningTipDesc::SetupCoopFreePlay(const RefEventPanelBurning& panel) {
    show(uiText("EVENT_JOIN_FREE_TITLE"), "EVENT_ONTIME_TOKEN_TIME", panel);
}

void UIBurningTipDesc::SetupGold(const RefEventPanelBurning& panel) {
    // The ratio is the extra share, so 0.5 is shown as a factor of 1.5.
    show(uiText("EVENT_ONTIME_GOLD_DESC", numberText(1 + panel.bonus_gold_ratio, "F1")), "EVENT_ONTIME_GOLD_TIME",
         panel);
}

void UIBurningTipDesc::SetupToken(const RefEventPanelBurning& panel) {
    show(uiText("EVENT_ONTIME_TOKEN_DESC", numberText(1 + panel.bonus_token_ratio, "F1")), "EVENT_ONTIME_TOKEN_TIME",
         panel);
}

void UIBurningTipDesc::show(std::string description, std::string_view time_key, const RefEventPanelBurning& panel) {
    event_desc->text = std::move(description);
    const TimeSpan left = timeUntil(panel.time_event_end);
    event_remain->text = events::isOpenEnded(left) ? uiText("EVENTS_OPEN_ENDED")
                                                   : uiText(time_key, StringManager::MakeTimeSpanString(left));
}

void UIBurningEventTooltip::ShowTip(TipPart part) {
    namespace BurnType = GameConst::EventBurning::BurnType;
    title->text = uiText(part == TipPart::Coop ? "EVENT_ONTIME_COOP_TITLE" : "EVENT_ONTIME_PVP_TITLE");
    auto panels = BurningEventDataManager_Client::instance()->GetEventActives();
    // PVP keeps only Ranked_Bonus_Gold, and Coop keeps the other types. A panel without boost data
    // is dropped, so the loop below can use it unchecked.
    std::erase_if(panels, [&](const auto& panel) {
        const auto boost = panel->refEventBurning();
        return !boost || (boost->burn_type == BurnType::Ranked_Bonus_Gold) != (part == TipPart::PVP);
    });
    if (panels.empty()) return;

    node()->setActive(true);
    buildeds.clear();
    const auto addRow = [this] { return buildeds.add(desc_item_source, root_desc); };
    for (const auto& panel : panels) {
        // Free play gets a single row, whatever its bonus ratios are.
        if (panel->refEventBurning()->burn_type == BurnType::Coop_PvE_Free_Play) {
            addRow()->SetupCoopFreePlay(*panel);
            continue;
        }
        // One panel can give two rows, one for gold and one for tokens, or none.
        if (panel->bonus_gold_ratio > 0) addRow()->SetupGold(*panel);
        if (panel->bonus_token_ratio > 0) addRow()->SetupToken(*panel);
    }
}

// The buttons stand at the edges of the screen.
void UIBurningEventTooltip::onLateFrame() {
    // Starts from the centre each frame, so earlier corrections by keepOnScreen don't add up.
    root_desc->setAnchoredPosition({0, root_desc->anchoredPosition().y});
    keepOnScreen(*root_desc);
}

}  // namespace tarnhold
