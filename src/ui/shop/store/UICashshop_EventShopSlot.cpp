/*
 * Fills the slot for either a coin event or a token board, hides it when the chosen one has no
 * data, and keeps the time line fresh from onFrame. Both setups end in RefreshSellEndTime, which
 * sets the timer for its own next run.
 */
#include "ui/shop/store/UICashshop_EventShopSlot.h"

#include "ui/events/Countdown.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UINewCashShop.h"

namespace tarnhold {

void UICashshop_EventShopSlot::Setup() {
    _show_type = ShowType::coin_shop;
    _user_event_coin = userData().event_coin_data_manager()->GetValidUserEventCoin();
    setShown(node(), _user_event_coin != nullptr);
    if (!_user_event_coin) return;
    const auto event = shop::row<RefEventCoin>(_user_event_coin->event_id);
    setSprite(icon_event, event->icon_coin);
    setSprite(icon_banner, event->icon_title);
    icon_event_shadow->sprite = icon_event->sprite;
    txt_shop_name->text = StringManager::GetEventCoinShopName(event->event_id);
    RefreshSellEndTime();
}

void UICashshop_EventShopSlot::Setup_EventPlate() {
    const Shared<UserEventToken> token = UIEventPlate::instance()->user_event_token();
    setShown(node(), token != nullptr);
    if (!token) return;
    _show_type = ShowType::plate;
    txt_shop_name->text = StringManager::GetEventPlateName(token->event_id);
    icon_event_shadow->sprite = icon_event->sprite;
    icon_banner->node()->setPosition({2.9f, 47.2f, 0});
    RefreshSellEndTime();
}

void UICashshop_EventShopSlot::RefreshSellEndTime() {
    // Set before the early return, so that a slot without coin data waits for the timer too
    // instead of coming back on every frame.
    _next_refresh_time.setIn(1);
    if (!_user_event_coin) return;
    const TimeSpan drops = _user_event_coin->remain_end_drop_time(), sale = _user_event_coin->remain_end_time();
    // With drop time left, that is what counts down; afterwards the line changes to the end of the
    // sale.
    txt_sell_end_time->text = drops > TimeSpan() ? uiText("EVENT_LIMIT_1", StringManager::MakeTimeSpanString(drops))
                                                 : uiText("EVENT_LIMIT_2", StringManager::MakeTimeSpanString(sale));
    if (events::isOpenEnded(drops)) txt_sell_end_time->text = "";
    // Strictly below zero: the whole shop is set up again once the sale is over.
    if (sale < TimeSpan()) UINewCashShop::instance()->Setup();
}

void UICashshop_EventShopSlot::OnBtnEventShop() {
    if (_show_type == ShowType::plate) UIEventPlate::instance()->Show();
}

void UICashshop_EventShopSlot::onFrame() {
    if (_next_refresh_time.isDue()) RefreshSellEndTime();
}

}  // namespace tarnhold
