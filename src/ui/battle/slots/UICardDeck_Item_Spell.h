#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// A spell; also the match spell, and the random one whose face changes.
class UICardDeck_Item_Spell : public UICardDeck_ItemWithTooltip {
public:
    void productFirstDraw() override;
    void SelectNextRandomSpell(bool is_use);

protected:
    void SetState_Unlocking() override;
    void UpdateGauge(bool update_now) override;

private:
    bool fillsWhileLocked() const;
    Routine changeFace(Ref<UICardDeck_ItemBase> target, bool after_unlock);
};

}  // namespace tarnhold
