#pragma once

#include "engine/loop/Routine.h"

namespace tarnhold::ResourceCleaner {

// Frees what a battle has left in pools and caches.
engine::Routine CleanUp();

}  // namespace tarnhold::ResourceCleaner
