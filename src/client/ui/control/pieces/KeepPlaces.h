#pragma once

#include <algorithm>
#include <vector>

namespace brinvale {

/// Cards that have been seen keep their places, so that none moves under the pointer; what is new comes last.
template <class Item>
void keepPlaces(std::vector<Item>& items, const std::vector<Item>& seen) {
    std::ranges::stable_sort(items, {}, [&](const Item& item) { return std::ranges::find(seen, item) - seen.begin(); });
}

}  // namespace brinvale
