/*
 * Holds one card pack offer for a shop row and reads its id, rows and price out of a single
 * PackOffer, so that they change together. Setup takes the pack and the slot's place; enabling the
 * component runs SetupEffect again, and onFrame runs along with the screen. The summary of the
 * pack's cards is kept in its own fields, apart from the offer.
 */
#pragma once

#include "ui/shop/packs/PackOffer.h"

namespace tarnhold {

// One draw of cards, paid or free by the clock, in a row of such slots.
class UICashShop_PackageSlot : public Component {
public:
    Ref<Text> txt_name, txt_price, txt_league, txt_next_get_time, txt_buy_condition;
    Ref<Image> btn_get, icon_league, icon_league_sub, icon_package, icon_cost, base_frame;
    std::array<Ref<Node>, 2> tr_btn_text;  // free, paid
    std::vector<Ref<Node>> eff_quest_pack, eff_cardpack, eff_light;
    Ref<Node> eff_pack_change, eff_free_ghacha;
    Ref<Animator> ani_main_package;
    bool _show_change_effect = false;

    void Setup(const Row<RefCardPackGacha>& pack, int slot_index);
    void RefreshCardPackInfo();
    void RefreshFreeGachaTime();
    void SetupEffect();
    void ShowChangeEffect();
    void OnAnimationProcess(int index);
    // Outside of its row it follows a placeholder.
    void SetOutSideSlot(Ref<Node> tr_look);
    void RestoreOutSideSlot();
    void OnBtnBuy();
    void onEnabled() override { SetupEffect(); }
    void onFrame() override;

    // Gives -1 while the offer has no gacha, so it can be asked before Setup.
    int GetGachaId() const { return _offer.gacha ? _offer.gacha->id : -1; }
    // A reference into _offer: it changes with the slot, so copy the row if it has to outlast the
    // next Setup.
    const Row<RefCardPackGacha>& GetCardPackGacha() const { return _offer.gacha; }
    const Row<RefCardPack>& GetRefCardPack() const { return _offer.pack; }
    int SlotIndex() const { return _slot_index; }
    int TopRarity() const { return _top_rarity; }
    int TopRarityCardCount() const { return _top_rarity_card_count; }
    const std::string& card_amount() const { return _card_amount; }
    // Unlike GetGachaId this needs no check, as the price is stored in the offer itself.
    int card_pack_price() const { return _offer.price; }

    FIELDS(UICashShop_PackageSlot, txt_name, txt_price, txt_league, txt_next_get_time, txt_buy_condition, btn_get,
           icon_league, icon_league_sub, icon_package, icon_cost, base_frame, tr_btn_text, eff_quest_pack, eff_cardpack,
           eff_light, eff_pack_change, eff_free_ghacha, ani_main_package)
    BUTTONS(UICashShop_PackageSlot, OnBtnBuy)
    CALLS(UICashShop_PackageSlot, OnAnimationProcess)
    CUES("refresh: 1 2")

private:
    void summarizeCards();

    PackOffer _offer;
    // Stays -1 until the slot is given a place.
    int _slot_index = -1;
    ScreenTimer _next_update_time;
    Ref<Node> _tr_look;
    int _top_rarity = 0, _top_rarity_card_count = 0;
    std::string _card_amount;
};

}  // namespace tarnhold
