#pragma once

#include "engine/Names.h"

namespace tarnhold {

// A quest's line on the search screen.
class UISearchOpponent_QuestItem : public Component {
public:
    Ref<Text> txt_title, txt_remain_count;
    int revision = 0;

    FIELDS(UISearchOpponent_QuestItem, txt_title, txt_remain_count)
};

}  // namespace tarnhold
