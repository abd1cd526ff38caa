#pragma once

#include <optional>

#include "engine/Names.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

class UINewQuest_Item;
struct UserQuest;

// Tells of a quest's progress at the top of the screen, for a moment.
class UINewNotiBanner : public Component, public Resettable {
public:
    Ref<UINewQuest_Item> quest_item;
    Ref<CanvasGroup> group;

    static Ref<UINewNotiBanner> SpawnNewNotiBanner(const Shared<UserQuest>& quest, float delay);
    // The gauge will run from this progress, or stand.
    void prepareProductNewQuestGauge(int set_value) { _gauge_from = set_value; }
    void resetProductCallback() { _gauge_from.reset(); }

    void reset() override { destroy(node()); }

    FIELDS(UINewNotiBanner, quest_item, group)

private:
    Routine play(Shared<UserQuest> quest, float delay);
    int freeLine() const;

    std::optional<int> _gauge_from;
    int _line = -1;  // from the top, once it shows
};

}  // namespace tarnhold
