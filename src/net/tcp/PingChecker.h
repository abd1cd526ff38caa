#pragma once

#include <functional>
#include <string>

#include "core/codec/JsonObject.h"
#include "engine/loop/Routine.h"

namespace tarnhold::PingChecker {

// Hands on the nearest of these server addresses, or an empty text when none answers within 10 s.
engine::Routine check(JsonArray address_list, std::function<void(const std::string& best)> callback);

}  // namespace tarnhold::PingChecker
