/*
 * Declares the hero's slot, which adds revival, a health gauge split into blocks and a deploying
 * state to the common card slot. The base's hooks are overridden to read _hero_card, and the
 * private fields carry what must outlast a single call.
 */
#pragma once

#include "ui/battle/field/GaugeGrid.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// The hero: on the field, waiting with the health that is left, or dead until its time is up.
class UICardDeck_Item_Hero : public UICardDeck_ItemWithTooltip {
public:
    static constexpr int State_HeroInField_Deploy = 4;  // beside Const::HeroState_...

    Ref<UICardDeck_Item_Gauge> gauge_hp;
    Ref<Text> revive_time;
    Ref<Node> gauge_root, gauge_grid_root;
    Ref<Image> gauge_grid_source;
    Ref<CanvasGroup> canvas_group;
    Ref<Image> img_hero_edge;  // may be none

    void Setup(const Card& card) override;
    void SetupBasic(const Card& card) override;
    void SetupHeroEdge();
    void changeAnimationState(int state) override;
    void RemoveAllGaugeGrid() { _gauge_grid_list.clear(); }
    void OnFrameAni() {}
    bool is_valid_hero() const;

    FIELDS(UICardDeck_Item_Hero, gauge_hp, revive_time, gauge_root, gauge_grid_root, gauge_grid_source, canvas_group,
           img_hero_edge)

protected:
    void SetupMatchData(const Card& card) override;
    bool CheckNeedUpdate() override;
    int CheckState() override;
    void ChangeState(int state) override;
    void UpdateGauge(bool update_now) override;
    // Empty, so a change of state makes no sound through this hook; ChangeState plays the respawn
    // voice itself.
    void checkStateChangeSound(int) override {}
    void RefreshLevelText() override;

private:
    Shared<LogicMatchCard_Hero> _hero_card;
    GaugeGrid _gauge_grid_list;
    // _prev_state is 0 until ChangeState has run for the card.
    int _tier = 0, _edge_level = 0, _prev_state = 0;
};

}  // namespace tarnhold
