#pragma once

#include <functional>
#include <string>

#include "core/time/DateTime.h"
#include "engine/Names.h"

namespace tarnhold {
class UIPopup;
}

// The boxes with which a start-up ends when it can't reach the lobby.
namespace tarnhold::StartupBoxes {

void showFailure(const std::string& text);
// The device has only half an account, or the server knows another key of it.
void showAccountLost();
// It never leads on: only a newer client does.
void showUpdateNeeded(const std::string& market_url);
// Without a message it shows the usual one; with an address, a button that opens it. An end that is past isn't told.
void showMaintenance(const std::string& message, const std::string& address, DateTime end);
// The start-up goes on behind it.
Ref<UIPopup> showNoConnection(std::function<void()> try_again);

}  // namespace tarnhold::StartupBoxes
