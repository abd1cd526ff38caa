#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISelectCardDeck : public UnbuiltScreen<UISelectCardDeck> {
public:
    std::vector<int> _list_selected_deck;
    void RefreshSlot() { unbuilt("UISelectCardDeck::RefreshSlot"); }
};

}  // namespace tarnhold
