#pragma once

#include "core/constants/ActorConst.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// A command that every hero has, and that waits for nothing but its cool-down.
class UICardDeck_Item_Command : public UICardDeck_ItemWithTooltip {
public:
    ~UICardDeck_Item_Command() override = 0;

    Ref<UICardDeck_Item_Gauge> gauge_cooltime_use;
    Ref<Node> tr_use;
    Ref<Image> selected;

    void Setup(const Card& hero_card) override;
    void SetupBasic(const Card&) override {}  // its face is its own
    void SetSelected(bool on);
    void changeAnimationState(int) override {}
    Ref<Node> GetHitObject() const override { return node(); }
    const Shared<LogicMatchHeroSkill>& skill() const { return _skill; }

    FIELDS(UICardDeck_Item_Command, gauge_cooltime_use, tr_use, selected)

protected:
    virtual Const::HeroSkillType skillType() const = 0;
    void SetupMatchData(const Card& hero_card) override;
    bool CheckNeedUpdate() override;
    int CheckState() override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;

private:
    Shared<LogicMatchHeroSkill> _skill;
    int _skill_revision = 0;
};

// Shows the team a place of the map.
class UICardDeck_Item_FocusMap : public UICardDeck_Item_Command {
public:
    Ref<Node> tr_cancel;

    FIELDS(UICardDeck_Item_FocusMap, tr_cancel)

protected:
    Const::HeroSkillType skillType() const override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;
};

// Buys one more place in the hand.
class UICardDeck_Item_UnlockCard : public UICardDeck_Item_Command {
public:
    Ref<Text> test_skill_name;

    void Setup(const Card& hero_card) override;

    FIELDS(UICardDeck_Item_UnlockCard, test_skill_name)

protected:
    Const::HeroSkillType skillType() const override;
    void UpdateGauge(bool update_now) override;

private:
    void unlockCard();
};

}  // namespace tarnhold
