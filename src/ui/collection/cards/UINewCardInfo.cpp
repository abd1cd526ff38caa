/*
 * Fills the window for a new card, silences the music and plays a fanfare and a timeline that suit
 * the rarity. The timeline's cues come back as OnAnimEvent calls, which adjust the hero's puppet
 * and show the screen button. Until that button is shown the back key has no effect. Closing hides
 * the window, restores the music and then tells the callback whether the player asked to skip.
 */
#include "ui/collection/cards/UINewCardInfo.h"

#include "engine/animation/Timeline.h"
#include "engine/picture/Canvas.h"
#include "match/visuals/VisualTools.h"
#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/Item_Skin.h"

namespace tarnhold {

using namespace collection;

namespace {

Shared<engine::Material> outlinedInLight() {
    const auto material = makeShared<engine::Material>();
    material->keywords.insert(keyword_rim_light);
    return material;
}

}  // namespace

void UINewCardInfo::Show(const Shared<CardItem>& card, Closed hide_callback) {
    Show();
    _callback = std::move(hide_callback);
    _card_item = card;
    _skip = false;
    // The timeline's cue shows it again; until then OnBtnBack won't close the window.
    setShown(btn_screen, false);

    const Row<RefActor> actor = card->ref_data();
    showPortrait(*actor);
    showWords(*actor);
    reveal(*actor);
    if (const auto owned = userData().FindCard(card->ref_id)) setCardState(*owned, CardState::normal);
}

void UINewCardInfo::showPortrait(const RefActor& actor) {
    constexpr int hero_preset = 253, emblem_preset = 254, figure_preset = 255;
    const bool hero = isHero(actor), emblem = hasEmblem(actor) || isRandom(actor);
    _current_hero.clear();
    setShown(pivot_hero_puppet, hero);
    setShown(img_card, emblem);
    setShown(img_portrait, !hero && !emblem);
    if (hero) {
        // Layer and bones belong to the loaded model, so they are set in the callback and not
        // right after the request.
        _current_hero.load(actor.portrait_battle, pivot_hero_puppet, [this](Item_Skin&) {
            OnAnimEventRefreshPuppetLayer();
            OnAnimEventEnableHeroPortrait(false);
        });
    } else {
        setSprite(emblem ? img_card : img_portrait, actor.image);
    }
    setShown(ballon_root, false);
    transform_info->refreshTarget(actor.id, hero ? hero_preset : emblem ? emblem_preset : figure_preset);
}

void UINewCardInfo::showWords(const RefActor& actor) {
    constexpr int flavour_strings = 500;
    const bool hero = isHero(actor);
    const int count = _card_item->count, cost = _card_item->upgrade_card_cost();
    setSprite(img_card_icon, actor.icon);
    txt_item_name->text = txt_card_name->text = actor.GetName();
    setShown(txt_item_count->node()->parent(), !hero);
    // With 12 cards and a cost of 10 this reads "12/10" and the level-up hint appears; for a hero
    // both are hidden.
    txt_item_count->text = grouped(count) + "/" + grouped(cost);
    setShown(txt_can_levelUp, !hero && count >= cost);
    txt_playber_text->text = StringManager::FindString(flavour_strings, actor.id);
    txt_tier->text = hero ? rarityText(actor.rarity) : tierText(actor.tier);
}

void UINewCardInfo::reveal(const RefActor& actor) {
    playFanfare(actor.rarity);
    const bool emblem = hasEmblem(actor) || isRandom(actor);
    // An actor without an emblem passes -1, which is no effect's index; an emblem of rarity 3
    // passes 2.
    showOnly(eff_icon, emblem ? actor.rarity - 1 : -1);
    showOnly(eff_front, actor.rarity - 1);
    showOnly(eff_back, actor.rarity - 1);
    // Null takes off the material that an earlier legend may have left on the image.
    img_portrait->material = actor.rarity == Rarity::legend ? outlinedInLight() : nullptr;

    animator->rebind();
    showAll(timelines, false);
    const Ref<Timeline> timeline = timelines[actor.rarity < Rarity::legend ? 0 : 1];
    setShown(timeline, true);
    timeline->setTime(0);
    timeline->play();
}

void UINewCardInfo::playFanfare(int rarity) {
    // Noted only once: if a second card is shown before the first is closed, the volume is already
    // 0, and noting that would lose the real one.
    if (!_prev_bgm_value) _prev_bgm_value = SoundControl::bgm_volume();
    SoundControl::SetMaxBGMVolume(0);
    const std::string group = rarity == Rarity::normal || rarity == Rarity::rare ? "new_card_common"
                              : rarity >= Rarity::legend                         ? "new_card_legend"
                                                                                 : "new_card_unique";
    playOutgame(group, node());
    playOutgame(group + "_bg", node());
}

void UINewCardInfo::restoreMusic() {
    // The exchange empties the note, so a second call, as from onDisabled after OnBtnClose, leaves
    // the volume alone.
    if (const auto volume = std::exchange(_prev_bgm_value, {})) SoundControl::SetMaxBGMVolume(*volume);
}

void UINewCardInfo::OnBtnSkip() {
    // Only sets the flag; the window stays open, and the callback hears of it at closing.
    if (_card_item->ref_data()->rarity != Rarity::legend) _skip = true;
}

void UINewCardInfo::OnBtnClose() {
    _current_hero.clear();
    Hide();
    restoreMusic();
    // The callback is taken out before it is called, so it can show the next card with a new
    // callback that isn't wiped afterwards.
    if (const Closed closed = std::exchange(_callback, {})) closed(_skip);
}

void UINewCardInfo::OnBtnBack() {
    if (collection::isShown(btn_screen)) OnBtnClose();
}

void UINewCardInfo::OnPlayVoice() {
    SoundControl::PlayUnitVoice(*_card_item->ref_data(), "v_gain", node());
}

void UINewCardInfo::OnAnimEventEnableBtnScreen() {
    setShown(btn_screen, true);
}

void UINewCardInfo::OnAnimEventEnableHeroPortrait(bool enabled) {
    if (const Ref<Item_Skin> model = _current_hero.get()) model->boingBones->setEnabled(enabled);
}

void UINewCardInfo::OnAnimEventRefreshPuppetLayer() {
    const Ref<Item_Skin> model = _current_hero.get();
    if (!model) return;
    // Sorted relative to this window's canvas: at order 100 the puppet gets 115.
    model->refreshMaskState(false, Const::SortingLayer_Puppet_Overlay, node()->get<Canvas>()->order + 15);
    pivot_hero_puppet->setPosition({});
}

}  // namespace tarnhold
