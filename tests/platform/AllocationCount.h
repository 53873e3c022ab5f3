#pragma once
#include <cstddef>

/// How often this program has taken memory from the heap; always 0 with sanitizers, which have their own.
std::size_t AllocationCount();
