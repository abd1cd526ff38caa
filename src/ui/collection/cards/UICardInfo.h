#pragma once

#include <optional>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICardInfo_Atts;
class UICardInfo_PortraitView;
class UICardInfo_TopHero;
class UICardInfo_TopUnit;
class UICommander_Deck_Item;
class SkinInfo;
struct CardItem;
struct RefActor;

// All about one card. Here the player upgrades a card, and hires, chooses or tries a hero.
class UICardInfo : public UIWindow<UICardInfo> {
public:
    static constexpr int ui_index_unit = 0, ui_index_hero = 1;

    Ref<UIBlurredBackground> background;
    Ref<UICardInfo_TopHero> hero_top;
    Ref<UICardInfo_TopUnit> unit_top;
    Ref<UICardInfo_Atts> unit_atts;
    Ref<UICardInfo_PortraitView> portrait_view;
    Ref<ItemTransformInfo> transform_info;

    Shared<CardItem> curCardItem;
    Ref<UICommander_Deck_Item> OuterDeckItem;

    void InitSingleton() override;
    void InitUserData() override;
    using UIWindow::Show;
    void Show(const Shared<CardItem>& card);
    // Under the finger that has tapped the celebration away: only a tap after a pause upgrades it once more.
    void showAgain(const Shared<CardItem>& card);
    // As another player has it, and a hero in the skin that it wears there: there is only something to see.
    void ShowOfAnother(const Shared<CardItem>& card, int skin_id = 0);
    Shared<SkinInfo> shownSkin() const;
    // Refused: it closes by HideStart.
    void Hide() override;
    void HideStart();
    void OnHideComplete();
    void onEnabled() override;
    void onRefDataReloaded() override;  // with other prices

    Ref<Button> btn_upgrade() const;
    void RefreshRunePreview();
    void RefreshTargetSpriteSize(int actor_id, int default_id);
    void RefreshPuppetState(Item_Skin& puppet) const;
    // The callback gets the badge of a card that is among the five most played of its tier, else none.
    static void SetupPickRank(const RefActor& actor, std::function<void(int ref_id, Shared<Sprite>)> callback);

    void OnBtnUpgrade();
    void StartUpgrade();
    void OnBtnRune();
    void OnBtnSkin();
    void OnBtnExperiance();
    void OnBtnSelectHero();
    void OnBtnBuyHero();
    void SendBuyHeroData();
    void OnBtnOpenPortrait();
    void OnClose();

    FIELDS(UICardInfo, background, hero_top, unit_top, unit_atts, portrait_view, transform_info)
    BUTTONS(UICardInfo, OnBtnUpgrade, OnBtnRune, OnBtnSkin, OnBtnExperiance, OnBtnSelectHero, OnBtnBuyHero,
            OnBtnOpenPortrait, OnClose)
    CALLS(UICardInfo, OnHideComplete)

private:
    void open(const Shared<CardItem>& card, std::optional<int> skin_of_another);
    bool isTappedOnAndOn();
    void showCard(const Shared<CardItem>& card, std::optional<int> skin_of_another);
    void showUpgrade();
    void onHeroPresented();

    // Where the celebration was tapped away, and until when taps there aren't for the card yet.
    struct Tapping {
        Float2 position;
        double end = 0;
    } _tapping;
    std::optional<int> _skin_of_another;
    std::function<void()> on_hide_complete_call;
};

}  // namespace tarnhold
