#pragma once

namespace tarnhold::support {

// How often this thread has asked for memory. Only programs that hold Allocations.cpp count.
long allocations();

}  // namespace tarnhold::support
