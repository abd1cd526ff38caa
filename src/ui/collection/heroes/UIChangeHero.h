/*
 * Declares the hero choice window and the item that stands for one hero in it. The window owns the
 * pooled items and the single selection; each item keeps its reference row and card, and reports
 * taps back to the window. The sets of lent and known heroes last from one InitUserData to the
 * next, while early_access_active is worked out anew on each Show.
 */
#pragma once

#include <set>

#include "engine/loop/Routine.h"
#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UISelectedHeroEffect;
struct CardItem;
struct RefActor;

// One hero in the list. It finds its window through UIChangeHero::instance(), so that must exist
// before Setup or a tap.
class UIChangeHero_Item : public Component {
public:
    Ref<Node> tr_new_noti;
    Ref<Image> icon_hero;
    Ref<Button> btn_this;
    Ref<UICardHeroEdge> hero_edge;
    Ref<PopupAnimation> popup_ani;

    // Set by Setup, which leaves the item untouched when given none. The window reads it without a
    // check, so an item in use must have been set up.
    Row<RefActor> ref_actor;
    Shared<CardItem> card_item;  // none unless the player owns it
    bool possesion = false;      // it can be chosen

    void Setup(const Row<RefActor>& actor);
    void refreshIcon();
    void OnBtnThis();
    void onEnabled() override;

    FIELDS(UIChangeHero_Item, tr_new_noti, icon_hero, btn_this, hero_edge, popup_ani)
    BUTTONS(UIChangeHero_Item, OnBtnThis)
};

// The player chooses among all heroes and those lent to them.
class UIChangeHero : public UIWindow<UIChangeHero> {
public:
    Ref<UIBlurredBackground> background;
    // tr_early_noti is a single badge that moves to a lent hero's item, while tr_early_desc
    // belongs to the description of the selected hero.
    Ref<Node> tr_hero_image, tr_new_hero, tr_early_noti, tr_early_desc, tr_new_noti;
    // The upper row, then the lower one.
    std::array<Ref<Node>, 2> tr_item_root;
    // img_hero_bg holds the portrait that fades out, img_hero_bg_front the one that fades in.
    Ref<Image> icon_skill, img_hero_bg, img_hero_bg_front, img_new_hero_effect, img_new_hero_effect_gray;
    Ref<Text> txt_win_count, txt_level, txt_hero_name, txt_skill, txt_new_hero;
    Ref<Node> ps_change_effect, new_hero_tooltip;
    Ref<UIChangeHero_Item> hero_item_source;
    Ref<UISelectedHeroEffect> select_effect;
    Ref<ShowAnimation> portrait_back_ani;
    Ref<Animator> ani_in_hero;
    Ref<HeroSkin_Pivot> hero_skin;
    // Both in seconds.
    float replace_fade_time = 0.4f, hero_button_start_delay = 0.4f;

    PooledRows<UIChangeHero_Item> list_hero_item;

    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void PushTurnOn() override;
    // Locked, the icons stand there at once when it comes back.
    void LockPopupAni(bool lock);
    void RefreshSkin();
    void RefreshSkinNoti();
    // True only if the player's best league reaches the configured minimum as well; being in the
    // lent set is not enough.
    bool CheckActiveEarlyaccess(int ref_id) const {
        return early_access_active && list_earlyaccess_hero.contains(ref_id);
    }

    void OnClickHeroItem(Ref<UIChangeHero_Item> item);
    void OnBtnConfirm();
    void OnBtnClose();
    void OnBtnDownSkillTooltip();
    void OnAnimationProcess(int index);
    void onLateFrame() override;
    void onDisabled() override;

    FIELDS(UIChangeHero, background, tr_hero_image, tr_new_hero, tr_early_noti, tr_early_desc, tr_new_noti,
           tr_item_root, icon_skill, img_hero_bg, img_hero_bg_front, img_new_hero_effect, img_new_hero_effect_gray,
           txt_win_count, txt_level, txt_hero_name, txt_skill, txt_new_hero, ps_change_effect, new_hero_tooltip,
           hero_item_source, select_effect, portrait_back_ani, ani_in_hero, hero_skin, replace_fade_time,
           hero_button_start_delay)
    BUTTONS(UIChangeHero, OnBtnConfirm, OnBtnClose, OnBtnDownSkillTooltip)
    CALLS(UIChangeHero, OnAnimationProcess)
    CUES("announce: 4")

private:
    // A strict order by rank, as the sort needs; heroes of equal rank compare false both ways.
    bool comesBefore(const RefActor& x, const RefActor& y) const;
    void layOutHeroes();
    // Changes list_prev_hero_list as it searches, so a second call does not find the same hero
    // again.
    Ref<UIChangeHero_Item> findNewHero();
    void RefreshPortrait();
    void RefreshInfo();
    void markLooksSeen();
    void playChangeEffect();
    void playVoice(int sound_id) const;
    Routine announce(Ref<UIChangeHero_Item> item);
    Ref<PopupAnimation> select_effect_ani() const;

    std::set<int> list_earlyaccess_hero;  // lent, and not owned
    std::set<int> list_prev_hero_list;    // no news to the player
    Rows<RefActor> list_hero_list;
    // last_new_hero is the item that the tooltip follows, and none once the player has tapped it.
    Ref<UIChangeHero_Item> current_select_hero, last_new_hero;
    bool early_access_active = false;
    // The announcement is still playing.
    bool product_new_hero = false;
};

}  // namespace tarnhold
