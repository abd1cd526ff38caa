#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;
struct RefActor;

// The face of a card. Its template is "card_face"; any of its widgets may be left out.
class UICard : public Component {
public:
    Ref<Image> rarity_frame, icon, icon_attack_type, rarity_ribbon;
    Ref<Text> txt_name, txt_level, txt_lockReason;
    Ref<UICardHeroEdge> ui_hero_edge;
    Ref<Node> tr_max_count_root, tr_training_cost_root;
    Ref<Text> txt_max_count, txt_training_cost;
    float scroll_disp = 10;  // units a second, in a showcase

    Shared<CardItem> cardItem;

    virtual void Setup(const Shared<CardItem>& card, bool bForLeagueInfo);
    // Goes on showing the card that it has: clear that first.
    void Setup(const Row<RefActor>& actor, bool bForLeagueInfo);
    void SetupChallengeSelect(const Row<RefActor>& actor, bool bForLeagueInfo);
    void ClearCardItem() { cardItem = nullptr; }
    Row<RefActor> refActor() const;

    // Pale while the card's league lies ahead.
    void RefreshLeagueState(bool check_league);
    // Its level, or in grey the reason why the player doesn't have it.
    void UpdateState();
    // The cards of a showcase slide to the left together, and each comes in again on the right.
    void SetShowcaseType(int cur_num, int total_count);
    void OnHeroEdge();
    void OnBtnShowCardInfo();
    void onFrame() override;

    FIELDS(UICard, rarity_frame, icon, icon_attack_type, rarity_ribbon, txt_name, txt_level, txt_lockReason,
           ui_hero_edge, tr_max_count_root, tr_training_cost_root, txt_max_count, txt_training_cost, scroll_disp)
    BUTTONS(UICard, OnBtnShowCardInfo)

private:
    bool _bforleagueinfo = false;
    int _showcase_type = 0;  // 1 slides
    Float2 _target_move, _cur_move, _reset_pos;
};

}  // namespace tarnhold
