/*
 * Declares a slot with two faces, of which ChangeState shows one at a time. It holds the hero's
 * card for the sake of the match data, but the card's face, selection animation and state sounds
 * are switched off by empty overrides.
 */
#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// The button that calls the army home, and takes that order back while it is on its way.
class UICardDeck_Item_Defense : public UICardDeck_ItemWithTooltip {
public:
    // The same numbers as State_Unlocking and State_Available of the base, so those names must not
    // be used to test this slot.
    static constexpr int State_Return = 1, State_Cancel = 2;

    Ref<Node> tr_use, tr_cancel;
    Ref<UICardDeck_Item_Gauge> gauge_use, gauge_cancel;

    void Setup(const Card& hero_card) override;
    void SetupBasic(const Card&) override {}  // its faces are its own
    void changeAnimationState(int) override {}
    bool IsInteractable() const override { return _interactable; }
    // Returns none, unlike the command slots, which offer their own node.
    Ref<Node> GetHitObject() const override { return {}; }
    void OnDrag() override {}
    void OnClick() override;

    bool is_cancel_return() const { return _cur_state == State_Cancel; }
    const Shared<LogicMatchHeroSkill>& skill() const { return _skill; }

    FIELDS(UICardDeck_Item_Defense, tr_use, tr_cancel, gauge_use, gauge_cancel)

protected:
    bool hasTooltipNow() const override { return true; }
    void SetupMatchData(const Card& hero_card) override;
    bool CheckNeedUpdate() override;
    int CheckState() override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;
    void refreshCost() override;
    void checkStateChangeSound(int) override {}

private:
    Shared<LogicMatchHeroSkill> _skill, _cancel_skill;
    int _skill_revision = 0, _cancel_revision = 0, _return_cost_revision = 0;
    // Written together by CheckState and read by refreshCost, so the text is as fresh as the last
    // check.
    int _return_cost = 0, _return_count = 0, _cancel_return_cost = 0, _cancel_return_count = 0;
};

}  // namespace tarnhold
