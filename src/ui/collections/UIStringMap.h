#pragma once

#include <string>

#include "base/OrderedMap.h"
#include "base/Value.h"

namespace brinvale {

/// Values by name, in the order in which they came: the components of a view, or an "Object" of a description.
class UIStringMap : public Object {
public:
    using Entries = OrderedMap<std::string, Value>;

    /// Keeps a value that is already there, and answers false.
    bool add(const std::string& key, const Value& value);
    void replaceFor(const std::string& key, const Value& value) { _entries.set(key, value); }

    /// None for a missing key.
    Value itemFor(std::string_view key) const;
    template <class T>
    Ref<T> itemFor(std::string_view key) const {
        return itemFor(key).template asObject<T>();
    }
    bool hasKey(std::string_view key) const { return _entries.contains(key); }
    Value removeKey(std::string_view key);
    /// What the other one has and this one lacks; by force, all that the other one has.
    void addFromMap(const UIStringMap& source, bool force = false);
    void clear() { _entries.clear(); }
    std::size_t size() const { return _entries.size(); }

    Entries::const_iterator begin() const { return _entries.begin(); }
    Entries::const_iterator end() const { return _entries.end(); }

private:
    Entries _entries;
};

}  // namespace brinvale
