/*
 * Prepares the quest list empty and fully transparent, so that it appears only once
 * FadingQuestList or SetQuestListAlpha raises its alpha.
 */
#include "ui/battle/panels/UIQuestMiniInfo.h"

#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UIQuestMiniInfo::InitSingleton() {
    UISingleton::InitSingleton();
    quest_source_item->setActive(false);
}

void UIQuestMiniInfo::SetupQuestList() {
    setShown(root_QuestList, true);
    RemoveAllQuestSlot();
    SetQuestListAlpha(0);
}

void UIQuestMiniInfo::SetQuestListAlpha(float alpha) {
    root_QuestList->alpha = alpha;
}

void UIQuestMiniInfo::FadingQuestList(bool is_fade_in) {
    // The running fade is cancelled before the alpha is compared; otherwise an opposite fade that
    // hasn't moved yet would go on after the early return.
    engine::cancelTweens(root_QuestList->node());
    const float target = is_fade_in ? 1 : 0;
    if (root_QuestList->alpha == target) return;
    engine::tween(root_QuestList->node(), root_QuestList->alpha, target, 0.5, engine::Ease::quadIn,
                  [this](float alpha) { SetQuestListAlpha(alpha); });
}

}  // namespace tarnhold
