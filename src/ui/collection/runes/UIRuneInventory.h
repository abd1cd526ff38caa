#pragma once

#include <set>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UIRuneItem;
struct UserRuneInventory;

// The player's runes, a type at a time.
class UIRuneInventory : public Component {
public:
    std::array<Ref<Node>, 4> tab_rune_types;  // the marks of the chosen tab, by type - 1
    std::vector<Ref<Node>> tab_exist_new_notice;
    bool show_with_equiped = false;
    int min_view_row_count = 3;
    Ref<ScrollView> scroll;
    Ref<UIRuneItem> rune_item_source;

    PooledRows<UIRuneItem> lst_builded_runes;

    // The handler gets each cell that is tapped.
    void InitUI(std::function<void(Ref<UIRuneItem>)> on_select);
    // The hero for whom the runes are shown. The first empties the list.
    void InitConditionActor(int hero_id);
    void ChangeConditionActor(int hero_id);
    void InitRuneType(int type);
    void OnTabWithRuneType(int type);

    void RefreshInventory();
    void RefreshRunes();
    void RefreshNewState();
    void RefreshCurrentTypeNewState() { refreshNewMark(selected_rune_type); }
    void ClearCurrentTypeNew();

    // ---- runes that are picked stay so on every tab

    void CacheSelectedSlot(Ref<UIRuneItem> item);
    void RemoveCachedSelectSlot(int slot_id);
    void ResetSelection();
    bool IsSelected(int slot_id) const { return markup_selection_cashed_slot_ids.contains(slot_id); }

    FIELDS(UIRuneInventory, tab_rune_types, tab_exist_new_notice, show_with_equiped, min_view_row_count, scroll,
           rune_item_source)
    BUTTONS(UIRuneInventory, OnTabWithRuneType)

private:
    void refreshNewMark(int type);
    void refreshSelection();
    bool comesBefore(const UserRuneInventory& x, const UserRuneInventory& y) const;
    void addCell(const Shared<UserRuneInventory>& rune);

    std::function<void(Ref<UIRuneItem>)> _on_select;
    int selected_rune_type = 1;
    int row_rune_count = 5;
    int condition_target_actor = -1;
    std::set<int> markup_selection_cashed_slot_ids;
};

}  // namespace tarnhold
