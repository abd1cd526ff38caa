/*
 * Holds the state of the event slot: which of two modes it is in, the coin event it counts down,
 * and the timer that paces its text.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// Advertises the running event's coin shop, or its board of tokens.
class UICashshop_EventShopSlot : public Component {
public:
    Ref<Text> txt_shop_name, txt_sell_end_time;
    Ref<Image> icon_event, icon_event_shadow, icon_banner;

    void Setup();
    void Setup_EventPlate();
    void RefreshSellEndTime();
    void OnBtnEventShop();
    void onFrame() override;

    FIELDS(UICashshop_EventShopSlot, txt_shop_name, txt_sell_end_time, icon_event, icon_event_shadow, icon_banner)
    BUTTONS(UICashshop_EventShopSlot, OnBtnEventShop)

private:
    enum class ShowType { coin_shop, plate };

    ShowType _show_type = ShowType::coin_shop;
    // Null when Setup found no valid event; RefreshSellEndTime writes no time without it.
    Shared<UserEventCoin> _user_event_coin;
    ScreenTimer _next_refresh_time;
};

}  // namespace tarnhold
