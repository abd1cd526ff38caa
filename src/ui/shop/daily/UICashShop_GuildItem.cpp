/*
 * Fills a slot with an offer of the guild's shop and takes its purchase from the tap to the
 * reward. Setup writes payment, reward and remaining count under the guard of WareSlot::setUp. A
 * tap passes the ownership check, the session check and, unless the ware is free, a question that
 * suits the reward. The request goes out only if the offer is still the one that was shown when
 * the player tapped.
 */
#include "ui/shop/daily/UICashShop_GuildItem.h"

#include "ui/collection/pack_info/UIShopCardPackInfo.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/GuildWarePopups.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/skins/EmoticonManager_Client.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

void UICashShop_GuildItem::Setup(const Shared<UserShopGuildProductSlot>& row, float delay) {
    // Kept before setUp, since RefreshState reads the purchase counts from it while the slot is
    // being filled. A null row does no harm there: setUp throws before it calls the fill.
    user_guild_shop_product_slot = row;
    setUp(row, delay, [&] {
        SetupPayment();
        SetupItemInfo();
        RefreshState();
    });
}

void UICashShop_GuildItem::SetupPayment() {
    // Has to come before showPayment, which puts another sprite on the same image when the ware is
    // free.
    setSprite(img_base, "Btn_Shop_Green");
    showPayment();
}

void UICashShop_GuildItem::SetupItemInfo() {
    const int type = _ware->reward_type;
    const float side = type == Reward::unpack_card_pack || isMoney(type) ? 100 : 80;
    _img_icon->node()->setSize({side, side});
    setShown(_emo_bg, type == Reward::emoticon);
    setShown(_img_icon, type != Reward::emoticon);
    showReward(_emo_pivot, 0);
    _txt_product_name->on_change_language.add(Ref(this), 0, [this] { OnChangeLanguage(); });
    OnChangeLanguage();
}

void UICashShop_GuildItem::OnChangeLanguage() {
    // A Setup with a null row leaves _ware null, and a change of language may still come in after
    // it.
    if (_ware) shop::showUnlessEmpty(_txt_product_name, GuildWarePopup::nameOf(*_ware));
}

// It keeps to its own row: that of another slot with the same product may have another price.
void UICashShop_GuildItem::RefreshState() {
    const auto& row = *user_guild_shop_product_slot;
    showSoldOut(row.remain_purchase_count < 1 || isOwned());
    // With 2 of 5 purchases left this reads "2/5". An owned ware hides it, as its count no longer
    // matters.
    setText(txt_remain_purchase_count, formatText("{0}/{1}", row.remain_purchase_count, row.purchase_count));
    setShown(txt_remain_purchase_count, !isOwned());
}

// Only skins, emoticons and player icons can be owned. Other rewards give false and sell until
// their count is used up.
bool UICashShop_GuildItem::isOwned() const {
    if (_ware->reward_type == Reward::skin) return SkinManager_Client::CheckPossession(_ware->reward_ref_id);
    if (_ware->reward_type == Reward::emoticon)
        return EmoticonManager_Client::instance()->HasEmoticon(_ware->reward_ref_id);
    return _ware->reward_type == Reward::honor_player_icon &&
           userData().honor_system_manager()->CheckPlayerIconPossession(_ware->reward_ref_id);
}

void UICashShop_GuildItem::OnBtnBuyItem() {
    if (isOwned()) return inform("SHOP_GOODS_ALREADY_TOAST");
    // The terms are noted here, at the tap, and compared when buy runs. So a change during the
    // session check or the question is noticed as well.
    shop::afterSessionCheck(
        this, [this, buy = whileUnchanged([this] { BuyItemRequest(); })] { is_free() ? buy() : confirm(buy); });
}

void UICashShop_GuildItem::confirm(const std::function<void()>& buy) const {
    switch (_ware->reward_type) {
        case Reward::honor_player_icon:
        case Reward::skin:
        case Reward::emoticon:
            return UICashShop_DailyEmoBuy_Guild::instance()->Show(user_guild_shop_product_slot, buy);
        case Reward::card_ticket:
        case Reward::card:
            return UICashShop_DailyItemBuy_Guild::instance()->Show(user_guild_shop_product_slot, buy);
        case Reward::unpack_card_pack:
            return UIShopCardPackInfo::instance()->Show(_ware, buy);
        case Reward::gold:
        case Reward::cash:
            UIPopupRoot::SpawnYesNo(question(), buy);
    }
}

void UICashShop_GuildItem::BuyItemRequest() {
    if (!canPayOrTell()) return;
    // Runs after a refusal as well as after a success, so the owner can update its view in both
    // cases.
    const auto refresh = [this] {
        if (callbackRefresh) callbackRefresh(this);
    };
    // The row is copied because the server's data may replace it in place before the answer comes.
    // The reward shown is thus the one that was asked for.
    const auto then = [this, refresh, bought = *user_guild_shop_product_slot](const MsgPackMessage& answer) {
        // Not on this slot, which a new day may give back meanwhile.
        UIRewardRoot::Show({bought.reward_type, bought.reward_ref_id, bought.reward_amount, _img_icon->node()}, 1, true,
                           {.rewards = rewardsOf(answer)});
        refresh();
    };
    // The request names the slot and not the ware, so the comparison in whileUnchanged is what
    // ties the purchase to the offer the player saw.
    HttpClient::GuildProductShop_Buy(_ware->slot_id,
                                     underLockAndIndicator(this, {.refused = tellFailureAnd(refresh), .then = then}));
}

}  // namespace tarnhold
