#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIDeck_SlotRow_Item;
struct CardItem;

// Four cards of a list, side by side. Its template is "card_slot_row".
class UIDeck_SlotRow : public Component {
public:
    using Slot = Ref<UIDeck_SlotRow_Item>;

    Ref<UIDeck_SlotRow_Item> slot_source;  // the first slot; the others are copies

    void Setup(const std::vector<Shared<CardItem>>& card_list, int start_index,
               std::function<void(Slot)> click_handler);
    // Among those that are shown.
    Slot FindItem(const Shared<CardItem>& card) const;
    Slot FindItem(int ref_id) const;

    void OnEdgeAni();
    void ShowCardNoti(bool shown);
    void SetDisableCard(bool disabled);
    void SetNotEnoughCard(int cutline_count);

    FIELDS(UIDeck_SlotRow, slot_source)

private:
    static constexpr int slot_count = 4;

    std::vector<Slot> slots;
};

// Colours the labels of a row of filter tabs.
class UIDeck_Tab : public UIWindow<UIDeck_Tab> {
public:
    std::vector<Ref<Text>> tab_texts;

    void SetTab(int filter_type);

    FIELDS(UIDeck_Tab, tab_texts)
    BUTTONS(UIDeck_Tab, SetTab)
};

}  // namespace tarnhold
