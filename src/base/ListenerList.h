#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/Callback.h"
#include "base/Uncaught.h"

namespace brinvale {

/// What happens to a listener that is added or removed while its notifier is calling.
struct ListenerPolicy {
    bool onePerListener;  ///< a listener that is already present isn't added again
    bool callsAdded;      ///< a listener added during a call is reached by that call
    bool callsRemoved;    ///< a listener removed during a call is still reached by that call
    bool keepsErrors;  ///< an error goes to the uncaught-error handler instead of the caller, and the others still hear
};

/// An ordered list of callbacks that may change while it is being called. The notifiers of the game stand on it and
/// differ only in their policy. Listeners whose owner has gone are passed over, and make room for new ones; an error
/// never leaves the list half-way.
template <ListenerPolicy Policy, class... Args>
class ListenerList {
public:
    struct Entry {
        Callback<Args...> callback;
        bool once = false;
        std::uint32_t generation = 0;  ///< clear() starts the next one
        std::uint32_t removedIn = 0;   ///< the latest call under way when it was removed
        std::uint32_t firstCall = 0;   ///< earlier calls pass it over
        bool removed = false;
        bool spent = false;
    };

    bool isEmpty() const { return _present == 0; }

    /// Whether the callback is listening. `leaving` counts one that was removed during a call that still goes on.
    Entry* find(const Callback<Args...>& callback, bool leaving = false) const {
        for (auto& entry : _entries)
            if ((!entry->removed || (leaving && entry->generation == _generation)) && entry->callback == callback)
                return entry.get();
        return nullptr;
    }

    void add(const Callback<Args...>& callback, bool once = false) {
        if (Policy.onePerListener && find(callback)) return;
        // Where adding doesn't walk the list anyway, it is enough to look before the list grows.
        if (Policy.onePerListener || _entries.size() == _entries.capacity()) dropOrphans();
        auto entry = std::make_unique<Entry>();
        entry->callback = callback;
        entry->once = once;
        entry->generation = _generation;
        _entries.push_back(std::move(entry));
        ++_present;
    }

    /// Adds a listener that none of the calls under way reaches.
    void addForLater(const Callback<Args...>& callback, bool once) {
        add(callback, once);
        find(callback)->firstCall = _lastCall + 1;
    }

    /// Takes back the removal of a listener that is still there because a call goes on.
    void restore(Entry& entry) {
        if (!entry.removed) return;
        entry.removed = false;
        ++_present;
    }

    void remove(const Callback<Args...>& callback) {
        if (Entry* entry = find(callback)) drop(*entry);
    }

    void clear() {
        for (auto& entry : _entries)
            if (!entry->removed) drop(*entry, false);
        ++_generation;
        sweep();
    }

    void call(Args... args) {
        const std::uint32_t serial = ++_lastCall;
        const std::uint32_t generation = _generation;
        const std::size_t end = _entries.size();
        Depth depth(*this);
        for (std::size_t i = 0; i < (Policy.callsAdded ? _entries.size() : end); ++i) {
            Entry& entry = *_entries[i];
            if (entry.spent || entry.generation > generation || entry.firstCall > serial) continue;
            if (entry.removed && !(Policy.callsRemoved && entry.removedIn >= serial)) continue;
            if (entry.once) {
                entry.spent = true;
                if (!entry.removed) drop(entry, false);
            }
            if constexpr (Policy.keepsErrors)
                guarded([&] { entry.callback(args...); });
            else
                entry.callback(args...);
        }
    }

private:
    struct Depth {
        explicit Depth(ListenerList& list) : list(list) { ++list._depth; }
        ~Depth() {
            if (--list._depth == 0) list.sweep();
        }
        ListenerList& list;
    };

    void drop(Entry& entry, bool sweepNow = true) {
        entry.removed = true;
        entry.removedIn = _lastCall;
        --_present;
        _swept = false;
        if (sweepNow) sweep();
    }

    void dropOrphans() {
        for (auto& entry : _entries)
            if (!entry->removed && !entry->callback.isAlive()) drop(*entry, false);
        sweep();
    }

    void sweep() {
        if (_depth > 0 || _swept) return;
        _swept = true;
        std::erase_if(_entries, [](const auto& entry) { return entry->removed; });
    }

    std::vector<std::unique_ptr<Entry>> _entries;
    std::uint32_t _present = 0;
    std::uint32_t _generation = 0;
    std::uint32_t _lastCall = 0;
    std::uint32_t _depth = 0;
    bool _swept = true;
};

}  // namespace brinvale
