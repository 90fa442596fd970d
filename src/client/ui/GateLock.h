#pragma once

#include <string>

#include "base/OrderedMap.h"
#include "base/Signal.h"
#include "base/Value.h"

namespace brinvale {

/// A combination lock: it opens when every key of its combination was last given the value that it asks for.
class GateLock : public Object {
public:
    /// One that opens only once ends with that.
    explicit GateLock(bool onlyOnce = true) : _onlyOnce(onlyOnce) {}

    void addCombination(const std::string& key, const Value& value) { _combination.set(key, value); }
    void input(const std::string& key, const Value& value);

    bool unlocked() const { return _unlocked; }
    /// At every input that leaves the combination met.
    UISignal0 onUnlocked;

protected:
    void onDispose() override { onUnlocked.removeAll(); }

private:
    bool _onlyOnce;
    bool _unlocked = false;
    OrderedMap<std::string, Value> _combination, _inputs;
};

}  // namespace brinvale
