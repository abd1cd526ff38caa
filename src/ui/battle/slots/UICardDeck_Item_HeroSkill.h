/*
 * Declares the slot for the hero's skill, which holds two skills at once and offers whichever of
 * them applies now. current_skill makes that choice afresh on each call from the hero in the
 * field, so nothing has to be stored about which one is due.
 */
#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// The hero's active skill with its charges, and what cancels it while it runs.
class UICardDeck_Item_HeroSkill : public UICardDeck_ItemWithTooltip {
public:
    // Numbered from 1, so that 0 stays free as a state that ChangeState ignores.
    static constexpr int State_Hero_In_Deck = 1, State_Use = 2, State_Cancel = 3, State_WillUse = 4, State_NoStack = 5;

    Ref<UICardDeck_Item_Gauge> gauge_cooltime_use, gauge_cooltime_cancel;
    Ref<Node> tr_use, tr_cancel, eff_able_skill;
    Ref<Image> selected, cancel_icon, icon_stack_gauge;
    Ref<Text> txt_stack_count;

    void SetupBasic(const Card& card) override;
    void SetSelected(bool on);
    Ref<Node> GetHitObject() const override { return node(); }
    void OnPointerDown() override;

    const Shared<LogicMatchHeroSkill>& skill() const { return _skill; }
    const Shared<LogicMatchHeroSkill>& cancel_skill() const { return _cancel_skill; }
    // What a use would set off now.
    const Shared<LogicMatchHeroSkill>& current_skill() const;

    FIELDS(UICardDeck_Item_HeroSkill, gauge_cooltime_use, gauge_cooltime_cancel, tr_use, tr_cancel, eff_able_skill,
           selected, cancel_icon, icon_stack_gauge, txt_stack_count)

protected:
    void SetupMatchData(const Card& card) override;
    bool CheckNeedUpdate() override;
    int CheckState() override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;
    void refreshCost() override;
    void checkStateChangeSound(int) override {}

private:
    // Null while the hero is dead, waiting or without a card, so callers must test it.
    Ptr<LogicHero> heroInField() const;
    void showCoolTime(bool update_now);
    void showCharges();

    Shared<LogicMatchCard_Hero> _hero_card;
    Shared<LogicMatchHeroSkill> _skill, _cancel_skill;
    // Last seen revisions, compared by CheckNeedUpdate to notice a changed skill.
    int _skill_revision = 0, _cancel_skill_revision = 0;
};

}  // namespace tarnhold
