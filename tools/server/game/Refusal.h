#pragma once

#include <string>

#include "core/base/Error.h"
#include "core/constants/NetConst.h"

namespace tarnhold::server {

// A request that the rules of the game don't allow now. The player who asked keeps what they had before it.
struct Refusal : Error {
    explicit Refusal(int error_code, const std::string& text = "") : Error(text), error_code(error_code) {}
    int error_code;
};

// One whose reason the player is shown: the text of this key.
struct ToldRefusal : Refusal {
    explicit ToldRefusal(const std::string& key) : Refusal(NetConst::ErrorCode::OUTPUT_UI_STRING, key) {}
};

}  // namespace tarnhold::server
