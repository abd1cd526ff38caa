#pragma once

#include <deque>
#include <vector>

#include "core/base/OrderedMap.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct UserNotifyMessage;
struct UserNotifyMessageResponse;

// The guild's tab. It fetches the chat for all of the guild's screens, and tells the player what concerns them alone.
class UIMenu_Button_Social : public UISingleton<UIMenu_Button_Social> {
public:
    Ref<Node> tr_friendship_match, tr_chat_noti;
    Ref<Text> txt_chat_count;

    // The newest row of the chat that is known.
    int last_chat_slot_id = 0;
    DateTime last_event_time;

    OrderedMap<int, Shared<UserNotifyMessageResponse>> dic_support_noti;  // gifts of cards for ShowSupportNoti
    bool product_support_noti = false;

    void InitUserData() override;

    // ---- a friendly match that waits for the player's answer
    void UpdateState();
    void UpdateFriendshipMatch() { update_friendship_match = true; }

    // ---- the chat
    // When to ask next. Nothing while it is being asked.
    void RefreshChatUpdateTime(float delay);
    void UpdateLastChatValue();
    // After rows of the chat were merged.
    void UpdateChatSucceeded();
    void CheckChatNoti();
    void InActiveNoti() { tr_chat_noti->setActive(false); }

    // ---- notifications; those that come while it is hidden wait
    void Check_N_Show_User_Notify();
    void ShowUserNotify(const std::vector<Shared<UserNotifyMessage>>& messages);
    void ShowMessage(const UserNotifyMessage& message);
    void ShowSupportNoti();
    // A guild has let the player in: fetches all of it, and shows it if its tab is open.
    void onJoined();

    void onEnabled() override { ShowUserNotify({}); }
    void onFrame() override;

    FIELDS(UIMenu_Button_Social, tr_friendship_match, tr_chat_noti, txt_chat_count)

private:
    void queryFriendshipMatch();
    void ReceiveChat();
    void refreshGuildScreens();
    Routine showWaitingMessages(bool is_first);
    Routine showDonations();
    Routine enterGuild();
    void onRemoved();

    bool update_friendship_match = false, updating_friendship_match = false;
    ScreenTimer next_update_time_chat;
    bool call_receive_chat = false;
    std::deque<Shared<UserNotifyMessage>> _waiting_messages;
    engine::RoutineHandle _showing_messages;
    bool login = true;  // no notifications have come since
};

}  // namespace tarnhold
