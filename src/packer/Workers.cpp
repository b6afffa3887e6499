/*
 * Runs numbered pieces of work on several threads, the calling one included, which draw their
 * numbers from a shared counter until none is left.
 */
#include "packer/Workers.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <thread>
#include <vector>

namespace packer {

static std::size_t JobCount() {
    const char* text = std::getenv("JOBS");
    const int jobs = text ? std::atoi(text) : 0;
    return jobs > 0 ? std::size_t(jobs) : std::thread::hardware_concurrency();
}

void ForEachAtOnce(std::size_t count, const std::function<void(std::size_t)>& work, std::size_t mostAtOnce) {
    std::atomic<std::size_t> next = 0;
    std::atomic_flag hasFailed;
    std::exception_ptr failure;
    const auto take = [&] {
        try {
            for (std::size_t i; (i = next++) < count;) work(i);
        } catch (...) {
            // Keeps only the first failure; the other threads go on drawing numbers.
            if (!hasFailed.test_and_set()) failure = std::current_exception();
        }
    };
    std::vector<std::jthread> others;
    while (others.size() + 1 < std::min({count, mostAtOnce, JobCount()})) others.emplace_back(take);
    take();
    // Joins the threads, so that none can still write the failure when it is read below.
    others.clear();
    if (failure) std::rethrow_exception(failure);
}

} // namespace packer
