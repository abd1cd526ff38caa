/*
 * Fills the tiles for the contents of one package step. Setup pairs each tile with the content at
 * the same index, and showContent finds its picture, name and amount by the type of reward. A tile
 * is hidden when it has no content or when the content's reference row is missing.
 */
#include "ui/shop/store/UINewCashShop_SeasonalItemGroup.h"

#include "refdata/battle/RefActor.h"
#include "ui/shop/ShopKit.h"
#include "userdata/cards/CardTicketManager_Client.h"

namespace tarnhold {

void UINewCashShop_SeasonalItemGroup::Setup(const Row<RefShop>& row) {
    const Rows<RefShop> contents = row->sub_item_list();
    // The tiles set the count: with 5 tiles and 3 contents the last two are hidden, and contents
    // beyond the tiles are left out.
    for (int index = 0; index < std::ssize(_list_seasonal_item_icon); ++index) {
        const auto content = shop::entry(contents, index);
        setShown(shop::entry(_list_seasonal_item_icon, index)->node()->parent(),
                 content && showContent(index, *content));
    }
}

bool UINewCashShop_SeasonalItemGroup::showContent(int index, const RefShop& content) {
    const Ref<Image> icon = shop::entry(_list_seasonal_item_icon, index);
    // The name stays empty for payment types, which also clears what a reused tile said before.
    std::string name;
    if (content.type == Reward::unpack_card_pack) {
        const auto pack = shop::row<RefCardPack>(content.ref_id);
        // The old name and amount can stay here, because Setup hides the tile on false.
        if (!pack) return false;
        setSprite(icon, pack->icon);
        name = StringManager::GetCardPackName(content.ref_id);
    } else if (content.type == Reward::card) {
        const auto actor = shop::row<RefActor>(content.ref_id);
        if (!actor) return false;
        setSprite(icon, actor->icon);
        name = StringManager::GetName(content.ref_id);
    } else if (content.type == Reward::card_ticket) {
        const auto ticket = CardTicketManager_Client::GetRefTicket(content.ref_id);
        if (!ticket) return false;
        setSprite(icon, ticket->custom_thumbnail);
        name = StringManager::GetCardTicketName(content.ref_id);
    } else {
        shop::showPaymentIcon(icon, content.type, content.ref_id);
    }
    setText(shop::entry(_list_seasonal_item_name, index), name);
    setText(shop::entry(_list_seasonal_item_amount, index), shop::amountOf(content.type, content.amount));
    return true;
}

}  // namespace tarnhold
