#pragma once

#include "ui/guild/GuildKit.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "userdata/guild/chat/GuildMessage.h"

namespace tarnhold {

// What the chat's page, rows and boards share.
namespace guilds {

// It knows the player's place in the chat, which every message to the server carries.
inline UIMenu_Button_Social& poller() {
    return *UIMenu_Button_Social::instance();
}

// Returns none for a message of another kind.
template <class Kind>
Shared<Kind> messageAs(const Shared<GuildMessage>& message) {
    return std::dynamic_pointer_cast<Kind>(message);
}

// Opens a co-op room with the guild: an own one, or that of the member who calls. Too early, a toast says so.
void openCoop(const GuildMessageGuildshipMatch* call = nullptr);

// What the player has given to a request.
inline int donationsTo(const GuildMessageSupprot& request) {
    return own().Response_Count(request.ack_user.user_id, request.request_sequence);
}
// Whether it is worth a tap. The day's limit counts without research here, and with it when the player gives.
bool canDonateTo(const GuildMessageSupprot& request);
// The day's donation points, and those that are left. Without a support league there are none.
float dailyAllowance();
int remainingAllowance();

}  // namespace guilds

}  // namespace tarnhold
