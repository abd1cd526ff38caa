#pragma once

#include <string>
#include <string_view>

namespace tarnhold {

// Two digits a byte: "0a1f".
std::string hexOf(std::string_view bytes);
// For addresses: letters, digits and what `plain` names stay, every other byte becomes "%2F".
std::string percentEncoded(std::string_view text, std::string_view plain);

}  // namespace tarnhold
