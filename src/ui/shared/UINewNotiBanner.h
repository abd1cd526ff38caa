#pragma once

#include <optional>

#include "engine/Names.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

class UINewQuest_Item;
struct UserQuest;

// Tells of a quest's progress, for a moment: one at a time, at the top of the screen or where a result leaves room.
class UINewNotiBanner : public Component, public Resettable {
public:
    Ref<UINewQuest_Item> quest_item;
    Ref<CanvasGroup> group;

    static Ref<UINewNotiBanner> SpawnNewNotiBanner(const Shared<UserQuest>& quest, float delay);
    // The gauge will run from this progress, or stand.
    void prepareProductNewQuestGauge(int set_value) { _gauge_from = set_value; }
    void resetProductCallback() { _gauge_from.reset(); }

    void onFrame() override;
    void reset() override { destroy(node()); }

    FIELDS(UINewNotiBanner, quest_item, group)

private:
    Routine play(Shared<UserQuest> quest, float delay);
    bool mayShow();

    std::optional<int> _gauge_from;
    Float2 _top_place;
};

}  // namespace tarnhold
