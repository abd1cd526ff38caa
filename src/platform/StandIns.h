#pragma once

#include "platform/Platform.h"

namespace tarnhold {

// In dollars; none for what isn't sold.
using StorePrices = std::function<std::optional<float>(const std::string& product_id)>;

// The platform of a desktop. Nothing is sent anywhere and no money moves: the store and the social login ask on a
// panel of their own, the others write a line into the log.
void installStandIns(StorePrices prices);

}  // namespace tarnhold
