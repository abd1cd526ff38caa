#pragma once

namespace tarnhold::support {

// How often this thread has asked for memory. Only programs that hold Allocations.cpp count.
long allocations();
// How many bytes it holds that it hasn't given back.
long heldMemory();

}  // namespace tarnhold::support
