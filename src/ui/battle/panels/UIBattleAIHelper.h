#pragma once

#include "ui/battle/Forward.h"
#include "ui/battle/panels/UIUnitDescItem.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

// The tips of a practice stage. Once the waves have begun, the match stands still while they are open.
class UIBattleAIHelper : public Component {
public:
    Ref<Node> root_popup_tooltip, tr_popup_base, root_unit, root_desc;
    Ref<UIBattleHolder> battle_holder;
    Ref<UIUnitDescItem> unit_item_source, desc_item_source;

    void InitUI();
    void Setup(int chapter_id, int stage_id);
    void ActivateHelper();
    void StartBattleRound();
    void ShowHelper();
    void HideHelper() { showPopup(false); }
    void ToggleHelper();
    void Clear();
    void onDisabled() override { Clear(); }

    bool is_validate() const { return !_list_items.empty(); }

    FIELDS(UIBattleAIHelper, root_popup_tooltip, tr_popup_base, root_unit, root_desc, battle_holder, unit_item_source,
           desc_item_source)
    BUTTONS(UIBattleAIHelper, ToggleHelper)

private:
    void showPopup(bool shown);

    PooledRows<UIUnitDescItem> _list_items;
};

}  // namespace tarnhold
