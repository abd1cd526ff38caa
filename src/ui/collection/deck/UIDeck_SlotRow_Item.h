#pragma once

#include "ui/collection/cards/UICardItemBase.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;

// A card with all that the player has of it. Its template is "card_slot"; any of its widgets may be left out.
class UIDeck_SlotRow_Item : public UICardItemBase {
public:
    using Click = std::function<void()>;

    Ref<Image> rarity_base, rarity_ribbon, selected_frame, unit_type, unit_bookmark, upgrade_noti, new_noti;
    Ref<Text> txt_name, txt_count, txt_unlock_level;
    Ref<Node> tr_noti_effect;
    Ref<Animator> noti_ani;
    Ref<UICardHeroEdge> ui_hero_edge;

    using UICardItemBase::Setup;
    // A handler replaces what a tap did before.
    void Setup(const Shared<CardItem>& card, Click click_handler);
    const Shared<CardItem>& card() const { return _card_item; }
    // The look of an owned card, or that of a locked one with the reason.
    void SetState();

    void OnSelected();
    void OnDeSelected() { FrameDisable(); }
    void FrameDisable();
    void OnHeroFrameAni();
    void OnEdgeAni();
    void OnAnimationProcess(int index);

    // ---- in a shop

    bool isCraft = false, isCardBuy = false;
    int card_count = 0, upgrade_card_cost = 0;

    void SetupGoblinShop(const Shared<CardItem>& card, Click click_handler, bool special_offers);
    void SetStateGoblinShop(Click click_handler = {});
    void SetMateril_GoblinShop(bool grayscale);
    void SetMateril_GoblinShop_Special(bool sell);
    bool available_card() const { return _available_card; }

    FIELDS(UIDeck_SlotRow_Item, rarity_base, rarity_ribbon, selected_frame, unit_type, unit_bookmark, upgrade_noti,
           new_noti, txt_name, txt_count, txt_unlock_level, tr_noti_effect, noti_ani, ui_hero_edge)
    CALLS(UIDeck_SlotRow_Item, OnAnimationProcess)
    CUES("reward: 0")

private:
    void showFrame(int frame, int ribbon);
    void showUpgradeBadge();
    void showOwned();
    void showLocked();
    void showLockReason(std::string reason, Color color = {});
    void setFaceGray(bool gray);
    void setClick(Click click_handler);

    bool _available_card = false;
};

}  // namespace tarnhold
