/*
 * Holds the rows of the quest list and the canvas group that fades them all together.
 * InitSingleton hides the source item, and the count is simply that of the pooled rows.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// A list of quests over the field.
class UIQuestMiniInfo : public UISingleton<UIQuestMiniInfo> {
public:
    Ref<CanvasGroup> root_QuestList;
    Ref<Node> quest_source_item;

    void InitSingleton() override;
    void RemoveAllQuestSlot() { qitems.clear(); }
    void SetupQuestList();
    void SetQuestListAlpha(float alpha);
    void FadingQuestList(bool is_fade_in);
    int GetQuestCount() const { return qitems.size(); }

    FIELDS(UIQuestMiniInfo, root_QuestList, quest_source_item)

private:
    PooledRows<Component> qitems;
};

}  // namespace tarnhold
