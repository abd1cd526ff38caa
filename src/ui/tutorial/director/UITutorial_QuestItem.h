#pragma once

#include "engine/Names.h"

namespace tarnhold {

// Counts the units of one card that the player deploys.
class UITutorial_QuestItem : public Component {
public:
    Ref<Node> tr_item;
    Ref<Text> txt_Progress;
    Ref<Animator> animator;

    void SetupQuest(int ref_id, int need_spawn_count, Float3 position);
    // Also lifts the limit of cards that may be played.
    void HideQuestItem();
    void Disable();

    void onFrame() override;

    FIELDS(UITutorial_QuestItem, tr_item, txt_Progress, animator)

private:
    void showCount(int count);

    int _check_ref_id = 0, _need_spawn_count = 0, _now_spawn_count = 0, _start_spawn_count = 0;
    bool _counting = false;
};

}  // namespace tarnhold
