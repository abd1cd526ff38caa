/*
 * Binds the paths of the timed events to their row maps, and answers which ruby event, token shop
 * or coin shop is running. The coin path goes to EventCoinDataManager, which holds it in a map of
 * its own. Single rows can also be merged in directly by the UpdateEvent methods.
 */
#include "userdata/events/EventManager.h"

#include "refdata/shop/RefEvent.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

Row<RefEventPanelRuby> UserEventRuby::GetValidRefEventPanelRuby() const {
    // The row is given only between the event's start and end, so hasBonus is false outside them.
    return is_run() ? RefDataManager::GetRefData<RefEventPanelRuby>(event_id) : nullptr;
}

bool UserEventRuby::hasBonus() const {
    const auto panel = GetValidRefEventPanelRuby();
    // One pack below its limit is enough: a limit of 2 with 1 purchase still counts, with 2 it
    // does not.
    return panel && (panel->purchase_limit_1 > purchase_count_1 || panel->purchase_limit_2 > purchase_count_2 ||
                     panel->purchase_limit_3 > purchase_count_3 || panel->purchase_limit_4 > purchase_count_4 ||
                     panel->purchase_limit_5 > purchase_count_5 || panel->purchase_limit_6 > purchase_count_6);
}

EventManager::EventManager() {
    // The method named here turns the milliseconds left into clock times. Maps held without one
    // have rows that store no clock time.
    hold("/user/event/token", event_token_map, &UserEventToken::UpdateTime);
    hold("/user/event/token/metrix", event_token_metrix_map);
    hold("/user/event/token/reward", event_token_reward_map);
    hold("/user/event/token/reward/pick", event_token_reward_pick_map);
    hold("/user/event/ruby", event_ruby_map, &UserEventRuby::UpdateDateTime);
    hold("/user/event/iap/first", event_iap_first, &UserEventIAPFirst::UpdateRefreshTime);
    hold("/user/event/iap/acc", event_iap_acc);
    hold("/user/event/iap/acc/reward", event_iap_acc_reward);
    hold("/user/event/sequal/package", event_sequal_package, &UserEventSequalPackage::UpdateRefreshTime);
    handOver("/user/event/coin", *userData().event_coin_data_manager());
}

void EventManager::UpdateEventTokenMatrix(const Shared<UserEventTokenMetrix>& cell) {
    // The slot is the key, so a later cell of the same slot is merged into the earlier one.
    mergeRow(event_token_metrix_map[cell->slot_id], cell);
    UpdateRevision();
}

void EventManager::UpdateEventTokenMatrix(const RowList<UserEventTokenMetrix>& cells) {
    for (const auto& cell : cells) UpdateEventTokenMatrix(cell);
}

Shared<UserEventToken> EventManager::GetValidUserEventToken() const {
    // A shop is open from its begin time up to, but not including, its end time.
    return findRow(event_token_map, [](const UserEventToken& token) { return token.isShopOpen(); });
}

RowList<UserEventTokenMetrix> EventManager::GetMatrix(int event_id) const {
    return findRows(event_token_metrix_map, [&](const auto& cell) { return cell.event_id == event_id; });
}

EventCoinDataManager::EventCoinDataManager() {
    hold("/user/event/coin", event_coin_map, &UserEventCoin::UpdateRenewTime);
}

void EventCoinDataManager::UpdateEventCoin(const Shared<UserEventCoin>& coin) {
    // The ticks count from the row's arrival, so they are fixed to the clock right after the
    // merge; otherwise the shop would keep its former window.
    mergeRow(event_coin_map[coin->event_id], coin)->UpdateRenewTime();
}

void EventCoinDataManager::UpdateEventCoin(const RowList<UserEventCoin>& coins) {
    for (const auto& coin : coins) UpdateEventCoin(coin);
}

Shared<UserEventCoin> EventCoinDataManager::GetValidUserEventCoin() const {
    return findRow(event_coin_map, [](const UserEventCoin& coin) { return coin.isShopOpen(); });
}

}  // namespace tarnhold
