#pragma once

#include <string>

#include "core/base/Error.h"

namespace tarnhold::server {

// A request that the rules of the game don't allow now. The player who asked keeps what he had before it.
struct Refusal : Error {
    explicit Refusal(int error_code, const std::string& text = "") : Error(text), error_code(error_code) {}
    int error_code;
};

}  // namespace tarnhold::server
