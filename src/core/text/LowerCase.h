#pragma once

#include <string>
#include <string_view>

namespace tarnhold {

// The lower-case letter of a UTF-16 unit, the same on every device. Units of larger characters stay.
char16_t lowerCase(char16_t unit);
std::string lowerCase(std::string_view text);

}  // namespace tarnhold
