#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "core/text/Format.h"

namespace tarnhold {

// What stands before the decimals of a number, and between its thousands.
struct NumberSigns {
    std::string_view decimals = ".", thousands = ",";
};

// Those of the player's language. The signs must last.
//
// A number that is written by a format is for players and has these signs. Without a format it has a point: so logs,
// files and messages stay the same everywhere. Two more formats cross over: "R" is as short as the value allows, for
// readers, and "!F2" is "F2" for programs.
void setReadersSigns(const NumberSigns& signs);

// Like formatList, and the numbers without a format are for players, too.
std::string formatForReaders(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

}  // namespace tarnhold
