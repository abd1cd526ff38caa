#pragma once

#include "ui/shop/daily/WareSlot.h"

namespace tarnhold {

// An offer of the guild's shop, which can be bought several times.
class UICashShop_GuildItem : public WareSlot {
public:
    Ref<Node> _emo_bg, _emo_pivot;
    Ref<Text> txt_remain_purchase_count;

    std::function<void(Ref<UICashShop_GuildItem>)> callbackRefresh;  // after each answer to a purchase

    void Setup(const Shared<UserShopGuildProductSlot>& row, float delay);
    void SetupPayment();
    void SetupItemInfo();
    void RefreshState();
    void OnChangeLanguage();

    void OnBtnBuyItem();
    void BuyItemRequest();

    FIELDS(UICashShop_GuildItem, _emo_bg, _emo_pivot, txt_remain_purchase_count)
    BUTTONS(UICashShop_GuildItem, OnBtnBuyItem)

private:
    bool isOwned() const;
    void confirm(const std::function<void()>& buy) const;

    Shared<UserShopGuildProductSlot> user_guild_shop_product_slot;
};

}  // namespace tarnhold
