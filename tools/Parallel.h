#pragma once
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace Quillmont {

/// Runs `work(0)` to `work(count - 1)` on all cores, or on as many as MAPLE_JOBS says; after the first error no more
/// begin, and it is thrown here.
template<class Work>
void Parallel(std::size_t count, const Work& work) {
    const char* wanted = std::getenv("MAPLE_JOBS");
    const std::size_t jobs = wanted ? static_cast<std::size_t>(std::max(1, std::atoi(wanted)))
                                    : std::max(1u, std::thread::hardware_concurrency());
    std::atomic<std::size_t> next = 0;
    std::exception_ptr error;
    std::mutex lock;
    {
        std::vector<std::jthread> threads;
        for (std::size_t i = 0; i < std::min(jobs, count); ++i)
            threads.emplace_back([&] {
                for (std::size_t index = next++; index < count; index = next++) {
                    try {
                        work(index);
                    } catch (...) {
                        const std::lock_guard guard(lock);
                        if (!error) error = std::current_exception();
                        next = count;
                    }
                }
            });
    }
    if (error) std::rethrow_exception(error);
}

} // namespace Quillmont
