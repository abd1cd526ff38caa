#pragma once

#include <string_view>

namespace tarnhold::monkey {

// Why no player gets to see this screen; null for all others.
const char* whyClosed(std::string_view screen);

}  // namespace tarnhold::monkey
