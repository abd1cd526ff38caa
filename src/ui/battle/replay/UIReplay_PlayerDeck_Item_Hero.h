#pragma once

#include "ui/battle/field/GaugeGrid.h"
#include "ui/battle/replay/UIReplay_PlayerDeck_Item_Base.h"

// The three items that are set up with the hero's card: the hero, the skill, and the call home.

namespace tarnhold {

class UICardHeroEdge;

// Its states are those of the hero's card, and one more.
class UIReplay_PlayerDeck_Item_Hero : public UIReplay_PlayerDeck_Item_Base {
public:
    static constexpr int State_HeroInField_Deploy = 4;

    Ref<UICardDeck_Item_Gauge> gauge_hp;
    Ref<Text> revive_time;
    Ref<Node> gauge_root, gauge_grid_root;
    Ref<Image> gauge_grid_source;
    Ref<CanvasGroup> canvas_group;
    Ref<UICardHeroEdge> ui_hero_edge;  // may be none

    void SetupEdge(int edge_level);
    void OnEdgeAnimation();

    FIELDS(UIReplay_PlayerDeck_Item_Hero, gauge_hp, revive_time, gauge_root, gauge_grid_root, gauge_grid_source,
           canvas_group, ui_hero_edge)

private:
    void SetupBasic(const Card& card) override;
    bool CheckNeedUpdate() override;
    int CheckState() const override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;

    int _tier = 0, _edge_level = -1;
    GaugeGrid _gauge_grid_list;
};

// An order that can be given, and while it runs be taken back.
class UIReplay_PlayerDeck_Item_Order : public UIReplay_PlayerDeck_Item_Base {
public:
    Ref<Node> tr_use, tr_cancel;

    FIELDS(UIReplay_PlayerDeck_Item_Order, tr_use, tr_cancel)

protected:
    void takeSkills(const Card& card, int use_type, int cancel_type);
    bool CheckNeedUpdate() override;
    void showCancel(bool cancels);

    Shared<LogicMatchHeroSkill> _skill, _cancel_skill;  // the second may be none

private:
    int _skill_revision = -1, _cancel_skill_revision = -1;
};

class UIReplay_PlayerDeck_Item_HeroSkill : public UIReplay_PlayerDeck_Item_Order {
public:
    static constexpr int State_Hero_In_Deck = 1, State_Use = 2, State_Cancel = 3;

    Ref<UICardDeck_Item_Gauge> gauge_cooltime_use, gauge_cooltime_cancel;
    Ref<Node> cancel_icon;
    Ref<Text> txt_stack_count;
    Ref<Image> icon_stack_gauge;  // may be none,
    Ref<Node> eff_able_skill;     // as may this

    FIELDS(UIReplay_PlayerDeck_Item_HeroSkill, gauge_cooltime_use, gauge_cooltime_cancel, cancel_icon, txt_stack_count,
           icon_stack_gauge, eff_able_skill)

private:
    void SetupMatchData(const Card& card) override;
    void SetupBasic(const Card& card) override;
    int CheckState() const override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;
    void showStacks();
};

class UIReplay_PlayerDeck_Return : public UIReplay_PlayerDeck_Item_Order {
public:
    static constexpr int State_Return = 1, State_Cancel = 2;

    Ref<UICardDeck_Item_Gauge> gauge_use, gauge_cancel;

    FIELDS(UIReplay_PlayerDeck_Return, gauge_use, gauge_cancel)

private:
    void SetupMatchData(const Card& card) override;
    void SetupBasic(const Card& card) override {}
    bool CheckNeedUpdate() override;
    int CheckState() const override;
    void ChangeState(int state) override { showCancel(state == State_Cancel); }
    void UpdateGauge(bool update_now) override;

    int _return_cost_revision = -1;
};

}  // namespace tarnhold
