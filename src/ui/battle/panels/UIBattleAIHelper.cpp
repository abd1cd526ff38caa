/*
 * Shows a stage's tips in a pop-up and works with the battle holder. Setup builds the rows,
 * ActivateHelper reveals them before play, and StartBattleRound hides the pop-up and starts the
 * holder's checks. Clear ends those checks and empties the list.
 */
#include "ui/battle/panels/UIBattleAIHelper.h"

#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UIBattleHolder.h"

namespace tarnhold {

void UIBattleAIHelper::InitUI() {
    hideEach(unit_item_source, desc_item_source, root_desc, node());
    battle_holder->EndCheckAndHold();
}

void UIBattleAIHelper::Setup(int chapter_id, int stage_id) {
    Clear();
    // A stage without tips leaves the list empty, so ActivateHelper later shows nothing.
    if (const auto* const tips = RefSingleModeTooltip::GetStageTips(chapter_id, stage_id))
        for (const auto& tip : *tips) {
            // An actor ID below 1 marks plain text: 0 goes under root_desc, 5 becomes a unit row.
            const bool is_text = tip->actor_id < 1;
            _list_items.add(is_text ? desc_item_source : unit_item_source, is_text ? root_desc : root_unit)
                ->Setup(*tip);
            if (is_text) root_desc->setActive(true);
        }
    HideHelper();
}

void UIBattleAIHelper::ActivateHelper() {
    if (!is_validate()) return;
    showPopup(!battle_holder->isArmed());  // it would stop a match that the player comes back into
    node()->setActive(true);
}

void UIBattleAIHelper::StartBattleRound() {
    HideHelper();
    battle_holder->StartCheckAndHold();
}

void UIBattleAIHelper::ShowHelper() {
    showPopup(true);
    // Rebinding puts the animator back to its start each time the pop-up opens.
    if (const auto animator = node()->get<Animator>()) animator->rebind();
}

void UIBattleAIHelper::ToggleHelper() {
    root_popup_tooltip->active() ? HideHelper() : ShowHelper();
}

void UIBattleAIHelper::Clear() {
    if (battle_holder) battle_holder->EndCheckAndHold();  // it is gone first when the scene ends
    _list_items.clear();
    setShown(root_desc, false);
}

void UIBattleAIHelper::showPopup(bool shown) {
    root_popup_tooltip->setActive(shown);
    tr_popup_base->setActive(shown);
}

}  // namespace tarnhold
