#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// The card that comes next in a co-op match.
class UICardDeck_Item_Waiting : public UICardDeck_ItemBase {
public:
    // Passing none leaves it empty.
    void Setup(const Card& card) override;

protected:
    void Check_n_Update_State() override {}
};

}  // namespace tarnhold
