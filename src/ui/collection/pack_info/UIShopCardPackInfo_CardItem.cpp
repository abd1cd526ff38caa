/*
 * Fills the lines that list what a chest is sure to hold, and words its range of gold.
 * showSureCards hides all lines first and then turns on one for each rarity that has both a count
 * and a line.
 */
#include "ui/collection/pack_info/UIShopCardPackInfo_CardItem.h"

#include "core/base/OrderedMap.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

// Rarities count from 1 and the icons from 0, for cards and runes alike.
void UIShopCardPackInfo_CardItem::setup(FixedType fixedType, int rarity, int count) {
    const bool card = fixedType == FixedType::Card;
    (card ? Icons::GetCardIconRarity : Icons::GetRuneIconRarity)(rarity - 1, into(img_card));
    txt_card_name->text = card ? StringManager::GetGachaRarityCard(rarity) : StringManager::GetGachaRarityRune(rarity);
    txt_card_name->color = UIData::getCardRarity(rarity, true);
    txt_card_count->text = times(count);
    node()->setActive(true);
}

int UIShopCardPackInfo_CardItem::showSureCards(const std::vector<Ref<UIShopCardPackInfo_CardItem>>& lines,
                                               const RefCardPackResult& result) {
    showAll(lines, false);
    OrderedMap<int, int> counts;
    result.getFixedCardCount(counts);
    int total = 0;
    for (const auto& [rarity, count] : counts) {
        // The total also takes in rarities without a line: 10 common and 3 rare cards give 13,
        // though only the first line appears, with 3.
        total += count;
        const int line = rarity - Rarity::rare;
        if (line >= 0 && line < std::ssize(lines) && lines[line]) lines[line]->setup(FixedType::Card, rarity, count);
    }
    return total;
}

std::string UIShopCardPackInfo_CardItem::goldText(const RefCardPackResult& result) {
    return formatText("{0:N0} ~ {1:N0}", result.gold_min, result.gold_max);
}

}  // namespace tarnhold
