#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// So many cards of one rarity. Its template is "pack_line".
class UICardPackInfo_Item : public Component {
public:
    Ref<Text> text_card_count, text_card_rarity;
    Ref<Image> icon_card;

    void Setup(const std::string& count, const std::string& rarity, Shared<Sprite> icon);
    // It shows once the rarity's icon is there.
    void Setup(const std::string& count, int rarity);

    FIELDS(UICardPackInfo_Item, text_card_count, text_card_rarity, icon_card)
};

}  // namespace tarnhold
