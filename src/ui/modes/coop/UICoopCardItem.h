#pragma once

#include <functional>
#include <vector>

#include "engine/Names.h"

namespace tarnhold {

class Item_ModeCard;
struct RefActor;

// A card of the co-op screens that can be tapped.
class UICoopCardItem : public Component {
public:
    using Callback = std::function<void(Ref<UICoopCardItem>)>;

    Ref<Item_ModeCard> item_mode_card;
    Ref<Node> effect_light, root_lock;
    std::vector<Ref<Node>> select_effects;
    int slot_index = -1;  // of an empty place in the deck

    // Without a callback it is grey and locked.
    virtual void setup(const Row<RefActor>& actor, Callback callback);
    virtual void OnBtnSelectCard();
    virtual void setupEmpty(int slot, Callback callback);
    virtual void refreshSelectEffect(bool active);
    void refreshEffectLightState(bool active);
    void refreshManaState(bool active, int mana_type);
    const Row<RefActor>& ref_actor() const;
    int ref_id() const;

    FIELDS(UICoopCardItem, item_mode_card, effect_light, root_lock, select_effects)
    BUTTONS(UICoopCardItem, OnBtnSelectCard)

private:
    void showSelectable(bool selectable);

    Callback _callback;
};

// A card that is lent for the day or for the season.
class UICoopCardItem_Special : public UICoopCardItem {
public:
    static constexpr int item_type_daily = 0, item_type_season = 1;

    Ref<Image> img_base, img_ribbon, img_name_back, img_payment;
    Ref<Text> txt_card_name, txt_type_name, txt_desc, txt_change_time, txt_payment;
    Ref<Node> root_change_price, root_use;
    int item_type = item_type_daily;
    bool use = false;  // it is in the deck

    void setup(int type, const Row<RefActor>& actor, Callback callback);
    void setup(const Row<RefActor>& actor, Callback callback) override;
    void OnBtnSelectCard() override;
    void refreshSelectEffect(bool active) override;
    void refreshUseState(bool in_deck);
    void refreshChangeTime();
    void OnBtnChange();

    FIELDS(UICoopCardItem_Special, img_base, img_ribbon, img_name_back, img_payment, txt_card_name, txt_type_name,
           txt_desc, txt_change_time, txt_payment, root_change_price, root_use)
    BUTTONS(UICoopCardItem_Special, OnBtnChange)
};

}  // namespace tarnhold
