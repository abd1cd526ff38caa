#pragma once

#include "ui/battle/PooledItems.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// A list of quests over the field.
class UIQuestMiniInfo : public UISingleton<UIQuestMiniInfo> {
public:
    Ref<CanvasGroup> root_QuestList;
    Ref<Node> quest_source_item;

    void InitSingleton() override;
    void RemoveAllQuestSlot() { qitems.giveBack(); }
    void SetupQuestList();
    void SetQuestListAlpha(float alpha);
    void FadingQuestList(bool is_fade_in);
    int GetQuestCount() const { return qitems.size(); }

    FIELDS(UIQuestMiniInfo, root_QuestList, quest_source_item)

private:
    PooledItems<Component> qitems;
};

}  // namespace tarnhold
