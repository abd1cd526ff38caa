/*
 * Declares the three views that the card window fills: the hero's upper half, that of other cards,
 * and the full-screen picture. They don't call one another; each takes a card and keeps its own
 * state. The two that can show a hero hold a separate puppet slot each, so clearing one leaves the
 * other's puppet alone.
 */
#pragma once

#include "engine/loop/Routine.h"
#include "ui/collection/heroes/ContentButton.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

class SkinInfo;
class UIRunePreview;
struct CardItem;
struct RefActor;
struct RefShop;

// The upper half of a hero's information.
class UICardInfo_TopHero : public Component {
public:
    Ref<Image> img_hero_bckground, img_pick_rank, icon_buy_payment, icon_require_type;
    Ref<Text> txt_hero_name, txt_hero_desc, txt_level, txt_select, txt_buy_cost, txt_requuire, enhanced_desc;
    Ref<Node> hero_puppet_pivot, root_require_condition, popup_desc;
    ContentButton btn_rune, btn_skin;
    Ref<Button> btn_experiance, btn_select, btn_buy_hero;
    Ref<UIRunePreview> rune_preview;

    void InitUI();
    void Setup(const Shared<CardItem>& card, bool of_another = false);
    // Drops only the puppet; the card and the texts stay until the next Setup.
    void Clear() { hero_puppet.clear(); }
    void RefreshSelectState();
    // Can be called on its own after the runes change, and does nothing before the first Setup.
    void RefreshRunePreview();

    // The reward type in which a hero is paid.
    static int paymentOf(const RefShop& offer);

    FIELDS(UICardInfo_TopHero, img_hero_bckground, img_pick_rank, icon_buy_payment, icon_require_type, txt_hero_name,
           txt_hero_desc, txt_level, txt_select, txt_buy_cost, txt_requuire, enhanced_desc, hero_puppet_pivot,
           root_require_condition, popup_desc, btn_rune, btn_skin, btn_experiance, btn_select, btn_buy_hero,
           rune_preview)

private:
    // Loads the puppet through a callback, which is why sizing and sorting are done there and not
    // after the call.
    void showPuppet(const RefActor& actor, const Shared<SkinInfo>& skin);
    // For locked heroes only; Setup hides the buy button and the condition beforehand.
    void showOffer();
    // While the runes are held down.
    Routine showRuneBonus();

    // Empty until the first Setup. A Setup with a null card returns early and keeps the former
    // one.
    Shared<CardItem> current_card;
    ModelSlot hero_puppet;
};

// The same for every other card.
class UICardInfo_TopUnit : public Component {
public:
    // MaxLevel also stands for random cards, which don't grow. When both copies and gold are
    // short, NeedMoreCard is reported.
    enum class UpgradableState : int { OK, MaxLevel, NeedGold, NeedMoreCard };

    Ref<Image> icon_unit, icon_spell, img_unit_type, img_book_mark, img_pick_rank, bind_info_img_unit_name_board;
    Ref<Text> txt_rarity, txt_tier, bind_info_txt_unit_name;
    Ref<Node> root_bind_exp, bind_exp_effect_can_lvup;
    Ref<Slider> bind_exp_sld;
    Ref<Image> bind_exp_level_base;
    Ref<Text> bind_exp_txt_count, bind_exp_txt_level, bind_exp_levelup_cost;
    Ref<Button> bind_exp_btn_levelup;

    void SetActive(bool active);
    void Setup(const Shared<CardItem>& card, bool of_another = false);
    void RefreshData() {}

    // As of the last Setup: gold or copies gained since then don't count until Setup runs again.
    UpgradableState upgradable_state() const { return _upgradable_state; }
    bool is_upgradable() const { return _upgradable_state == UpgradableState::OK; }
    Ref<Button> lvup_button() const { return bind_exp_btn_levelup; }

    void OnBtnToggleBookMark();

    FIELDS(UICardInfo_TopUnit, icon_unit, icon_spell, img_unit_type, img_book_mark, img_pick_rank,
           bind_info_img_unit_name_board, txt_rarity, txt_tier, bind_info_txt_unit_name, root_bind_exp,
           bind_exp_effect_can_lvup, bind_exp_sld, bind_exp_level_base, bind_exp_txt_count, bind_exp_txt_level,
           bind_exp_levelup_cost, bind_exp_btn_levelup)
    BUTTONS(UICardInfo_TopUnit, OnBtnToggleBookMark)

private:
    void showBookMark();
    UpgradableState showCosts();

    Shared<CardItem> current_card;
    // Not upgradable until a Setup has worked out the costs.
    UpgradableState _upgradable_state = UpgradableState::NeedMoreCard;
};

// The card's picture over the whole screen.
class UICardInfo_PortraitView : public Component {
public:
    Ref<Text> txt_actor_name;
    Ref<Image> img_spell, img_unit;
    Ref<Node> pivot_hero_puppet;

    void ShowUp(const Shared<CardItem>& card);
    // Empties the puppet slot and hides both images; it runs before a new picture and on closing.
    void Clear();
    void OnBtnClose();
    // Called by the cue of the enter animation, to switch on the puppet's bouncing bones.
    void OnAnimEventEnableHeroPortrait();

    FIELDS(UICardInfo_PortraitView, txt_actor_name, img_spell, img_unit, pivot_hero_puppet)
    BUTTONS(UICardInfo_PortraitView, OnBtnClose)
    CALLS(UICardInfo_PortraitView, OnAnimEventEnableHeroPortrait)
    CUES("enter: OnAnimEventEnableHeroPortrait")

private:
    ModelSlot hero_puppet;
};

}  // namespace tarnhold
