#pragma once

#include "engine/Names.h"

namespace tarnhold {

class CardPack_Item;

// A reward with its amount. Its template is "reward_item".
class UIItem : public Component {
public:
    Ref<Image> img_icon;
    Ref<Text> txt_amount;
    Ref<CardPack_Item> cardPack_Item;  // shows packs and tickets, where there is one

    int reward_type = 0, reward_ref_id = 0, reward_amount = 0;

    void Setup(int type, int ref_id, int amount);

    FIELDS(UIItem, img_icon, txt_amount, cardPack_Item)
};

}  // namespace tarnhold
