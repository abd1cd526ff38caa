/*
 * Wraps the shared trigger rows in clock triggers, and looks up the player's addresses by type.
 */
#include "userdata/events/EventTriggerManager_Client.h"

#include "userdata/UserDataManager.h"
#include "userdata/mail/EmailManager.h"
#include "userdata/player/SharedDataManager.h"

namespace tarnhold {

Ptr<EventTriggerManager_Client> EventTriggerManager_Client::instace() {
    return userData().keeper<EventTriggerManager_Client>();
}

void EventTriggerManager_Client::SetupTrigger() {
    // Starting empty drops triggers that are no longer listed. The rest are built anew, so their
    // milliseconds count from this call.
    _dic_event_trigger.clear();
    for (const auto& [id, trigger] : userData().shared_data_manager()->dic_event_trigger())
        _dic_event_trigger.add(id, makeShared<RTSEventTrigger>(trigger));
}

Shared<UserEmail> EventTriggerManager_Client::GetUserEmail(int type) const {
    return userData().email_manager()->dic_user_email.get(type);
}

}  // namespace tarnhold
