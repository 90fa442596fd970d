#pragma once

#include <ranges>

#include "base/Signal.h"
#include "base/Value.h"

namespace brinvale {

/// The items that a list shows, in their order. Tells when they change.
///
/// It keeps a list of its own: whoever sorts, grows or shrinks the one that it was made of calls setData(), and then
/// updateData() of the list control.
class ListProvider : public Object {
public:
    explicit ListProvider(Value::List items = {}) : _items(std::move(items)) {}
    /// `list->setDataProvider(ListProvider::of(ships))`
    template <std::ranges::input_range Items>
    static Ref<ListProvider> of(const Items& items) {
        return make<ListProvider>(Value::List(std::ranges::begin(items), std::ranges::end(items)));
    }

    int length() const { return static_cast<int>(_items.size()); }
    /// None outside the items.
    const Value& getItemAt(int index) const;
    /// -1 when it isn't there.
    int getItemIndex(const Value& item) const;

    /// Other items. Nobody is told; lists show them when they are refreshed.
    void setData(Value::List items) { _items = std::move(items); }
    /// Takes the place of the item there, or comes after the last one; so does one with an index below 0.
    void addItemAt(const Value& item, int index = -1);
    /// As addItemAt(), but only this index is told as changed. Beyond the end it takes the place of the last item;
    /// below 0 nothing is stored.
    void setItemAt(const Value& item, int index);
    /// Indices below 0 count from the end.
    Value removeItemAt(int index);

    /// Which item has changed; ALL when it may be any number of them.
    UISignal<int>& dataProviderUpdate() { return _updated; }
    static constexpr int ALL = -1;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override { _updated.removeAll(); }

private:
    Value::List _items;
    UISignal1<int> _updated;
};

}  // namespace brinvale
