#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"
#include "ui/battle/Forward.h"
#include "ui/battle/field/GaugeGrid.h"

namespace tarnhold {

// The hero of another player, with its hit points.
class UIOpponentDeckSlot_Hero : public Component {
public:
    Ref<Image> icon;
    Ref<Text> level;  // its parent is the plate
    Shared<Sprite> icon_random;
    Ref<UICardDeck_Item_Gauge> gauge_hp;  // this and all below may be none
    Ref<Text> revive_time;
    Ref<Image> img_hero_edge;
    Ref<Node> gauge_grid_root;
    Ref<Image> gauge_grid_source;

    void Setup(Ref<MatchClient> match_client, const Shared<LogicMatchCard_Hero>& hero_card);
    void SetupRandom();
    void RefreshLevelInfo();
    void SetFrameAnimation() {}
    void UpdateGauge(bool update_now);
    void UpdateState();
    void onFrame() override;

    FIELDS(UIOpponentDeckSlot_Hero, icon, level, icon_random, gauge_hp, revive_time, img_hero_edge, gauge_grid_root,
           gauge_grid_source)

private:
    void SetupEdge(int edge_level);
    void UpdateGaugeGrid();

    Ref<MatchClient> _match_client;
    Shared<LogicMatchCard_Hero> _card;  // none while the hero is unknown
    int _cur_state = 0, _card_revision = -1;
    bool _is_update_state = false;  // only allies show that their hero is dead
    GaugeGrid _gauge_grid_list;
};

}  // namespace tarnhold
