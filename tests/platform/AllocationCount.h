#pragma once
#include <cstddef>

/// How often the calling thread has taken memory from the heap; always 0 with sanitizers, which have their own.
std::size_t AllocationCount();
