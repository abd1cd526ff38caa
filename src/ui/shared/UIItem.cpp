/*
 * Fills a reward tile and keeps its type, id and amount, from which flightsOf later builds flying
 * rewards.
 */
#include "ui/shared/UIItem.h"

#include "ui/collection/pack_info/CardPack_Item.h"
#include "ui/framework/Kit.h"
#include "ui/shared/UIRewardRoot.h"

namespace tarnhold {

void UIItem::Setup(int type, int ref_id, int amount) {
    using namespace GameConst::RewardType;
    reward_type = type;
    reward_ref_id = ref_id;
    reward_amount = amount;

    // Without a cardPack_Item, packs and tickets are shown by img_icon like other rewards.
    const bool shows_pack = cardPack_Item && (type == card_ticket || type == unpack_card_pack);
    setShown(cardPack_Item, shows_pack);
    if (shows_pack) cardPack_Item->Setup(type, ref_id);
    img_icon->setEnabled(!shows_pack);
    Icons::GetPaymentIcon(type, ref_id, into(img_icon));

    const bool is_money = isMoney(type);
    // Three tickets read "x3"; money has no "x".
    if (txt_amount) txt_amount->text = (is_money ? "" : "x") + grouped(amount);
}

}  // namespace tarnhold
