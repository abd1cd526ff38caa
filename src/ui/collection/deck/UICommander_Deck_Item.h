/*
 * Declares the tile that shows one hero or card in the collection. Setup binds it to a card and
 * can be called again with another, which is how the window reuses its tiles.
 */
#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;

// A card or a hero of the collection.
class UICommander_Deck_Item : public Component {
public:
    Ref<Image> img_base, img_name_ribbon, img_portrait, img_favorite, img_type, img_level_base, img_frame_deco;
    Ref<Node> tr_new, select_frame, tr_skin_name_base;
    Ref<Node> effect_levelup, effect_gauge, effect_legend_portrait, effect_legend_disabled;
    Ref<Slider> exp_gauge;
    // txt_skin_name may be unset, and then no skin name is drawn.
    Ref<Text> txt_level, txt_name, txt_count, txt_fame, txt_skin_name;
    Ref<Animator> animator;
    Ref<HeroSkin_Pivot> skin_pivot;

    void Setup(const Shared<CardItem>& shown);
    const Shared<CardItem>& GetCardItem() const { return card; }
    // Valid after Setup, which the window relies on when it adds up the fame score; 0 for a hero
    // that is not owned.
    int hero_win_count() const { return _hero_win_count; }

    void Refresh_State();
    void Refresh_Gauge();
    void Refresh_Skin();
    void RemoveSkin();
    void OnLevelupAni();
    void OnLegendAni();

    void OnBtnCardInfo();

    FIELDS(UICommander_Deck_Item, img_base, img_name_ribbon, img_portrait, img_favorite, img_type, img_level_base,
           img_frame_deco, tr_new, select_frame, tr_skin_name_base, effect_levelup, effect_gauge,
           effect_legend_portrait, effect_legend_disabled, exp_gauge, txt_level, txt_name, txt_count, txt_fame,
           txt_skin_name, animator, skin_pivot)
    BUTTONS(UICommander_Deck_Item, OnBtnCardInfo)

private:
    void SetupHero();
    void SetupCrew();
    void SetupHeroWinCount(int hero_id);
    void SetUpgradeState();
    void Refresh_EffectState_LevelUp(bool shown);

    // Empty until the first Setup, and the refresh methods read it without a check, so Setup has
    // to come first.
    Shared<CardItem> card;
    int _hero_win_count = -1;
};

}  // namespace tarnhold
