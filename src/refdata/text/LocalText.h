#pragma once

#include <string>
#include <string_view>

namespace tarnhold {

// For English words of the program or of a server: the text whose code name they are, or else themselves.
std::string localText(std::string_view words);

std::string levelText(int level);  // "Lv.5"

}  // namespace tarnhold
