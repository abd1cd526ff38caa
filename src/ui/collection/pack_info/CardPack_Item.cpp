/*
 * Fills a reward icon from either a card pack row or a ticket row, chosen by the reward type.
 * Packs use the thumbnail layout, and so do tickets with a picture of their own; other tickets use
 * the combination layout with a rarity image. Tier and role marks are drawn in both cases.
 */
#include "ui/collection/pack_info/CardPack_Item.h"

#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "userdata/cards/CardTicketManager_Client.h"

namespace tarnhold {

using namespace collection;

void CardPack_Item::Setup(int rewardType, int rewardRefID) {
    if (rewardType == RewardType::card_ticket) return showTicket(CardTicketManager_Client::GetRefTicket(rewardRefID));
    const auto pack = RefDataManager::GetRefData<RefCardPack>(rewardRefID);
    setShown(uiThumbnailRoot, true);
    setShown(uiCombinationRoot, false);
    IconData::GetSprite(pack->icon, shownIfFound(icon()));
    showLimits(*pack, uiTierIcon, uiRoleTypeIcon);
}

void CardPack_Item::showTicket(const Row<RefCardTicket>& ticket) {
    const bool has_picture = !ticket->custom_thumbnail.empty();
    // The two layouts exclude each other, so an icon reused for another reward doesn't keep the
    // earlier layout.
    setShown(uiThumbnailRoot, has_picture);
    setShown(uiCombinationRoot, !has_picture);
    CardTicketManager_Client::GetTicketTierIcon(ticket, shownIfFound(uiTierIcon));
    CardTicketManager_Client::GetTicketRoleTypeIcon(ticket, shownIfFound(uiRoleTypeIcon));
    if (has_picture)
        IconData::GetSprite(ticket->custom_thumbnail, shownIfFound(icon()));
    else
        shownIfFound(uiRarityImage)(CardTicketManager_Client::GetTicketRarityImage(ticket));
}

void CardPack_Item::showLimits(const RefCardPack& pack, Ref<Image> tier, Ref<Image> role) {
    // Both marks are hidden first, because a limit of 0 requests no sprite and would otherwise
    // leave an old mark standing.
    showAll(std::array{tier, role}, false);
    if (pack.tier_type != 0) IconData::GetSprite(formatText("icon_{0}tier", pack.tier_type), shownIfFound(tier));
    if (pack.role_type == 0) return;
    IconData::GetSprite(formatText("icon_type{0:D2}", pack.role_type), shownIfFound(role));
    // The second name is tried only if the first left the image hidden. Role 3 asks for
    // "icon_type03", then "Type_03".
    if (!isShown(role)) IconData::GetSprite(formatText("Type_{0:D2}", pack.role_type), shownIfFound(role));
}

}  // namespace tarnhold
