/*
 * Keeps two figures for each thread, how many allocations it made and how many bytes it holds, by
 * standing in for the global new and delete. Under the address sanitizer, hooks that it calls keep
 * the figures instead.
 */
#include "support/Allocations.h"

#include <malloc.h>

#include <cstdlib>
#include <new>

namespace tarnhold::support {
namespace {
// Memory freed by another thread is taken off that thread's figure, so held can fall below zero.
thread_local long count = 0, held = 0;
}
long allocations() {
    return count;
}
long heldMemory() {
    return held;
}
}  // namespace tarnhold::support

#ifdef TARNHOLD_SANITIZE

// The address sanitizer keeps its own operators, and tells what they do.
#include <sanitizer/allocator_interface.h>

extern "C" void __sanitizer_malloc_hook(const volatile void*, std::size_t size) {
    ++tarnhold::support::count;
    // Adds the size asked for, which is also what the free hook takes off.
    tarnhold::support::held += static_cast<long>(size);
}
extern "C" void __sanitizer_free_hook(const volatile void* memory) {
    tarnhold::support::held -= static_cast<long>(__sanitizer_get_allocated_size(memory));
}

#else

namespace tarnhold::support {
static void* allocate(std::size_t size) noexcept {
    // malloc may answer a size of 0 with null, which new must not return on success.
    void* memory = std::malloc(size ? size : 1);
    // The usable size can exceed the request, but release reads the same figure, so the two cancel
    // out. It is 0 for null.
    held += static_cast<long>(malloc_usable_size(memory));
    return memory;
}
static void* allocateOrThrow(std::size_t size) {
    // Counted before the attempt, so a failed one counts too; the nothrow form doesn't pass here.
    ++count;
    if (void* memory = allocate(size)) return memory;
    throw std::bad_alloc();
}
static void release(void* memory) noexcept {
    // The size must be read before the memory is freed.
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

#endif
