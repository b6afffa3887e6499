/*
 * Replaces the global `new` and `delete` by malloc and free, and counts the requests in one
 * program-wide number.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

static std::size_t allocations = 0;

std::size_t Allocations() { return allocations; }

void* operator new(std::size_t size) {
    __atomic_add_fetch(&allocations, 1, __ATOMIC_RELAXED);
    // malloc(0) may return null, which would pass for a failure here.
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
