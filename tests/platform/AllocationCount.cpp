/*
 * Unless address sanitizing is on, replaces the global new and delete with malloc and free to
 * count allocations separately for each thread.
 */
#include "platform/AllocationCount.h"
#include <cstdlib>
#include <new>

namespace {
thread_local std::size_t count = 0;
}

std::size_t AllocationCount() { return count; }

#ifndef __SANITIZE_ADDRESS__

void* operator new(std::size_t size) {
    ++count;
    if (void* place = std::malloc(size)) return place;
    throw std::bad_alloc();
}
void operator delete(void* place) noexcept { std::free(place); }
void operator delete(void* place, std::size_t) noexcept { std::free(place); }

#endif
