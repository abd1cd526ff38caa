#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/base/Handler.h"
#include "userdata/sync/SlotRow.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

// What a guild tells the player in private.
struct UserNotify : SlotRow {
    DateTime event_time;
    int protocol_date = 0;
    std::string data;  // JSON: {"type": "guild", "data_lv1": {"type": the event, ...}}
    bool notified = false;
    COLUMNS(UserNotify, slot_id, event_time, protocol_date, data, notified)
};

struct UserNotifyMessage {
    virtual ~UserNotifyMessage() = default;
    int type = 0;  // GameConst::UserNotifyType
};

// The player was accepted, refused, or is out.
struct UserNotifyMessageJoin : UserNotifyMessage {
    std::string guild_name;
    FIELDS(UserNotifyMessageJoin, guild_name)
};

// A member has given the player cards.
struct UserNotifyMessageResponse : UserNotifyMessage {
    int response_user_id = 0;
    int card_ref_id = 0;
    std::string response_user_name;
    int response_count = 1;
    FIELDS(UserNotifyMessageResponse, response_user_id, card_ref_id, response_user_name, response_count)
};

// Polls the server for notifications, and makes messages of those that the hub holds.
class UserNotifyManager : public UserDataKeeper {
public:
    static constexpr float next_update_start_delay = 3;

    void Init();
    // A poll of a lost session is never answered.
    void Reset() override { RefreshSendMask(); }

    // Each runs after a poll that has brought rows; the same one is taken once.
    void AddCallBack(Handler<> callback);
    // Every frame.
    void Check_N_Update_Private_Notify();
    void CallPrivateNotify();
    // Of all held rows: the server decides how long they stay. Donations are last, summed by giver and card.
    std::vector<Shared<UserNotifyMessage>> CheckUserNotify() const;

    void RefreshUpdateTime(double time) { next_update_private_notify = time; }
    void RefreshSendMask() { timebase_send_mask = 0; }

    double next_update_private_notify = 0;  // game time

private:
    std::vector<Handler<>> list_update_callback;
    std::uint32_t timebase_send_mask = 0;  // the refreshes under way
};

}  // namespace tarnhold
