/*
 * Hands out indices from one shared counter, so a thread that draws a slow item doesn't hold up
 * the others.
 */
#include "Together.h"

#include <atomic>
#include <exception>
#include <thread>
#include <vector>

namespace brinvale::tools {

void together(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next = 0;
    // Each index has its own slot, so the threads need no lock, and of several failures the lowest
    // index is thrown on.
    std::vector<std::exception_ptr> failures(count);
    const auto labour = [&] {
        for (std::size_t index = next++; index < count; index = next++) {
            try {
                work(index);
            } catch (...) {
                failures[index] = std::current_exception();
            }
        }
    };
    {
        // Leaving this block joins the helpers, which must happen before failures is read.
        std::vector<std::jthread> helpers;
        while (helpers.size() + 1 < std::min<std::size_t>(count, std::thread::hardware_concurrency()))
            helpers.emplace_back(labour);
        labour();
    }
    for (const std::exception_ptr& failure : failures)
        if (failure) std::rethrow_exception(failure);
}

}  // namespace brinvale::tools
