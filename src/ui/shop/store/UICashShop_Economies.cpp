/*
 * Builds the shop page of gold and ruby slots and keeps its ruby event up to date. Setup picks the
 * running event, then refreshEventTime sets the countdown and RefreshItem builds the slots. While
 * an event runs, a timer lets onFrame renew the texts; when it ends, the slots are built once more
 * without it.
 */
#include "ui/shop/store/UICashShop_Economies.h"

#include "ui/events/Countdown.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UICashShop_Item.h"

namespace tarnhold {

void UICashShop_Economies::Setup() {
    // Returning here leaves the page unbuilt; the next time it is enabled, Setup runs again.
    if (!userData().game_data()) return;  // the scene is older than the login
    hideEach(ruby_item_source, gold_item_source);
    user_ruby_event = findRow(userData().event_manager()->event_ruby_map, [](const UserEventRuby& event) {
        return event.is_run() && event.GetValidRefEventPanelRuby();
    });
    refreshEventTime();
    RefreshItem();
}

void UICashShop_Economies::RefreshItem() {
    ruby_items.clear();
    gold_items.clear();
    for (const auto& [id, row] : allRows<RefShop>()) {
        // Rows that have a parent get no slot of their own.
        if (row->parent_id != 0) continue;
        if (row->type == Const::ShopItemType_Gold) addSlot(gold_items, gold_item_source, root_gold_item, row);
        if (row->type == Const::ShopItemType_Ruby) addSlot(ruby_items, ruby_item_source, root_ruby_item, row);
    }
    refreshBonusDescription();
    engine::rebuild(scroll->content);
}

void UICashShop_Economies::addSlot(PooledRows<UICashShop_Item>& slots, Ref<UICashShop_Item> source, Ref<Node> parent,
                                   const Row<RefShop>& row) {
    // Taken before the slot is added, so the first one gets place 0. Slots beyond the list share
    // its last entry: with the three counts 5, 10 and 20, the fifth slot gets place 2 and so 20.
    const int place = std::min(slots.size(), static_cast<int>(obtain_count.size()) - 1);
    const auto slot = slots.add(source, parent);
    slot->Setup(row);
    slot->obtain_count = shop::entry(obtain_count, place);
}

void UICashShop_Economies::onFrame() {
    if (!next_update_time.isDue()) return;
    refreshEventTime();
    // If refreshEventTime has just dropped the event, the slots must be set up again to lose their
    // bonus. The timer is stopped by then, so this happens once.
    user_ruby_event ? refreshBonusDescription() : RefreshItem();
}

void UICashShop_Economies::refreshEventTime() {
    // Must come first, as the lines below take a null event to mean that there is none.
    if (user_ruby_event && user_ruby_event->Remain() < TimeSpan()) user_ruby_event = nullptr;
    setShown(root_event_ruby_time,
             user_ruby_event && user_ruby_event->hasBonus() && !events::isOpenEnded(user_ruby_event->Remain()));
    if (!user_ruby_event) return next_update_time.stop();
    ruby_event_remain_time->text = uiText("EVENT_TIME_LIMIT") + " " + timeLeft(user_ruby_event->Remain());
    next_update_time.setIn(1);
}

void UICashShop_Economies::refreshBonusDescription() {
    setText(ruby_event_desc, uiText("EVENT_JEWEL_PLUS_DESC2", 1, 2));
    // Reads the icons on the slots, so it has to run after they are set up. One slot with a bonus
    // is enough to show the text.
    setShown(ruby_event_desc, std::ranges::any_of(ruby_items, [](const auto& slot) {
                 return slot->obj_bonus_icon && slot->obj_bonus_icon->active();
             }));
}

}  // namespace tarnhold
