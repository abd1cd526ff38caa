#pragma once

namespace tarnhold::LocalPush {

// When the player leaves: replaces what the device will remind him of.
void planNotifications();

}  // namespace tarnhold::LocalPush
