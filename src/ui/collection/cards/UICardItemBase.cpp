/*
 * Draws a card's small tile: icon, level, cost and tier. It can be filled from an owned card, from
 * a bare actor row with or without a count, or as an empty slot. A tile with a card compares
 * revisions each frame and rewrites its level when the card has changed.
 */
#include "ui/collection/cards/UICardItemBase.h"

#include "ui/collection/CollectionKit.h"
#include "ui/lobby/main/UIMain.h"

namespace tarnhold {

using namespace collection;

void UICardItemBase::Setup(const Shared<CardItem>& card) {
    _card_item = card;
    const Row<RefActor> actor = card ? card->ref_data() : nullptr;
    // No card, or a card without its row, shows the unknown icon and blank texts.
    if (!actor) {
        setSprite(icon, "icon_card_unknown");
        setText(level, "");
        setText(cost, "");
        return;
    }
    showText(cost, numberText(actor->training_cost));
    showText(level, numberText(card->card_growth_level()));
    // Back to full opacity, as an empty slot leaves the icon at 0.2.
    showIcon(1);
    card->GetIconSprite(into(icon));
    setShown(image_tier, actor->tier != 0);
    if (image_tier && actor->tier != 0) image_tier->sprite = UIMain::instance()->tier_images.at(actor->tier);
    revision = card->revision;
}

void UICardItemBase::Setup(const Row<RefActor>& actor) {
    showIcon(1);
    setSprite(icon, actor->image);
    // The main portrait steps in where the image gave no sprite.
    if (icon && !icon->sprite) setSprite(icon, actor->portrait_main);
}

void UICardItemBase::Setup(const Row<RefActor>& actor, int count) {
    setSprite(icon, actor->icon);
    setText(cost, times(count));
}

void UICardItemBase::SetupEmpty(Shared<Sprite> sprite) {
    setShown(cost, false);
    setShown(level, false);
    setShown(image_tier, false);
    showIcon(0.2f);
    into(icon)(std::move(sprite));
    // Without a card, onFrame leaves the empty slot alone.
    _card_item = nullptr;
}

void UICardItemBase::showIcon(float alpha) {
    setShown(icon, true);
    if (icon) icon->color = {1, 1, 1, alpha};
}

void UICardItemBase::onFrame() {
    // Equal revisions mean nothing to redraw; _lock_update holds the shown level back until it is
    // released.
    if (_lock_update || !_card_item || _card_item->revision == revision) return;
    revision = _card_item->revision;
    if (_card_item->ref_data()) setText(level, numberText(_card_item->card_growth_level()));
}

}  // namespace tarnhold
