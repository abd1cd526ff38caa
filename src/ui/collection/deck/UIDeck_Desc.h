/*
 * Declares the panel that a row of card slots opens to describe one card. Setup fills it from a
 * slot and takes the handlers for its info and upgrade buttons, while Show and Hide only fold it.
 */
#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UIDeck_SlotRow_Item;
struct CardItem;

// Folds open below a row of slots and describes one of its cards. Its template is "card_description".
class UIDeck_Desc : public Component {
public:
    Ref<Button> btn_info, btn_upgrade, btn_craft;
    Ref<Text> txt_name, txt_tier_n_rarity, txt_unit_type, txt_level, txt_card_count, txt_upgrade_cost, txt_lockedReason;
    Ref<Image> unit_type, exp_gauge, icon_gold;
    Ref<Node> notOpendCardBoard, effect_upgradable, effect_upgrade_noti;
    Ref<VerticalGroup> layout_btn;
    Ref<Animator> effect_noti_ani;

    bool init = false;  // it has been set up

    void Setup(Ref<UIDeck_SlotRow_Item> item, std::function<void()> info_handler,
               std::function<void()> upgrade_handler);
    void Show(bool reset);
    void Hide();

    FIELDS(UIDeck_Desc, btn_info, btn_upgrade, btn_craft, txt_name, txt_tier_n_rarity, txt_unit_type, txt_level,
           txt_card_count, txt_upgrade_cost, txt_lockedReason, unit_type, exp_gauge, icon_gold, notOpendCardBoard,
           effect_upgradable, effect_upgrade_noti, layout_btn, effect_noti_ani)

private:
    // This and RefreshOpenState undo each other, since one panel serves both looks. A widget that
    // one of them changes must be set by the other too.
    void RefreshLockState(const CardItem& card);
    void RefreshOpenState(const CardItem& card);
    void showCosts(const CardItem& card);
    void renewUpgradeSparks();

    // The spark effect now hanging under effect_upgrade_noti. It is null until the first
    // upgradable card and is replaced, not reused, for the next.
    Ref<Node> eff_upgrade_for_noti;
};

}  // namespace tarnhold
