/*
 * Declares the screen for a dealt arena deck and the card row it is built from. The rows are
 * pooled copies of one template, while the hero stands apart in a model slot; removeViews empties
 * both together. Asking for a reroll only opens a popup, and the request itself leaves from
 * OnBtnReroll.
 */
#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct RefActor;

class ArenaDeckCardItem : public Component {
public:
    Ref<Image> img_frame, img_icon, img_type, img_ribbon;
    Ref<Text> txt_name;

    void Setup(const Row<RefActor>& card);

    FIELDS(ArenaDeckCardItem, img_frame, img_icon, img_type, img_ribbon, txt_name)
};

// The deck that the arena has dealt: the player takes it, or pays for another.
class UISelectArenaDeck : public UIWindow<UISelectArenaDeck> {
public:
    Ref<Text> txt_reroll_price, txt_reroll_price_popup, txt_remain_amount, txt_hero_name;
    Ref<Image> img_reroll_price_type, img_reroll_price_type_popup, img_remain_type;
    Ref<Node> reroll_popup, root_hero;
    // Indexed by tier less one: the cards of tier 1 hang under the first root.
    std::vector<Ref<Node>> tier_roots;
    // Runs parallel to tier_roots and must not be longer.
    std::vector<Ref<Text>> tier_counts;
    // The template that the pool copies; InitSingleton hides it.
    Ref<ArenaDeckCardItem> source_card;

    void InitSingleton() override;
    void Show() override;
    void OnBtnShowRerollPopup() { reroll_popup->setActive(true); }
    void OnBtnCloseRerollPopup() { reroll_popup->setActive(false); }
    void OnBtnReroll();
    void OnBtnConfirm();
    // With the popup open, the first press closes that and only the next one leaves the screen.
    void OnBtnBack() { reroll_popup->active() ? OnBtnCloseRerollPopup() : OnBtnClose(); }
    // The deck waits for the player's return.
    void OnBtnClose();
    static Shared<Sprite> icon_cash();
    static Shared<Sprite> icon_gold();

    FIELDS(UISelectArenaDeck, txt_reroll_price, txt_reroll_price_popup, txt_remain_amount, txt_hero_name,
           img_reroll_price_type, img_reroll_price_type_popup, img_remain_type, reroll_popup, root_hero, tier_roots,
           tier_counts, source_card)
    BUTTONS(UISelectArenaDeck, OnBtnShowRerollPopup, OnBtnCloseRerollPopup, OnBtnReroll, OnBtnConfirm, OnBtnClose)
    CALLS(UISelectArenaDeck, OnBtnBack)

private:
    void removeViews();
    void showDeck();
    void showRerollPrice();

    ModelSlot _current_hero;
    PooledRows<ArenaDeckCardItem> _card_items;
};

}  // namespace tarnhold
