/*
 * Fills one line of a pack's contents with a count, a rarity name and an icon, and hides the line
 * when there is no icon.
 */
#include "ui/collection/pack_info/UICardPackInfo_Item.h"

#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

void UICardPackInfo_Item::Setup(const std::string& count, const std::string& rarity, Shared<Sprite> icon) {
    text_card_count->text = count;
    setText(text_card_rarity, rarity);
    node()->setActive(icon != nullptr);
    icon_card->sprite = std::move(icon);
}

void UICardPackInfo_Item::Setup(const std::string& count, int rarity) {
    node()->setActive(false);
    // Icons count from 0 and rarities from 1, so rarity 2 asks for icon 1. The callback is bound
    // to this line's lifetime.
    Icons::GetCardIconRarity(rarity - 1, whileAlive(this, [=, this](Shared<Sprite> icon) {
                                 Setup(count, StringManager::GetRarity(rarity), icon);
                             }));
}

}  // namespace tarnhold
