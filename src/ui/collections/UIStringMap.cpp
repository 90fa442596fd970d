/*
 * Keeps named values in an ordered map and answers a missing key with a default Value.
 */
#include "ui/collections/UIStringMap.h"

namespace brinvale {

bool UIStringMap::add(const std::string& key, const Value& value) {
    if (_entries.contains(key)) return false;
    _entries.set(key, value);
    return true;
}

Value UIStringMap::itemFor(std::string_view key) const {
    const Value* value = _entries.find(key);
    return value ? *value : Value();
}

// Without force, keys already present keep their value.
void UIStringMap::addFromMap(const UIStringMap& source, bool force) {
    for (const auto& [key, value] : source)
        if (force || !hasKey(key)) replaceFor(key, value);
}

Value UIStringMap::removeKey(std::string_view key) {
    // Copied first, because the erase destroys the stored one.
    const Value value = itemFor(key);
    _entries.erase(key);
    return value;
}

}  // namespace brinvale
