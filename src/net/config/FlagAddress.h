#pragma once

#include <string>
#include <string_view>

namespace tarnhold::Const {

// Where the picture of a country's flag is, by its code. Empty for what is no such code.
std::string makeFlagUrl(std::string_view cc);

}  // namespace tarnhold::Const
