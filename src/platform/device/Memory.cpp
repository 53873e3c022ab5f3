/*
 * Sets glibc's heap up for large pages and gives its free memory back on request; with another C
 * library both calls do nothing.
 */
#include "platform/device/Memory.h"
#include <cstdlib>
#include <limits>
#include <malloc.h>
#include <sys/mman.h>

namespace Quillmont::Platform {

void Memory::UseLargePages() {
#ifdef __GLIBC__
    constexpr std::size_t RESERVED = 1 << 30, PAGE = 2 << 20; // an address costs nothing until it is written to
    mallopt(M_MMAP_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_ARENA_MAX, 1);
    void* const reserved = std::aligned_alloc(PAGE, RESERVED);
    if (!reserved) return;
    // The advice belongs to the addresses, not to the block, so it outlasts the free below while
    // the heap keeps the range. The thresholds above ask for that, so they come first.
    madvise(reserved, RESERVED, MADV_HUGEPAGE);
    std::free(reserved);
#endif
}

void Memory::GiveBack() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

} // namespace Quillmont::Platform
