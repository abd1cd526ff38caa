/*
 * Picks a tooltip for a reward and opens it while a pointer is down on the node. SetText fills
 * tooltip_data, either with a looked-up text, with a given title and description, or with card
 * pack data. The pointer handlers that onStart sets only forward to that data, so a press does
 * nothing while it is null.
 */
#include "ui/events/panel/UIEventTooltipTouch.h"

#include "refdata/shop/RefCardPack.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/events/EventKit.h"
#include "ui/framework/views/Tooltips.h"

namespace tarnhold {

namespace {

// Only a ticket of one rarity has a text. 0 is none.
int ticketTooltipText(int ticket_id) {
    const auto ticket = RefDataManager::GetRefData<RefCardTicket>(ticket_id);
    if (!ticket) return 0;
    if (ticket->rarity_1 == 1) return 501;
    if (ticket->rarity_2 == 1) return 502;
    if (ticket->rarity_3 == 1) return 503;
    // The texts don't follow the order of the tiers: tier 1 gives 506, tier 2 gives 507 and tier 3
    // gives 505. The range check comes before the index, so another tier yields 0 instead of
    // reading outside the array.
    constexpr int legend_by_tier[] = {506, 507, 505};
    return ticket->rarity_4 == 1 && ticket->tier >= 1 && ticket->tier <= 3 ? legend_by_tier[ticket->tier - 1] : 0;
}

int rewardTooltipText(int reward_type, int ref_id) {
    switch (reward_type) {
        case events::Reward::gold:
            return 101;
        case events::Reward::cash:
            return 102;
        case UIEventTooltipTouch::purchase_points:
            return 106;
        case events::Reward::card_ticket:
            return ticketTooltipText(ref_id);
        default:
            return 0;
    }
}

}  // namespace

void UIEventTooltipTouch::SetText(int reward_type, int ref_id) {
    constexpr int tooltip_texts = 202;
    const int text = rewardTooltipText(reward_type, ref_id);
    SetText("", text != 0 ? StringManager::FindString(tooltip_texts, text) : "");
    // This must come after the call above, which sets tooltip_data to null for a card pack because
    // no text is chosen for that type.
    if (reward_type == events::Reward::unpack_card_pack) tooltip_data = CardPackTooltipData::Make(reward_type, ref_id);
}

void UIEventTooltipTouch::SetText(const std::string& title, const std::string& desc) {
    tooltip_data = title.empty() && desc.empty() ? nullptr : CommomTooltipData::Make(title, desc);
}

void UIEventTooltipTouch::OnClick_Down(Ref<Node> tr) {
    if (tooltip_data) tooltip_data->OnOpenTooltip(tr);
}

void UIEventTooltipTouch::OnClick_Up() {
    if (tooltip_data) tooltip_data->CloseTooltip();
}

void UIEventTooltipTouch::onStart() {
    const auto touchEvent = node()->get<engine::PointerEvents>();
    if (!touchEvent) return;
    touchEvent->down.set({this, 0, [this](const engine::Pointer&) { OnClick_Down(node()); }});
    touchEvent->up.set({this, 0, [this](const engine::Pointer&) { OnClick_Up(); }});
}

}  // namespace tarnhold
