#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct RefCardPack;
struct RefCardTicket;

// The icon of a pack or a ticket. Its template is "pack_icon".
class CardPack_Item : public Component {
public:
    Ref<Text> uiCountText;  // for its users to write
    Ref<Image> uiTierIcon, uiRoleTypeIcon, uiRarityImage, uiCustomThumbnailImage;
    Ref<Node> uiCombinationRoot, uiThumbnailRoot;
    std::vector<Ref<Node>> uiRarityEffects;

    void Setup(int rewardType, int rewardRefID);
    Ref<Image> icon() const { return uiCustomThumbnailImage; }

    // The marks of the tier and the role to which a pack is limited; hidden where it isn't.
    static void showLimits(const RefCardPack& pack, Ref<Image> tier, Ref<Image> role);

    FIELDS(CardPack_Item, uiCountText, uiTierIcon, uiRoleTypeIcon, uiRarityImage, uiCustomThumbnailImage,
           uiCombinationRoot, uiThumbnailRoot, uiRarityEffects)

private:
    void showTicket(const Row<RefCardTicket>& ticket);
};

}  // namespace tarnhold
