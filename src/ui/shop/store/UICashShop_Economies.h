/*
 * Declares the page that holds ruby and gold slots in one scroll view. Enabling it runs Setup, and
 * onFrame follows the ruby event through next_update_time.
 */
#pragma once

#include "engine/widgets/ScrollView.h"
#include "ui/shop/Forward.h"

namespace tarnhold {

// The shop's page of rubies and gold.
class UICashShop_Economies : public Component {
public:
    std::vector<int> obtain_count;  // by a slot's place among its kind
    Ref<ScrollView> scroll;
    Ref<Node> root_ruby_item, root_gold_item, root_event_ruby_time;
    Ref<UICashShop_Item> ruby_item_source, gold_item_source;
    Ref<Text> ruby_event_remain_time, ruby_event_desc;

    void Setup();
    void RefreshItem();
    void ShowRubyItem() { scroll->setVerticalPosition(1); }
    void ShowGoldItem() { scroll->setVerticalPosition(0); }

    // Looks up the event and the rows anew each time the page is enabled.
    void onEnabled() override { Setup(); }
    void onFrame() override;

    FIELDS(UICashShop_Economies, obtain_count, scroll, root_ruby_item, root_gold_item, root_event_ruby_time,
           ruby_item_source, gold_item_source, ruby_event_remain_time, ruby_event_desc)
    CALLS(UICashShop_Economies, ShowRubyItem, ShowGoldItem)

private:
    void addSlot(PooledRows<UICashShop_Item>& slots, Ref<UICashShop_Item> source, Ref<Node> parent,
                 const Row<RefShop>& row);
    void refreshEventTime();
    void refreshBonusDescription();

    // Kept apart because the size of each list gives the next slot its place in obtain_count.
    PooledRows<UICashShop_Item> ruby_items, gold_items;
    // Null when no event runs; it is also cleared during display once its time is over.
    Shared<UserEventRuby> user_ruby_event;
    // Runs just while there is an event.
    ScreenTimer next_update_time;
};

}  // namespace tarnhold
