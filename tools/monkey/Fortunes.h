#pragma once

#include <span>

#include "core/math/PrivateRandom.h"

namespace tarnhold::server {
struct Dealing;
}

namespace tarnhold::monkey {

// What weeks of play bring a player, at once: much of the game opens only to those who have come far.
struct Fortune {
    const char* what;
    void (*come)(server::Dealing& dealing, PrivateRandom& random);
};
std::span<const Fortune> fortunes();

}  // namespace tarnhold::monkey
