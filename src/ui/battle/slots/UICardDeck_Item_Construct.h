#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// A building; also the mine and the camp.
class UICardDeck_Item_Construct : public UICardDeck_ItemWithTooltip {
public:
    void Setup(const Card& card) override;
    void changeAnimationState(int state) override;
};

}  // namespace tarnhold
