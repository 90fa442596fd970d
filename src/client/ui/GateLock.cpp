/*
 * Records the last value of each key and compares the whole combination anew at every input; with
 * an empty combination, the first input opens it.
 */
#include "client/ui/GateLock.h"

#include <algorithm>

namespace brinvale {

void GateLock::input(const std::string& key, const Value& value) {
    if (isDisposed()) return;
    _inputs.set(key, value);
    _unlocked = std::ranges::all_of(_combination, [this](const auto& wanted) {
        const Value* given = _inputs.find(wanted.first);
        return given && *given == wanted.second;
    });
    if (!_unlocked) return;
    onUnlocked.dispatch();
    if (_onlyOnce) dispose();
}

}  // namespace brinvale
