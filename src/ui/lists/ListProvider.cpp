/*
 * Keeps a list's items in a vector and sends the update signal once an add, a set or a removal is
 * done, so that listeners read the finished state.
 */
#include "ui/lists/ListProvider.h"

#include <algorithm>

#include "base/ClassTable.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

const Value& ListProvider::getItemAt(int index) const {
    static const Value NONE;
    return index >= 0 && index < length() ? _items[index] : NONE;
}

int ListProvider::getItemIndex(const Value& item) const {
    const auto found = std::ranges::find(_items, item);
    return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
}

void ListProvider::addItemAt(const Value& item, int index) {
    if (index < 0) index = length();
    // With 3 items, index 5 makes the vector 6 long, and places 3 and 4 hold empty values.
    if (index >= length()) _items.resize(index + 1);
    _items[index] = item;
    _updated.dispatch(ALL);
}

void ListProvider::setItemAt(const Value& item, int index) {
    // With 3 items, index 3 appends, while 4 or more replaces item 2.
    index = index > length() ? length() - 1 : NumberUtils::maxFastInt(index, -1);
    if (index == length())
        _items.push_back(item);
    else if (index >= 0)
        _items[index] = item;
    _updated.dispatch(index);
}

Value ListProvider::removeItemAt(int index) {
    if (index < 0) index = NumberUtils::maxFastInt(length() + index, 0);
    // Copied before the erase, because getItemAt() returns a reference into the vector. Past the
    // end nothing is erased and the copy is empty.
    const Value removed = getItemAt(index);
    if (index < length()) _items.erase(_items.begin() + index);
    _updated.dispatch(ALL);
    return removed;
}

const ClassTable& ListProvider::classTable() {
    static const ClassTable table = ClassTable::of<ListProvider>("ListProvider", Object::classTable())
                                        .writeOnly("data", "Array<Dynamic>", &ListProvider::setData)
                                        .creatable();
    return table;
}

}  // namespace brinvale
