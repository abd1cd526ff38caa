#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// An empty place of the hand. Only the next one in turn takes a card.
class UICardDeck_Item_Unlock : public UICardDeck_ItemBase {
public:
    static constexpr int State_Unlockable = 1, State_Hidden = 2;

    Ref<Image> base_unlock_cost;  // of a random card
    Ref<Text> txt_unlock_cost;
    bool update_lock = false;

    using UICardDeck_ItemBase::Setup;
    void Setup(int index);

    int slot_index() const { return _slot_index; }
    bool can_unlock() const { return _cur_state == State_Unlockable; }
    bool is_random_btn() const { return _random_btn; }

    FIELDS(UICardDeck_Item_Unlock, base_unlock_cost, txt_unlock_cost)

protected:
    bool CheckNeedUpdate() override;
    int CheckState() override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;
    void checkStateChangeSound(int) override {}

private:
    bool isPastTheRow() const;
    void becomeRandomButton();

    int _slot_index = 0, _tier = 0;
    bool _random_btn = false;
};

}  // namespace tarnhold
