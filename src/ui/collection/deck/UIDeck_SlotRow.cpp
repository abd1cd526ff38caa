/*
 * Lays a window of a card list over a fixed row of slots. Setup makes the slots once and refills
 * them on later calls, and the other row methods pass one change on to all the slots, so before
 * the first Setup they do nothing. A small class for filter tabs colours its labels by the chosen
 * index.
 */
#include "ui/collection/deck/UIDeck_SlotRow.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"

namespace tarnhold {

using namespace collection;

void UIDeck_SlotRow::Setup(const std::vector<Shared<CardItem>>& card_list, int start_index,
                           std::function<void(Slot)> click_handler) {
    // The source is the first slot and its copies make up the rest. Later calls find the row
    // complete and add none.
    if (slots.empty()) slots.push_back(slot_source);
    while (std::ssize(slots) < slot_count)
        slots.push_back(engine::copy(slot_source->node(), node())->get<UIDeck_SlotRow_Item>());

    int index = start_index;
    for (const Slot& slot : slots) {
        // With 10 cards and a start of 8, the first two slots show cards 8 and 9 and the last two
        // are hidden. A negative start leaves the leading slots hidden.
        const bool filled = index >= 0 && index < std::ssize(card_list);
        setShown(slot, filled);
        if (filled)
            slot->Setup(card_list[index], [slot, click_handler] {
                // The wrapper is never empty, so even an empty click_handler replaces the slot's
                // former click, with one that does nothing.
                if (click_handler) click_handler(slot);
            });
        ++index;
    }
}

UIDeck_SlotRow::Slot UIDeck_SlotRow::FindItem(const Shared<CardItem>& card) const {
    // A hidden slot still holds the card of an earlier Setup and must not be found.
    for (const Slot& slot : slots)
        if (isShown(slot) && slot->card() == card) return slot;
    return {};
}

UIDeck_SlotRow::Slot UIDeck_SlotRow::FindItem(int ref_id) const {
    for (const Slot& slot : slots)
        if (isShown(slot) && slot->card()->ref_id == ref_id) return slot;
    return {};
}

void UIDeck_SlotRow::OnEdgeAni() {
    for (const Slot& slot : slots) slot->OnEdgeAni();
}

void UIDeck_SlotRow::ShowCardNoti(bool shown) {
    for (const Slot& slot : slots) showAll(std::array{slot->new_noti, slot->upgrade_noti}, shown);
}

void UIDeck_SlotRow::SetDisableCard(bool disabled) {
    for (const Slot& slot : slots) slot->SetMateril_GoblinShop(disabled);
}

void UIDeck_SlotRow::SetNotEnoughCard(int cutline_count) {
    for (const Slot& slot : slots) {
        // Exactly the cutline is enough: with 10, a count of 9 lacks and 10 doesn't. A slot
        // without a card plays "enough".
        const bool lacks = slot->card() && slot->card()->count < cutline_count;
        fire(slot->txt_count->node()->get<Animator>(), lacks ? "not_enough" : "enough");
    }
}

void UIDeck_Tab::SetTab(int filter_type) {
    // An index outside the tabs gives all labels the unselected colour.
    for (int i = 0; i < std::ssize(tab_texts); ++i)
        tab_texts[i]->color = i == filter_type ? Color() : UIData::getDeckTap(1);
}

}  // namespace tarnhold
