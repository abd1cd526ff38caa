/*
 * Fills the entry of one castle level with the cards that come with it. Setup() leaves out heroes,
 * sorts the rest and spreads them over three rows, with the player's own card where there is one
 * and a display card otherwise. The refresh methods update the cards already there without
 * building them again.
 */
#include "ui/collection/castle/UICastleBuffInfo_Item.h"

#include "core/base/StableSort.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICard.h"

namespace tarnhold {

using namespace collection;

void UICastleBuffInfo_Item::Setup(const RefCastleLevel& refCastleLv, const Rows<RefActor>& leveledActors) {
    castleLevel = refCastleLv.level;
    txt_levelTitle->text = uiText("CARD_INFO_NOT_LOCK_TITLE", castleLevel);
    // True for a level with none below it. Other levels leave these texts as they are.
    if (!RefDataManager::ContainsRefData<RefCastleLevel>(castleLevel - 1))
        for (const Ref<Text>& value : txt_buffVal) value->text = " ";
    Setup(leveledActors);
}

void UICastleBuffInfo_Item::Setup(const Rows<RefActor>& leveledActors) {
    constexpr int per_row = 6;
    Rows<RefActor> actors = leveledActors;
    std::erase_if(actors, [](const auto& actor) { return isHero(*actor); });
    stableSort(actors, [](const auto& x, const auto& y) {
        const int by_tier = isRandom(*x) || isRandom(*y) ? 0 : 1;
        // Rarity has x and y swapped, so the highest comes first, while the other keys ascend.
        return std::tuple(y->rarity, x->tier * by_tier, x->type, x->id) <
               std::tuple(x->rarity, y->tier * by_tier, y->type, y->id);
    });

    items.clear();
    showAll(card_layer, false);
    setShown(root_cardUnlockInfo, !actors.empty());
    for (const auto& actor : actors) {
        // The size before adding is the new card's index: 0 to 5 go to the first row, 6 to 11 to
        // the second. Index 19 would give row 3 and is held at 2.
        const Ref<Node> row = card_layer[std::min(items.size() / per_row, 2)];
        const auto owned = userData().FindCard(actor->id);
        setShown(row, true);
        items.add(source_card, row)->Setup(owned ? owned : displayCard(actor, 0), true);
    }
}

void UICastleBuffInfo_Item::RefreshActiveState() {
    for (const auto& card : items) card->UpdateState();
}

void UICastleBuffInfo_Item::RefreshLeagueUnlockState() {
    for (const auto& card : items) card->RefreshLeagueState(true);
}

}  // namespace tarnhold
