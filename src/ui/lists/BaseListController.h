#pragma once

#include "ui/base/UIController.h"

namespace brinvale {

/// What the rows of a list and its window tell each other: an item, a code, the row itself.
using ListSignal = UISignal<const Value&>;

/// Drives one row of a list. It keeps its view while the list gives it one item after another; an empty row has none.
/// Fill the view in setData(), map the buttons in create(), and leave to start() and stop() what matters only while the
/// row is on the screen.
class BaseListController : public UIController {
public:
    /// Of the item in its list; -1 for an empty row.
    int index() const { return _index; }
    /// The item that the row is about to show: stop() may already ask for it.
    const Value& dataInternal() const { return _dataInternal; }

    // The list calls these.
    void setDataInternal(const Value& item) { _dataInternal = item; }
    virtual void setIndex(int index) { _index = index; }
    virtual void setSignal(const Ref<ListSignal>& signal) { _controlSignal = signal; }
    virtual void setContext(const Value& context) { _context = context; }
    /// Shows or hides the row, and starts or stops it if that hasn't happened.
    virtual void setViewVisible(bool visible);

protected:
    /// Tells the list's window.
    void tellWindow(const Value& what) const {
        if (_controlSignal) _controlSignal->dispatch(what);
    }
    const Ref<ListSignal>& controlSignal() const { return _controlSignal; }
    /// What all rows of the list share.
    const Value& rowContext() const { return _context; }

private:
    int _index = -1;
    Value _dataInternal;
    Ref<ListSignal> _controlSignal;
    Value _context;
};

/// How a list makes its rows: `rowOf<FleetRow>`.
using RowClass = Ref<BaseListController> (*)();
template <class Row>
Ref<BaseListController> rowOf() {
    return make<Row>();
}

}  // namespace brinvale
