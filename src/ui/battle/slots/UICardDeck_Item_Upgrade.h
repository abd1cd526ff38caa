#pragma once

#include "ui/battle/Forward.h"

namespace tarnhold {

// The button that raises the castle's tier: its price, and how far mana or builders have come. The hand takes the tap.
class UICardDeck_Item_Upgrade : public Component {
public:
    static constexpr int State_Available_ = 1, State_NotEnoughMana_ = 2, State_WaitUpgradeTime_ = 3,
                         State_Upgrade_Max_ = 4, State_NotEnoughCards_ = 5;

    Ref<Image> image_icon;
    Ref<UICardDeck_Item_Gauge> gauge_mana, gauge_upgrade_time;
    Ref<Text> txt_upgrade_remain_time, txt_cost;
    Ref<Node> root_cards;  // how many of the needed cards the hand has
    Ref<Text> txt_cards;
    Ref<Particles> ps_available, ps_start, ps_select;

    void Init(LogicMatchBrain& match_brain);
    void RefreshUpgradeCost(bool start);
    int state() const { return _cur_state; }
    // In the hand, for the next tier.
    int neededCards() const;
    Ref<Button> button() const;

    void SetLockForTutorial();
    void UnlockForTutorial();
    void SetTutorialLock(bool lock);
    void SetLockEvent(bool lock) { _lock_event = lock; }
    bool is_lock_event() const { return _lock_event; }

    void onFrame() override;
    void OnPointerDown();
    void OnPointerUp();

    FIELDS(UICardDeck_Item_Upgrade, image_icon, gauge_mana, gauge_upgrade_time, txt_upgrade_remain_time, txt_cost,
           root_cards, txt_cards, ps_available, ps_start, ps_select)
    CALLS(UICardDeck_Item_Upgrade, OnPointerDown, OnPointerUp)

private:
    int CheckState() const;
    void ChangeState(int state);
    void showHighestTier();
    void UpdateGauge(bool update_now);
    bool isUpgrading() const;
    int costAbove(int tier) const { return tier == 1 ? _tier2_cost : _tier3_cost; }
    int highestTier() const { return _is_tutorial ? 2 : 3; }

    Ref<MatchClient> _match_client;
    Ptr<LogicMatchBrain> _brain;
    int _cur_state = 0, _tier2_cost = 0, _tier3_cost = 0;
    bool _is_tutorial = false, _tutorial_lock = false, _lock_event = false;
};

}  // namespace tarnhold
