#pragma once

#include <string>

#include "core/codec/MsgPackMessage.h"

namespace tarnhold {

// What the design tables say that a request costs, as a text to compare. Empty when they don't say it.
std::string priceInTables(const MsgPackMessage& request);

}  // namespace tarnhold
