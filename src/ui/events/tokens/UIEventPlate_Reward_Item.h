#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefEventTokenPick;
struct UserEventTokenReward;

// A prize that can be chosen, or a reward that the token board hides. Its template is "board_reward".
class UIEventPlate_Reward_Item : public Component {
public:
    enum SlotState : int { unchosen = 1, hidden_on_board, found };

    Ref<Image> icon_reward, icon_reward_unit;
    Ref<Node> img_lock, img_complete, tr_lock_selectable, tr_selected_eff, effect_arrow;
    Ref<Text> txt_amount, txt_pick_count;
    Ref<DButton> btn_select;

    bool is_pickable = true;  // the player may still win it

    static std::string amountText(int reward_type, int amount, const char* format);

    // Passing none empties it.
    void Setup(const Row<RefEventTokenPick>& pick);
    void Setup(const UserEventTokenReward& reward);
    void Clear() { Setup(Row<RefEventTokenPick>()); }
    const Row<RefEventTokenPick>& ref_pick() const { return _ref_pick; }
    void SetMainSlotState(int status);
    void SetSelectState(bool selected);
    bool is_selectable() const { return !tr_lock_selectable->active(); }
    void set_is_selectable(bool selectable);

    void OnBtnClick();
    void onCreated() override;

    FIELDS(UIEventPlate_Reward_Item, icon_reward, icon_reward_unit, img_lock, img_complete, tr_lock_selectable,
           tr_selected_eff, effect_arrow, txt_amount, txt_pick_count, btn_select)
    BUTTONS(UIEventPlate_Reward_Item, OnBtnClick)

private:
    struct Shown {
        int type = 0, ref_id = 0, amount = 0;
    };
    void show(Shown reward);

    Row<RefEventTokenPick> _ref_pick;
    Shown _shown;
};

class UIEventPlate_Reward_Row : public Component {
public:
    Ref<UIEventPlate_Reward_Item> item_source_reward;
    int max_item_count = 4;

    bool is_addable() const { return list_items.size() < max_item_count; }
    // False when it is full.
    bool AddItem(const Row<RefEventTokenPick>& ref_pick, bool selectable);
    bool AddItem(const UserEventTokenReward& user_reward);
    void RemoveAllItems() { list_items.clear(); }
    // Without a choice, all that can be chosen invite one.
    void SetSelectSTate(const Row<RefEventTokenPick>& ref_pick);

    void onCreated() override { item_source_reward->node()->setActive(false); }

    FIELDS(UIEventPlate_Reward_Row, item_source_reward, max_item_count)

private:
    PooledRows<UIEventPlate_Reward_Item> list_items;
};

}  // namespace tarnhold
