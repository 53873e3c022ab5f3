/*
 * Runs jobs on a small pool of threads that the first use creates. Add queues a job and wakes one
 * thread, Work takes jobs in the order they came, and Finish sleeps until the queue is empty and
 * no job is running. One mutex guards the queue, the busy count and the ending flag.
 */
#include "platform/loop/Workers.h"
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Quillmont::Platform {
namespace {

class Pool {
public:
    Pool() {
        const unsigned cores = std::thread::hardware_concurrency(); // one is left to the game
        // One to six threads: 8 cores give 7 - 1 = 6, while a single core or an unknown number (0)
        // gives 2 - 1 = 1.
        for (unsigned i = 0; i < std::clamp(cores, 2u, 7u) - 1; ++i) _threads.emplace_back([this] { Work(); });
    }
    ~Pool() {
        {
            const std::lock_guard lock(_mutex);
            _ending = true;
        }
        _changed.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void Add(std::function<void()> job) {
        {
            const std::lock_guard lock(_mutex);
            _jobs.push_back(std::move(job));
        }
        _changed.notify_one();
    }

    void Finish() {
        std::unique_lock lock(_mutex);
        _idle.wait(lock, [this] { return _jobs.empty() && _busy == 0; });
    }

    bool IsIdle() {
        const std::lock_guard lock(_mutex);
        return _jobs.empty() && _busy == 0;
    }

private:
    void Work() {
        std::unique_lock lock(_mutex);
        for (;;) {
            _changed.wait(lock, [this] { return _ending || !_jobs.empty(); });
            // Tested before the queue, so jobs not yet begun are dropped at the end.
            if (_ending) return;
            auto job = std::move(_jobs.front());
            _jobs.pop_front();
            // Counted under the same lock as the removal, so Finish can't see an empty queue and
            // miss this job.
            ++_busy;
            lock.unlock();
            job();
            // Releases what the job captured before it counts as finished, and outside the lock,
            // so that destructors may add jobs.
            job = nullptr;
            lock.lock();
            if (--_busy == 0 && _jobs.empty()) _idle.notify_all();
        }
    }

    std::mutex _mutex;
    std::condition_variable _changed, _idle;
    std::deque<std::function<void()>> _jobs;
    int _busy = 0;
    bool _ending = false;
    std::vector<std::thread> _threads;
};

double frameShare = 0;

Pool& Shared() {
    static Pool pool;
    return pool;
}

} // namespace

void Workers::Run(std::function<void()> job) { Shared().Add(std::move(job)); }
void Workers::Finish() { Shared().Finish(); }
bool Workers::AreIdle() { return Shared().IsIdle(); }
void Workers::SetFrameShare(double seconds) { frameShare = seconds; }
double Workers::FrameShare() { return frameShare; }

} // namespace Quillmont::Platform
