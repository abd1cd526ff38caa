#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct RefCardPackResult;

// The cards or runes of one rarity that a chest is sure to hold.
class UIShopCardPackInfo_CardItem : public Component {
public:
    enum class FixedType : int { Card, Rune };

    Ref<Image> img_card;
    Ref<Text> txt_card_name, txt_card_count;

    void setup(FixedType fixedType, int rarity, int count);

    // One line for each rarity above the common one. Answers the number of all cards.
    static int showSureCards(const std::vector<Ref<UIShopCardPackInfo_CardItem>>& lines,
                             const RefCardPackResult& result);
    static std::string goldText(const RefCardPackResult& result);

    FIELDS(UIShopCardPackInfo_CardItem, img_card, txt_card_name, txt_card_count)
};

}  // namespace tarnhold
