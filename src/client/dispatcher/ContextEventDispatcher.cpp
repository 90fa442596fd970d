/*
 * Keeps one process-wide list of the dispatchers that have been given listeners, so that
 * removeAll() can strip them all. The references are weak, so the list keeps nothing alive. A
 * dispatcher enters with its first listener, and its flag prevents a second entry.
 */
#include "client/dispatcher/ContextEventDispatcher.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct ContextDispatchers {
    std::vector<Weak<ContextEventDispatcher>> listed;
    std::size_t sweepAt = 256;

    /// Assets and rows come and go by the thousand within a run; the places of those that went are used again.
    void add(const Weak<ContextEventDispatcher>& dispatcher) {
        // If 200 of 256 entries survive a sweep, the next waits for 400, so sweeps stay rare as
        // the list grows.
        if (listed.size() >= sweepAt) {
            std::erase_if(listed, [](const auto& known) { return known.expired(); });
            sweepAt = std::max<std::size_t>(256, listed.size() * 2);
        }
        listed.push_back(dispatcher);
    }
};

ContextDispatchers& dispatchers() { return ProcessState::of<ContextDispatchers>(); }

}  // namespace

void ContextEventDispatcher::addEventListener(std::string_view type, const Listener& listener) {
    EventDispatcher::addEventListener(type, listener);
    if (_isListed) return;
    _isListed = true;
    dispatchers().add(weakOf(this));
}

void ContextEventDispatcher::removeAll() {
    // Taking the list out first keeps the loop unharmed if a listener is added meanwhile.
    const auto listed = std::exchange(dispatchers().listed, {});
    for (const auto& known : listed | std::views::reverse) {
        const auto dispatcher = known.lock();
        if (!dispatcher) continue;
        dispatcher->clear();
        // Lets the next listener list it again.
        dispatcher->_isListed = false;
    }
}

std::size_t ContextEventDispatcher::count() {
    return std::ranges::count_if(dispatchers().listed, [](const auto& known) { return !known.expired(); });
}

}  // namespace brinvale
