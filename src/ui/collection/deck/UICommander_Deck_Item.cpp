/*
 * Draws one tile of the collection from a card, either as a hero or as a crew card. Setup stores
 * the card and then refreshes its state, its gauge and the part that depends on its kind, and
 * starts the animations last because they depend on effects switched on by those steps. A tap
 * opens the card's details and reports back to the window, so that the new and upgrade badges
 * follow what the player has seen.
 */
#include "ui/collection/deck/UICommander_Deck_Item.h"

#include "refdata/lobby/RefHonor.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

using namespace collection;

void UICommander_Deck_Item::Setup(const Shared<CardItem>& shown) {
    // Without a card the tile keeps its old content and is not switched on.
    if (!shown) return;
    card = shown;
    setShown(img_favorite, card->book_mark());
    txt_name->text = StringManager::GetName(card->ref_id);
    Refresh_State();
    Refresh_Gauge();
    if (card->ref_data()->rarity == Rarity::hero)
        SetupHero();
    else
        SetupCrew();
    node()->setActive(true);
    // Both calls check whether an effect is visible, so they follow Refresh_Gauge and SetupCrew,
    // which decide that.
    OnLevelupAni();
    OnLegendAni();
}

void UICommander_Deck_Item::Refresh_State() {
    const bool gray = card->card_state == CardState::locked || card->card_state == CardState::coming_soon;
    setShown(tr_new, card->is_newalival());
    setGrayEach({img_base, img_favorite, img_type, img_name_ribbon, img_portrait, img_level_base, txt_level, txt_name,
                 txt_count},
                gray);
    setShown(tr_skin_name_base, !gray);
}

void UICommander_Deck_Item::Refresh_Gauge() {
    SetUpgradeState();
    setShown(exp_gauge, !isOwned(*card) || !card->is_hero());  // heroes grow with the keep, not by copies
    // Tiles are reused, so a card that is not owned must reset everything the last one left,
    // including the win count that the window adds up.
    if (!isOwned(*card)) {
        exp_gauge->set(0);
        txt_count->text = lockReason(*card);
        txt_level->text = "-";
        _hero_win_count = 0;
        return setText(txt_fame, "-");
    }
    SetupHeroWinCount(card->ref_id);
    txt_level->text = numberText(card->card_growth_level());
    // A card at its highest level has no next cost to measure against, so its gauge is simply
    // full.
    exp_gauge->set(card->is_max_level() ? 1 : shareOfCost(card->count, *card));
    txt_count->text = card->is_hero()        ? ""
                      : card->is_max_level() ? uiText("COMMON_MAX_LEVEL_TITLE")
                                             : copiesText(*card);
}

void UICommander_Deck_Item::SetUpgradeState() {
    // Ownership is tested first, so canUpgradeNow is asked only about owned cards.
    const bool upgradable = isOwned(*card) && canUpgradeNow(*card);
    Icons::GetCardLevelBoard(upgradable ? 1 : 0, into(img_level_base));
    Refresh_EffectState_LevelUp(upgradable);
}

void UICommander_Deck_Item::Refresh_EffectState_LevelUp(bool shown) {
    showAll(std::array{effect_levelup, effect_gauge}, shown);
}

void UICommander_Deck_Item::SetupHeroWinCount(int hero_id) {
    _hero_win_count = winsOf(hero_id);
    setText(txt_fame, grouped(_hero_win_count));
}

void UICommander_Deck_Item::SetupHero() {
    if (const auto frame = heroFrameOf(card->ref_id)) setSprite(img_frame_deco, frame->hero_card_frame());
    setShown(select_frame, card->ref_id == currentHero());
    setShown(img_type, true);
    const auto skin = wornSkin(card->ref_id);
    // Another skin than the basic one is shown by the card's icon; the basic skin, or none, uses
    // the card's full image.
    if (skin && skin->skin_id() != GameConst::Skin::BasicSkin::id)
        card->GetIconSprite(into(img_portrait));
    else
        card->GetImageSprite(into(img_portrait));
    // The skin name is an optional part of the tile, so it comes last and is left out where the
    // text is missing.
    if (!txt_skin_name) return;
    txt_skin_name->text = wornSkinName(card->ref_id);
    txt_skin_name->color = UIData::getSkinNameRarity(skin ? skin->ref_skin()->rarity : Rarity::normal);
}

void UICommander_Deck_Item::SetupCrew() {
    const Row<RefActor> actor = card->ref_data();
    const bool legend = actor->rarity == Rarity::legend;
    Icons::GetUnitType(actor, shownIfFound(img_type));
    Icons::GetCardInfoNameBoard(isHero(*actor) ? 4 : actor->rarity - 1, into(img_name_ribbon));
    Icons::GetCardFrame(actor->rarity - 1, into(img_base));
    card->GetIconSprite(into(img_portrait));
    // At most one of the two legend effects is on, depending on ownership; below legend rarity
    // both are off.
    setShown(effect_legend_portrait, legend && isOwned(*card));
    setShown(effect_legend_disabled, legend && !isOwned(*card));
}

void UICommander_Deck_Item::Refresh_Skin() {
    const auto skin = wornSkin(card->ref_id);
    skin_pivot->Setup(card->ref_id, skin ? skin->skin_id() : 0, Const::RenderTexture_Hero_UI_ChangeHero);
}

void UICommander_Deck_Item::RemoveSkin() {
    if (skin_pivot) skin_pivot->RemoveSkinItem();
}

void UICommander_Deck_Item::OnLevelupAni() {
    if (isShown(effect_gauge)) fire(animator, "levelup");
}

void UICommander_Deck_Item::OnLegendAni() {
    if (isShown(effect_legend_portrait)) fire(animator, "legend");
}

void UICommander_Deck_Item::OnBtnCardInfo() {
    const auto deck = UICommander_Deck::instance();
    UICardInfo::instance()->Show(card);
    UICardInfo::instance()->OuterDeckItem = this;
    // Done before the early return below, since a card can have an upgrade to mark without being
    // new.
    deck->checkNAddUpgradeNotiCard(card->ref_data());
    if (!isShown(tr_new)) return;
    // The state changes before the redraw, because Refresh_State reads it to decide whether the
    // new mark stays.
    if (card->is_newalival()) setCardState(*card, CardState::normal);
    Refresh_State();
    deck->refreshAllNoti();
}

}  // namespace tarnhold
