/*
 * Fills one line of a pack's contents with the rarity's card icon and name and either a card count
 * or a chance.
 */
#include "ui/collection/packs/UICardpackResult_Item.h"

#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

void UICardpackResult_Item::SetupFixed(int rarity, int count) {
    show(rarity, times(count));
    txt_rarity->text = StringManager::GetRarity(rarity);
    txt_rarity->color = UIData::getCardRarity(rarity, true);
}

// Leaves the text color as it is, unlike the other two.
void UICardpackResult_Item::SetupFixedByVictoryReward(int rarity, int count) {
    show(rarity, times(count));
    txt_rarity->text = StringManager::GetRarityByVictoryReward(rarity);
}

void UICardpackResult_Item::SetupBonus(int rarity, float rate) {
    // The rate is a fraction: 0.25 reads 25%, and 0.004 reads ~1% instead of 0%.
    show(rarity, rate >= 0.01f ? formatText("{0}%", toInt32(rate * 100)) : "~1%");
    txt_rarity->text = uiText("ROAD_WITH_LUCK", StringManager::GetRarity(rarity));
    txt_rarity->color = UIData::getCardRarity(rarity, true);
}

void UICardpackResult_Item::show(int rarity, std::string count) {
    // Rarities count from 1 and icons from 0, so rarity 3 asks for icon 2.
    Icons::GetCardIconRarity(rarity - 1, into(img_card));
    txt_count->text = std::move(count);
}

}  // namespace tarnhold
