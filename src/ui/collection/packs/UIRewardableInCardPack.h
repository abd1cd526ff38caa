#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// A pack with the least that it gives. Its template is "pack_summary".
class UIRewardableInCardPack : public Component {
public:
    Ref<Image> icon_pack;
    Ref<Text> txt_title;
    std::vector<Ref<Image>> icon_card;
    std::vector<Ref<Text>> txt_amount;
    bool gold_to_last_slot = true;

    // The icons are those of gold and of the five rarities. Whether it shows anything.
    bool SetPackageType(int packID, int leagueRefID, const std::vector<Shared<Sprite>>& rewardIcons);
    void Reset();

    FIELDS(UIRewardableInCardPack, icon_pack, txt_title, icon_card, txt_amount, gold_to_last_slot)

private:
    void fill(std::size_t slot, Shared<Sprite> icon, std::string amount);
};

}  // namespace tarnhold
