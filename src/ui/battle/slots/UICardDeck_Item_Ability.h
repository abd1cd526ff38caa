#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// An ability that the player has picked, with the time that a passing one has left.
class UICardDeck_Item_Ability : public UICardDeck_ItemWithTooltip {
public:
    using UICardDeck_ItemBase::Setup;
    void Setup(const Shared<LogicMatchAbility>& ability);
    const Shared<LogicMatchAbility>& getLogicAbility() const { return _logic_ability; }

    void onFrame() override;
    void OnDrag() override;

protected:
    bool hasTooltipNow() const override { return true; }

private:
    Shared<LogicMatchAbility> _logic_ability;
};

}  // namespace tarnhold
