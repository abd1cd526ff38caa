#pragma once

#include "userdata/events/EventRows.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The timed events, but for those with coins.
class EventManager : public SyncHandler {
public:
    EventManager();

    void UpdateEventTokenMatrix(const Shared<UserEventTokenMetrix>& cell);
    void UpdateEventTokenMatrix(const RowList<UserEventTokenMetrix>& cells);

    // The first whose shop is open, or none.
    Shared<UserEventToken> GetValidUserEventToken() const;
    RowList<UserEventTokenMetrix> GetMatrix(int event_id) const;

    RowMap<UserEventToken> event_token_map;
    RowMap<UserEventTokenMetrix> event_token_metrix_map;
    RowMap<UserEventTokenReward> event_token_reward_map;
    RowMap<UserEventTokenRewardPick> event_token_reward_pick_map;
    RowMap<UserEventRuby> event_ruby_map;
    RowMap<UserEventIAPFirst> event_iap_first;
    RowMap<UserEventIAPACC> event_iap_acc;
    RowMap<UserEventIAPACCReward> event_iap_acc_reward;
    RowMap<UserEventSequalPackage> event_sequal_package;

    const auto& EventTokenMap() const { return event_token_map; }
    const auto& EventTokenMetrixMap() const { return event_token_metrix_map; }
    const auto& EventTokenRewardMap() const { return event_token_reward_map; }
    const auto& EventTokenRewardPickMap() const { return event_token_reward_pick_map; }
    const auto& EventRubyMap() const { return event_ruby_map; }
    const auto& EventIAPFirst() const { return event_iap_first; }
    const auto& EventIAPACC() const { return event_iap_acc; }
    const auto& EventIAPACCReward() const { return event_iap_acc_reward; }
    const auto& EventSequalPackage() const { return event_sequal_package; }
};

class EventCoinDataManager : public SyncHandler {
public:
    EventCoinDataManager();

    // For rows that come by themselves; these are kept by their events.
    void UpdateEventCoin(const Shared<UserEventCoin>& coin);
    void UpdateEventCoin(const RowList<UserEventCoin>& coins);

    // The first whose shop is open, or none.
    Shared<UserEventCoin> GetValidUserEventCoin() const;

    RowMap<UserEventCoin> event_coin_map;

    const auto& EventCoinMap() const { return event_coin_map; }
};

// The screens tell it what the player does; no server wants to know.
class EventLogManager_Client : public UserDataKeeper {
public:
    void recordEvent(int log) {}
};

}  // namespace tarnhold
