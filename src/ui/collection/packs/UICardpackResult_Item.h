#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// The sure cards or the chance of one rarity. Its template is "pack_result_line".
class UICardpackResult_Item : public Component {
public:
    Ref<Image> img_card;
    Ref<Text> txt_rarity, txt_count;

    void SetupFixed(int rarity, int count);
    void SetupFixedByVictoryReward(int rarity, int count);
    void SetupBonus(int rarity, float rate);

    FIELDS(UICardpackResult_Item, img_card, txt_rarity, txt_count)

private:
    void show(int rarity, std::string count);
};

}  // namespace tarnhold
