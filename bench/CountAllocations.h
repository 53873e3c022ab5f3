#pragma once
#include <atomic>
#include <cstdlib>
#include <new>

/// Counts what the program takes from the heap. For the one source file of a benchmark.
static std::atomic<long> allocations = 0;

// Out of line: the compiler would inline one of the pair and then take the other for a stranger.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
