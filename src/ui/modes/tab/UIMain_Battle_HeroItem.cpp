/*
 * Shows one hero of a list in one of three forms: an owned card, a bare hero row or the random
 * hero. The card and the random form go through makeSelectable, which sets the click and takes the
 * list's shared marker; the bare row takes neither. When the choice changes, UpdateCurrent lets
 * the item of the chosen hero draw the marker to its own node.
 */
#include "ui/modes/tab/UIMain_Battle_HeroItem.h"

#include "refdata/battle/RefActor.h"
#include "ui/collection/heroes/UISelectedHeroEffect.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/modes/ModeKit.h"
#include "ui/shop/packages/UISaleItem.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

void UIMain_Battle_HeroItem::Setup(const Shared<CardItem>& hero_card, Ref<UISelectedHeroEffect> effect,
                                   std::function<void()> click_handler) {
    card = hero_card;
    ref_id = card->ref_id;
    RefreshIcon();
    makeSelectable(effect, std::move(click_handler));
}

void UIMain_Battle_HeroItem::Setup(const Row<RefActor>& ref_actor) {
    card = nullptr;
    // Needed because card_id is 0 without a card, just as for the random hero. With a marker left,
    // this item would claim it whenever the random hero is chosen.
    current_effect = nullptr;
    ref_id = ref_actor->id;
    setSprite(icon, ref_actor->icon);
    setShown(sale_item, false);
}

void UIMain_Battle_HeroItem::SetupRandom(Ref<UISelectedHeroEffect> effect, std::function<void()> click_handler) {
    card = nullptr;
    // Differs from card_id, which gives 0 here and so matches the random choice in UpdateCurrent.
    ref_id = -1;
    setSprite(icon, "hero_icon_random");
    makeSelectable(effect, std::move(click_handler));
}

void UIMain_Battle_HeroItem::makeSelectable(Ref<UISelectedHeroEffect> effect, std::function<void()> click_handler) {
    SetIconGrayscale(false);
    // Replaces the former click, so an item that is set up again doesn't fire twice. Without a
    // handler the former click stays.
    if (const auto button = node()->get<Button>(); button && click_handler)
        setOnlyClick(button, std::move(click_handler));
    setShown(sale_item, false);
    // Comes after card is set by the callers, since it compares the card's hero with the chosen
    // one at once.
    SetupEffect(effect);
}

void UIMain_Battle_HeroItem::UpdateCurrent() {
    if (current_effect && card_id() == modes::currentHero()) current_effect->Setup(node());
}

void UIMain_Battle_HeroItem::SetupEffect(Ref<UISelectedHeroEffect> effect) {
    current_effect = effect;
    UpdateCurrent();
}

int UIMain_Battle_HeroItem::card_id() const {
    return card ? card->ref_id : 0;
}

void UIMain_Battle_HeroItem::RefreshIcon(bool original) {
    // Without a card the icon that Setup or SetupRandom has set stays.
    if (!card) return;
    if (original)
        card->GetIconSpriteOriginal(into(icon));
    else
        card->GetIconSprite(into(icon));
}

void UIMain_Battle_HeroItem::SetIconGrayscale(bool gray_scale) {
    setGrayEach({icon}, gray_scale);
}

void UIMain_Battle_HeroItem::ActiveBtn(bool active) {
    node()->get<Button>()->setEnabled(active);
    SetIconGrayscale(!active);
}

void UIMain_Battle_HeroItem::NotiActive(bool active, int clear_count) {
    // Switching on sets the count, switching off takes one away: from 3 it goes to 2 and the
    // notice stays, from 1 to 0 and it goes. It never falls below 0.
    story_noti_count = active ? clear_count : std::max(story_noti_count - 1, 0);
    setShown(tr_story_noti, story_noti_count > 0);
}

void UIMain_Battle_HeroItem::SetupSkinNoti() {
    const auto skins = SkinManager_Client::instance();
    float rate = 0;
    skins->CheckDiscountActorID(ref_id, rate);
    // The rate stays 0 unless the call fills it in. Without a discount the notice needs an owned
    // hero; with one, a rate of 0.3 is passed on as 30 and the notice isn't touched.
    if (rate <= 0)
        setShown(tr_story_noti, userData().FindCard(ref_id) && skins->CheckHeroNoti(ref_id));
    else if (sale_item)
        sale_item->SetupSpecialSaleCard(rate * 100);
}

}  // namespace tarnhold
