/*
 * Runs the hero choice with a scrolling double row of icons and a model of the selected hero. Show
 * builds the items, selects the current hero and then lets the icons drop in; a tap goes through
 * ChangeCurrentSelectedHero, which updates the highlight, model, texts and rune preview together.
 * Models arrive late, so each is checked against the selection before it is kept. The choice
 * reaches the user data only on confirmation.
 */
#include "ui/collection/heroes/UISelectHero_Pve.h"

#include "core/math/Random.h"
#include "engine/picture/Canvas.h"
#include "refdata/lobby/RefHonor.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/runes/UIRunePreview.h"
#include "ui/collection/runes/UISelectHeroRune.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

using namespace collection;

void UISelectHero_Pve_item::SetupItem(const Shared<CardItem>& hero, bool owned) {
    card = hero;
    is_have = owned;
    hero->GetIconSprite(into(img_icon));
    setGrayEach({img_icon}, !owned);
    setShown(tr_Effect, false);
    // Only owned heroes have a frame; for the others the empty name hides the edge.
    const auto frame = owned ? heroFrameOf(hero->ref_id) : nullptr;
    IconData::GetSprite(frame ? frame->hero_icon_frame() : "", shownIfFound(img_edge));
}

void UISelectHero_Pve_item::ShowItemRandomTime() {
    img_icon->node()->setPosition({0, 50, 0});
    node()->setActive(true);
    start(this, fadeIn(Random::Range(0.1f, 0.5f)));
    start(this, drop());
}

Routine UISelectHero_Pve_item::fadeIn(float randomTurnOntime) {
    co_await Seconds{randomTurnOntime};
    fire(animator, card ? "IN" : "Empty_icon_In");
}

// Falls 4 units per frame, whatever the frame rate: from 50 it takes 13 frames, the last one cut
// short at 0. The highlight waits for the landing, and the selection is asked only then because it
// may have changed during the fall.
Routine UISelectHero_Pve_item::drop() {
    const Ref<Node> icon = img_icon->node();
    while (icon->position().y > 0) {
        co_await NextFrame{};
        icon->setPosition({0, std::max(0.0f, icon->position().y - 4), 0});
    }
    is_movedowncomplete = true;
    setShown(tr_Effect, ref_id() == UISelectHero_Pve::instance()->curSelected_heroid());
}

int UISelectHero_Pve_item::ref_id() const {
    return card->ref_id;
}

void UISelectHero_Pve_item::OnBtnClickItem() {
    const auto screen = UISelectHero_Pve::instance();
    // Heroes not owned and the one already selected do not react.
    if (!card || !is_have || ref_id() == screen->curSelected_heroid()) return;
    playOutgame("button_hero", node());
    screen->ChangeCurrentSelectedHero(ref_id());
}

void UISelectHero_Pve::InitUserData() {
    btn_rune.setEnabled(false);
    btn_skin.setEnabled(false);
    ui_rune_preview->Clear();
}

void UISelectHero_Pve::Show() {
    // Must come before ChangeCurrentSelectedHero, whose rune preview depends on content_enabled.
    btn_rune.setEnabled(!HeroRuneSystem::IsContentLock());
    selected_hero_item = nullptr;
    MakeItems();
    for (const Ref<Canvas>& canvas : {canvas_Bottom_pannel, canvas_ItemScroll_View}) {
        canvas->overrideSorting = true;
        canvas->layer = engine::Layer::PuppetOverlay;
    }
    UIWindow::Show();
    ChangeCurrentSelectedHero(user_registed_hero());
    for (const auto& item : hero_Items) item->ShowItemRandomTime();
}

void UISelectHero_Pve::Hide() {
    showAll(hero_Items, false);
    current_hero_skin = nullptr;
    // Removes every model under the pivot, including those still fading out that current_hero_skin
    // no longer points to.
    SceneObjectCache::DeleteChildren<Item_Skin>(Hero_Puppet_Pivot);
    UIWindow::Hide();
}

void UISelectHero_Pve::MakeItems() {
    Rows<RefActor> heroes = RefActor::GetHeroList(false, true, RefActor::unreleased_league);
    // Owned heroes move to the front, and both groups keep their order.
    std::ranges::stable_partition(heroes, [](const auto& hero) { return userData().FindCard(hero->id) != nullptr; });
    hero_Items.clear();
    for (const auto& hero : heroes) {
        const auto owned = userData().FindCard(hero->id);
        const auto item = hero_Items.add(item_source, scroll_hero->content);
        // A hero not owned gets a display card, so that ref_id() has a card to read on each item.
        item->SetupItem(owned ? owned : displayCard(hero, 1), owned != nullptr);
        setShown(item, false);
    }
    SortingItems();
}

// Two rows, the lower one shifted by half an item.
void UISelectHero_Pve::SortingItems() {
    const auto [width, height] = item_source->node()->size() + hero_item_spacing;
    const int count = hero_Items.size();
    // Even items go above and odd ones below, each half a width further on. With a width and
    // height of 100, the first three stand at (50, -50), (100, -125) and (150, -50).
    for (int i = 0; i < count; ++i)
        hero_Items.at(i)->node()->setAnchoredPosition({width * (i + 1) / 2, -height * (i % 2 == 0 ? 0.5f : 1.25f)});

    // Five items of width 100 need 100 * 6 / 2 = 300, which is the last position, 250, plus half
    // an item.
    const Float2 size = count < 2 ? Float2{width, height} : Float2{width * (count + 1) / 2, 1.75f * height};
    const Float2 spare = scroll_hero->viewport->size() - size;
    scroll_hero->content->setSize(size);
    // Scrolling is on only if the content is wider than the view; otherwise it is centred, so 200
    // to spare puts it at 100.
    scroll_hero->setEnabled(spare.x < 0);
    scroll_hero->content->setAnchoredPosition({std::max(0.0f, spare.x / 2), -spare.y / 2});
}

// An id that no item has, such as 0 for the random hero, leaves nothing selected. Items still
// falling get no highlight here; drop() adds it when they land.
void UISelectHero_Pve::ChangeCurrentSelectedHero(int hero_id) {
    selected_hero_item = nullptr;
    for (const auto& item : hero_Items) {
        if (item->ref_id() == hero_id) selected_hero_item = item;
        setShown(item->tr_Effect, item->ref_id() == hero_id && item->is_movedowncomplete);
    }
    // Cleared at once, since showModel keeps a new model only while there is none. The leaving one
    // is deleted by its fadeout_callback.
    if (const Ref<Item_Skin> leaving = std::exchange(current_hero_skin, nullptr)) leaving->setAniStateFadeOut(2);
    if (selected_hero_item) start(UIMain::instance(), showModel(cardItem()->ref_data()));
    showDescription();
    RefreshRunePreview();
}

// Runs on UIMain, so it checks for itself that the window is still open. The wait lets quick taps
// pass: when B is tapped right after A, the routine for A finds another selection and loads
// nothing.
Routine UISelectHero_Pve::showModel(Row<RefActor> hero) {
    co_await Seconds{0.1f};
    const auto isWanted = [this, hero] {
        return isOpen() && !isClosing() && curSelected_heroid() == hero->id && !current_hero_skin;
    };
    if (!isWanted()) co_return;
    ItemSkinManager::getSkin(wornPortrait(*hero), Hero_Puppet_Pivot, [this, isWanted](Ref<Item_Skin> model) {
        if (!model) return;
        // Asked again because the selection may change during loading. After taps on A, B and A,
        // two routines may load A; the second model to arrive finds one in place and is deleted.
        if (!isWanted()) return SceneObjectCache::Delete(model->node());
        current_hero_skin = model;
        model->fadeout_callback = [](Ref<Item_Skin> faded) { SceneObjectCache::Delete(faded->node()); };
    });
    SoundControl::PlayUnitVoice(*hero, "v_select", node());
}

void UISelectHero_Pve::showDescription() {
    const Shared<CardItem> card = cardItem();
    // Without a selected item, the random hero is shown only if the current hero is 0; otherwise
    // the name stays empty.
    const bool any_hero = !card && currentHero() == 0;
    setShown(tr_facts, card != nullptr);
    setShown(tr_random_image, any_hero);
    txt_skin_name->text = card ? wornSkinName(card->ref_id) : "";
    txt_hero_name->text = card ? card->name() : any_hero ? uiText("BATTLE_HERONAME_RANDOM") : "";
    IconData::GetSprite(card ? card->ref_data()->skill_icon : "", shownIfFound(img_hero_skill));
    if (!card) return;
    txt_desc->text = heroSkillText(card->ref_id);
    txt_wincount->text = numberText(winsOf(card->ref_id));
    txt_level->text = numberText(card->card_growth_level());
}

void UISelectHero_Pve::RefreshRunePreview() {
    ui_rune_preview->Setup(
        selected_hero_item && btn_rune.content_enabled ? HeroRuneSystem::FindRuneState(curSelected_heroid()) : nullptr);
    btn_rune.notice()->RefreshCommon();
}

int UISelectHero_Pve::curSelected_heroid() const {
    return selected_hero_item ? selected_hero_item->ref_id() : 0;
}

Shared<CardItem> UISelectHero_Pve::cardItem() const {
    return selected_hero_item ? selected_hero_item->card : nullptr;
}

int UISelectHero_Pve::user_registed_hero() {
    return currentHero();
}

void UISelectHero_Pve::OnBtnConfirmChangeHero() {
    // With nothing selected the current hero stays as it is, so a random choice survives
    // confirmation.
    if (selected_hero_item) userData().ChangeHero(curSelected_heroid());
    OnBtnClose();
}

void UISelectHero_Pve::OnBtnClose() {
    Hide();
    TurnOnManager::Show_UI();
}

// Once runes are open, a tap with no hero selected does nothing.
void UISelectHero_Pve::OnBtnRune() {
    if (!btn_rune.content_enabled)
        tellRunesAreLocked();
    else if (selected_hero_item)
        UISelectHeroRune::instance()->Show(cardItem(), 0);
}

void UISelectHero_Pve::OnBtnSkin() {
    tellNotOpenYet();
}

}  // namespace tarnhold
