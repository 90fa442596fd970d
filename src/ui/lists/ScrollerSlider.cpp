/*
 * Couples a slider to a scroller in both directions. The scroller's signals lead to
 * showPosition(), updateRange() and updateOrientation(), which change only the slider, while
 * setValue() changes the slider and then the scroller. In page mode value and range count pages,
 * otherwise scroll positions. Scrollers, lists and items are held weakly, so each use locks them
 * first. ListSlider adds the updates of a list's items as a further reason to renew the range.
 */
#include "ui/lists/ScrollerSlider.h"

#include "base/Numbers.h"

namespace brinvale {

void ScrollerSlider::init() {
    Slider::init();
    updateVisible();
}

void ScrollerSlider::onDispose() {
    // Comes before the base class is disposed, because unlinking still updates the slider's
    // visibility.
    setControlScroller(nullptr);
    Slider::onDispose();
}

void ScrollerSlider::setControlScroller(const Ref<Scroller>& scroller) {
    const auto before = _scroller.lock();
    if (scroller == before) return;
    if (before) {
        before->onPageChanged().remove(on<&ScrollerSlider::showPosition>(this));
        before->onScrollPositionChanged().remove(on<&ScrollerSlider::showPosition>(this));
        before->onOrientationChanged().remove(on<&ScrollerSlider::updateOrientation>(this));
        before->onMaxScrollPositionChanged().remove(on<&ScrollerSlider::updateRange>(this));
    }
    _scroller = scroller;
    if (scroller) {
        scroller->onPageChanged().add(on<&ScrollerSlider::showPosition>(this));
        scroller->onScrollPositionChanged().add(on<&ScrollerSlider::showPosition>(this));
        scroller->onOrientationChanged().add(on<&ScrollerSlider::updateOrientation>(this));
        scroller->onMaxScrollPositionChanged().add(on<&ScrollerSlider::updateRange>(this));
        // The signals tell only later changes, so the present state is fetched here.
        updateOrientation();
        updateRange();
    }
    updateVisible();
}

/// The scroller isn't told what it has just said: that would end an overscroll.
void ScrollerSlider::showPosition() {
    if (const auto scroller = _scroller.lock())
        Slider::setValue(scroller->scrollMode() == Scroller::PAGE ? scroller->page() : scroller->scrollPosition());
}

void ScrollerSlider::setValue(double value) {
    if (value == this->value()) return;
    Slider::setValue(value);
    const auto scroller = _scroller.lock();
    if (!scroller) return;
    // Reads the value back, since Slider::setValue() may have limited it. The scroller's answer
    // comes through showPosition() and goes no further: a value of 3.5 sends 4, and the slider
    // then shows 4.
    const int position = toInt32(roundHalfUp(this->value()));
    if (scroller->scrollMode() == Scroller::PAGE)
        scroller->setPage(position);
    else
        scroller->setScrollPosition(position);
}

void ScrollerSlider::updateOrientation() {
    setOrientation(_scroller.lock()->orientation());
    updateVisible();
}

// The range is set before the position because Slider::setValue() limits to it: position 50 under
// an old maximum of 30 would show as 30.
void ScrollerSlider::updateRange() {
    const auto scroller = _scroller.lock();
    if (!scroller) return;
    setMin(0);
    setMax(scroller->scrollMode() == Scroller::PAGE ? scroller->lastPage() : scroller->maxScrollPosition());
    showPosition();
    updateVisible();
}

// Keeps the wish apart from the outcome, so a slider hidden for lack of pages comes back when
// there are some.
void ScrollerSlider::setVisible(bool visible) {
    _isWanted = visible;
    updateVisible();
}

void ScrollerSlider::updateVisible() {
    const auto scroller = _scroller.lock();
    // Pages decide this in fluent mode, too: without a page size above 0 the last page is 0 and
    // the slider stays hidden.
    Slider::setVisible(_isWanted && scroller && scroller->lastPage() > 0);
}

const ClassTable& ScrollerSlider::classTable() {
    static const ClassTable table = ClassTable::of<ScrollerSlider>("ScrollerSlider", Slider::classTable())
                                        .property("controlScroller", "Scroller", &ScrollerSlider::controlScroller,
                                                  &ScrollerSlider::setControlScroller)
                                        .creatable(madeWithFactory<ScrollerSlider>);
    return table;
}

// Lists

void ListSlider::setControlList(const Ref<ListControl>& list) {
    if (list == _list.lock()) return;
    // Must run while _items still refers to the former provider.
    leaveItems();
    _list = list;
    setControlScroller(list);
    const auto items = list ? list->dataProvider() : nullptr;
    _items = items;
    if (items) items->dataProviderUpdate().add(on<&ListSlider::onItemsChanged>(this));
}

void ListSlider::leaveItems() {
    if (const auto items = _items.lock()) items->dataProviderUpdate().remove(on<&ListSlider::onItemsChanged>(this));
}

void ListSlider::onDispose() {
    leaveItems();
    ScrollerSlider::onDispose();
}

const ClassTable& ListSlider::classTable() {
    static const ClassTable table =
        ClassTable::of<ListSlider>("ListSlider", ScrollerSlider::classTable())
            .property("controlList", "ListControl", &ListSlider::controlList, &ListSlider::setControlList)
            .creatable(madeWithFactory<ListSlider>);
    return table;
}

}  // namespace brinvale
