/*
 * Fills small card views, each showing its actor's icon or an empty frame, and spreads a deck over
 * a hero image and a row of such views.
 */
#include "ui/league/season/UISeasonEnd_CardItem.h"

#include "ui/league/LeagueKit.h"

namespace tarnhold {

void UISeasonEnd_CardItem::Setup(const Row<RefActor>& actor) {
    if (!actor) return SetupDefault();
    setShown(obj_legend_effect, actor->rarity == GameConst::RefActor::Rarity::legend);
    setSprite(img_icon, actor->icon);
    setShown(img_icon, true);
    setShown(root_back_frame, false);
}

void UISeasonEnd_CardItem::SetupDefault() {
    setShown(img_icon, false);
    setShown(root_back_frame, true);
}

// All places are emptied first, so a short deck leaves no older cards. The hero may stand at any
// index; other cards go one slot lower, so index 3 fills slots[2], and one at index 0 is dropped.
void UISeasonEnd_CardItem::showDeck(std::span<const int> deck, Ref<Image> hero,
                                    std::span<const Ref<UISeasonEnd_CardItem>> slots) {
    setShown(hero, false);
    for (const auto& slot : slots) slot->SetupDefault();
    for (std::size_t at = 0; at < deck.size(); ++at) {
        const auto actor = league::row<RefActor>(deck[at]);
        if (actor && league::isHero(*actor)) {
            setShown(hero, true);
            setSprite(hero, actor->icon);
        } else if (at > 0 && at <= slots.size()) {
            slots[at - 1]->Setup(actor);
        }
    }
}

}  // namespace tarnhold
