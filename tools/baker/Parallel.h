#pragma once
#include <cstddef>
#include <functional>

namespace Quillmont::Bake {

/// Runs `work(0)` to `work(count - 1)` on all cores; after the first error no more begin, and it is thrown here.
void Parallel(std::size_t count, const std::function<void(std::size_t)>& work);

} // namespace Quillmont::Bake
