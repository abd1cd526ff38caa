#include "support/Allocations.h"

#include <malloc.h>

#include <cstdlib>
#include <new>

namespace tarnhold::support {
namespace {
thread_local long count = 0, held = 0;
}
long allocations() {
    return count;
}
long heldMemory() {
    return held;
}
static void* allocate(std::size_t size) noexcept {
    void* memory = std::malloc(size ? size : 1);
    held += static_cast<long>(malloc_usable_size(memory));
    return memory;
}
static void* allocateOrThrow(std::size_t size) {
    ++count;
    if (void* memory = allocate(size)) return memory;
    throw std::bad_alloc();
}
static void release(void* memory) noexcept {
    held -= static_cast<long>(malloc_usable_size(memory));
    std::free(memory);
}
}  // namespace tarnhold::support

void* operator new(std::size_t size) {
    return tarnhold::support::allocateOrThrow(size);
}
void* operator new[](std::size_t size) {
    return tarnhold::support::allocateOrThrow(size);
}
// What std::stable_sort asks with; its memory comes back through the operators below.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    return tarnhold::support::allocate(size);
}
void operator delete(void* memory) noexcept {
    tarnhold::support::release(memory);
}
void operator delete[](void* memory) noexcept {
    tarnhold::support::release(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    tarnhold::support::release(memory);
}
void operator delete[](void* memory, std::size_t) noexcept {
    tarnhold::support::release(memory);
}
