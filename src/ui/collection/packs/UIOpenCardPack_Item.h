#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// Gold or cards of a pack, from so many to so many. Its template is "pack_range_line".
class UIOpenCardPack_Item : public Component {
public:
    Ref<Text> txt_title, txt_reward_count, txt_reward_count_second;
    Ref<Image> icon_reward;

    void Setup(int reward_type, int rarity, int min, int max);

    FIELDS(UIOpenCardPack_Item, txt_title, txt_reward_count, txt_reward_count_second, icon_reward)

private:
    void showRange(const std::string& from, std::optional<int> to);
};

}  // namespace tarnhold
