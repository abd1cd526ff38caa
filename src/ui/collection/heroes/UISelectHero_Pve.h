/*
 * Lays out a window for choosing a hero and the component for one entry of its scrolling list.
 * SetupItem hands an entry its card and whether the hero is owned, while the window keeps its
 * entries in a pool and holds a reference to the selected one. Changing the selection and
 * confirming it are separate calls, as is refreshing the rune preview. The entrance of an entry
 * and the display of a model are routines, so they can run on after the call that starts them.
 */
#pragma once

#include "engine/loop/Routine.h"
#include "refdata/store/RefDataItem.h"
#include "ui/collection/heroes/ContentButton.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Forward declarations are enough here because the header names these types only inside handles.
// Code that reads their members needs the full definitions.
class UIRunePreview;
struct CardItem;
struct RefActor;

class UISelectHero_Pve_item : public Component {
public:
    Ref<Image> img_icon, img_edge;
    Ref<Node> tr_Effect;
    Ref<Animator> animator;

    Shared<CardItem> card;
    bool is_have = false;
    bool is_movedowncomplete = false;

    void SetupItem(const Shared<CardItem>& hero, bool owned);
    // It drops into its place, each at a moment of its own.
    void ShowItemRandomTime();
    int ref_id() const;
    void OnBtnClickItem();

    FIELDS(UISelectHero_Pve_item, img_icon, img_edge, tr_Effect, animator)
    BUTTONS(UISelectHero_Pve_item, OnBtnClickItem)

private:
    // The delay is passed by value, so the routine keeps its own copy across suspensions.
    Routine fadeIn(float randomTurnOntime);
    Routine drop();
};

// The player chooses one of their heroes for the next match, and equips it with runes.
class UISelectHero_Pve : public UIWindow<UISelectHero_Pve> {
public:
    using ContentButton = tarnhold::ContentButton;

    Ref<ScrollView> scroll_hero;
    Ref<UISelectHero_Pve_item> item_source;
    Float2 hero_item_spacing;
    Ref<Image> img_hero_skill;
    Ref<Text> txt_skin_name, txt_hero_name, txt_desc, txt_wincount, txt_level;
    Ref<Node> tr_facts, tr_random_image;
    Ref<Canvas> canvas_Bottom_pannel, canvas_ItemScroll_View;
    Ref<Node> Hero_Puppet_Pivot;
    ContentButton btn_select, btn_rune, btn_skin;
    Ref<UIRunePreview> ui_rune_preview;

    PooledRows<UISelectHero_Pve_item> hero_Items;

    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void ChangeCurrentSelectedHero(int hero_id);
    void RefreshRunePreview();

    // 0 and none while the player's hero isn't among those shown.
    int curSelected_heroid() const;
    Shared<CardItem> cardItem() const;
    static int user_registed_hero();
    static bool has_changable_skin() { return false; }

    void OnBtnConfirmChangeHero();
    void OnBtnClose();
    void OnBtnRune();
    void OnBtnSkin();
    void OnBtnChangeSkin() {}

    FIELDS(UISelectHero_Pve, scroll_hero, item_source, hero_item_spacing, img_hero_skill, txt_skin_name, txt_hero_name,
           txt_desc, txt_wincount, txt_level, tr_facts, tr_random_image, canvas_Bottom_pannel, canvas_ItemScroll_View,
           Hero_Puppet_Pivot, btn_select, btn_rune, btn_skin, ui_rune_preview)
    BUTTONS(UISelectHero_Pve, OnBtnConfirmChangeHero, OnBtnClose, OnBtnRune, OnBtnSkin)

private:
    void MakeItems();
    void SortingItems();
    void showDescription();
    // Taking the row by value lets the routine hold its own handle while suspended; a reference
    // could dangle once the caller returns.
    Routine showModel(Row<RefActor> hero);

    Ref<UISelectHero_Pve_item> selected_hero_item;
    Ref<Item_Skin> current_hero_skin;
};

}  // namespace tarnhold
