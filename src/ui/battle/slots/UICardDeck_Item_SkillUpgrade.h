#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// An artifact works by itself once it is unlocked, so it takes no tap then.
class UICardDeck_Item_SkillUpgrade : public UICardDeck_ItemWithTooltip {
protected:
    void SetState_Available() override {
        UICardDeck_ItemBase::SetState_Available();
        _interactable = false;
    }
};

}  // namespace tarnhold
