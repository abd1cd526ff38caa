#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct IRune;
struct RefRune;
struct UserRuneInventory;

// A rune, or the place for one. Its template is "rune_item".
class UIRuneItem : public Component {
public:
    Ref<Image> rune_board, rune_simbol, rune_icon, icon_dependence_actor;
    Ref<Node> rt_name_base, new_arival, rt_selected, rt_not_wearable;
    Ref<Text> txt_rune_name;
    std::vector<Ref<Node>> rerity_legend_effs;

    // Passing none makes it empty.
    void Setup(const Shared<const IRune>& rune, bool selected);
    // A kind of rune that nobody owns.
    void Setup(const Row<RefRune>& row, int set_option_id, bool selected);
    void MakeEmpty();
    void set_is_selected(bool selected);
    // Marks a free rune that is made for another hero.
    void SetConditionTargetActor(int hero_id);

    // Both make its rune a seen one; the first tells the badges, and answers whether it was new.
    bool ClearNew();
    void RemoveNewState();

    const Shared<const IRune>& rune_data() const { return _rune; }
    const Row<RefRune>& ref_rune() const { return _row; }
    bool is_selected() const { return _is_selected; }
    bool isEmpty() const { return !_rune; }
    std::vector<int> sub_option_ids() const;

    FIELDS(UIRuneItem, rune_board, rune_simbol, rune_icon, icon_dependence_actor, rt_name_base, new_arival, rt_selected,
           rt_not_wearable, txt_rune_name, rerity_legend_effs)

private:
    static constexpr int rune_board_index_empty = 0, rune_board_index_common = 1;

    void showRow(const Row<RefRune>& row, int set_option_id);
    Shared<UserRuneInventory> ownedRune() const;
    bool isNew() const;

    Shared<const IRune> _rune;
    Row<RefRune> _row;
    bool _is_selected = false;
};

}  // namespace tarnhold
