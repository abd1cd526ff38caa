#include "support/Allocations.h"

#include <cstdlib>
#include <new>

namespace tarnhold::support {
namespace {
thread_local long count = 0;
}
long allocations() {
    return count;
}
static void* allocate(std::size_t size) {
    ++count;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
}  // namespace tarnhold::support

void* operator new(std::size_t size) {
    return tarnhold::support::allocate(size);
}
void* operator new[](std::size_t size) {
    return tarnhold::support::allocate(size);
}
// What std::stable_sort asks with; its memory comes back through the operators below.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    return std::malloc(size ? size : 1);
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete[](void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
void operator delete[](void* memory, std::size_t) noexcept {
    std::free(memory);
}
