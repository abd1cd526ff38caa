#pragma once

namespace tarnhold::LocalPush {

// When the player leaves: replaces the reminders that the device will show.
void planNotifications();

}  // namespace tarnhold::LocalPush
