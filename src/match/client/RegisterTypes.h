#pragma once

namespace tarnhold::match_client {

// Makes the component classes of the client and of the visuals known by name.
void registerTypes();

}  // namespace tarnhold::match_client
