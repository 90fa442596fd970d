#pragma once

#include <list>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

namespace brinvale {

/// A map that keeps the order in which things were put in, so that two runs do the same in the same order. References
/// to its values stay good until they are erased.
template <class Key, class Value>
class OrderedMap {
    // Texts are found without making a copy of them.
    using Lookup = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;
    using Entries = std::list<std::pair<const Key, Value>>;

public:
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<const Key, Value>> entries) {
        for (const auto& [key, value] : entries) set(key, value);
    }
    OrderedMap(const OrderedMap& other) {
        for (const auto& [key, value] : other) set(key, value);
    }
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        swap(other);
        return *this;
    }

    iterator begin() { return _entries.begin(); }
    iterator end() { return _entries.end(); }
    const_iterator begin() const { return _entries.begin(); }
    const_iterator end() const { return _entries.end(); }
    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }

    /// The value of the key, or nullptr.
    Value* find(const Lookup& key) {
        const auto found = _index.find(key);
        return found == _index.end() ? nullptr : &found->second->second;
    }
    const Value* find(const Lookup& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool contains(const Lookup& key) const { return _index.contains(key); }

    /// The value of the key, made at the end when there is none.
    Value& operator[](const Key& key) {
        if (Value* value = find(key)) return *value;
        _entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple());
        const auto entry = std::prev(_entries.end());
        _index.emplace(entry->first, entry);
        return entry->second;
    }

    /// A key that is present keeps its place.
    void set(const Key& key, Value value) { (*this)[key] = std::move(value); }

    bool erase(const Lookup& key) {
        const auto found = _index.find(key);
        if (found == _index.end()) return false;
        const auto entry = found->second;
        _index.erase(found);  // the index looks at the entry's key
        _entries.erase(entry);
        return true;
    }

    void clear() {
        _index.clear();
        _entries.clear();
    }

    void swap(OrderedMap& other) noexcept {
        _entries.swap(other._entries);
        _index.swap(other._index);
    }

private:
    Entries _entries;
    std::unordered_map<Lookup, iterator> _index;
};

}  // namespace brinvale
