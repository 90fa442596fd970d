/*
 * Moves a clipped viewport of children along one axis and turns wheel, page and position requests
 * into scroll positions. Two positions are kept: a whole number held between 0 and the end, and a
 * wild one that may lie beyond either, which is where the content is drawn. Changes of either go
 * through updateScroll(), which stores both before it moves content or tells listeners. The end is
 * measured again when children come, go or move their bounds, and when the control's size along
 * the axis changes.
 */
#include "ui/lists/Scroller.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "ui/base/layout/UILayout.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

void Scroller::init() {
    GroupUIControl::init();
    interaction();
    container()->setClipContent(true);
    _viewport = framework().createGroup();
    _viewport->setWidth(width());
    _viewport->setHeight(height());
    // Put straight into the container, because addChildAt() of this class adds to the viewport
    // itself.
    container()->addChildAt(_viewport, childrenStartIndex());
    // Size and position setters use the viewport and the drag control without a check, so init()
    // has to come before them.
    _dragControl = make<ScrollerDragging>(*this);
    _dragValues = DragValues::getDefault();
}

void Scroller::onDispose() {
    for (auto* signal : {&_scrollStarted, &_scrollEnded, &_scrollPositionChanged, &_pageChanged, &_orientationChanged,
                         &_maxScrollPositionChanged})
        signal->removeAll();
    _dragControl->dispose();
    GroupUIControl::onDispose();
}

// The content

Ref<IBaseControl> Scroller::addChildAt(const Ref<IBaseControl>& child, int index) {
    watchChild(*child);
    _viewport->addChildAt(child, index);
    measureContent();
    return child;
}

Ref<IBaseControl> Scroller::removeChild(const Ref<IBaseControl>& child) {
    return removeChildAt(getChildIndex(child.get()));
}

Ref<IBaseControl> Scroller::removeChildAt(int index) {
    const auto child = _viewport->removeChildAt(index);
    // Without a child at that index nothing has changed, so nothing is measured.
    if (!child) return nullptr;
    unwatchChild(*child);
    measureContent();
    return child;
}

void Scroller::removeChildren() {
    // Listeners are taken off while the children can still be reached by index; a child left
    // watched would go on triggering measurements here.
    for (int i = 0; i < numChildren(); ++i) unwatchChild(*getChildAt(i));
    _viewport->removeChildren();
    measureContent();
}

void Scroller::watchChild(IBaseControl& child) {
    child.onRightBoundMoved().add(on<&Scroller::measureContent>(this));
    child.onBottomBoundMoved().add(on<&Scroller::measureContent>(this));
}

void Scroller::unwatchChild(IBaseControl& child) {
    child.onRightBoundMoved().remove(on<&Scroller::measureContent>(this));
    child.onBottomBoundMoved().remove(on<&Scroller::measureContent>(this));
}

void Scroller::measureContent() {
    // Starting from 0, children that lie wholly to the left of or above the origin add nothing.
    // Children spanning 0 to 80 and 100 to 250 give a width of 250.
    _contentWidth = _contentHeight = 0;
    for (int i = 0; i < numChildren(); ++i) {
        const auto child = getChildAt(i);
        _contentWidth = std::max(_contentWidth, child->x() + child->width());
        _contentHeight = std::max(_contentHeight, child->y() + child->height());
    }
    calculateMaxScrollPosition();
}

void Scroller::calculateMaxScrollPosition() {
    const double hidden = isHorizontal() ? _contentWidth - width() : _contentHeight - height();
    // Content of 250 in a width of 200 leaves an end of 50; content of 150 gives 0. The measured
    // end is stored first, even while a given one of 0 or more keeps the signal silent.
    if (keepMeasuredMax(NumberUtils::maxFastInt(toInt32(hidden), 0)) && _givenMax < 0)
        _maxScrollPositionChanged.dispatch();
}

// Stores the new end and tells whether it differs from the former, so that callers signal real
// changes only.
bool Scroller::keepMeasuredMax(int position) { return std::exchange(_measuredMax, position) != position; }

void Scroller::setMaxScrollPosition(int position) {
    if (position == _givenMax) return;
    _givenMax = position;
    _maxScrollPositionChanged.dispatch();
}

void Scroller::setNativeWidth(double width) {
    GroupUIControl::setNativeWidth(width);
    _viewport->setWidth(width);
    _dragControl->setWidth(width);
    // The width bears on the end only in a horizontal scroller; setNativeHeight() covers the other
    // orientations.
    if (isHorizontal()) calculateMaxScrollPosition();
}

void Scroller::setNativeHeight(double height) {
    GroupUIControl::setNativeHeight(height);
    _viewport->setHeight(height);
    _dragControl->setHeight(height);
    if (!isHorizontal()) calculateMaxScrollPosition();
}

// Position

void Scroller::setScrollPosition(int position) {
    // Clamping needs an end of at least 0, which the measuring above ensures for its own result.
    position = std::clamp(position, 0, maxScrollPosition());
    if (position != _scrollPosition) _dragControl->stopInertia();  // a glide would take the content away again
    // Called even when the position is the same: with an end of 100 and content dragged to 130,
    // setting 100 still brings the content back.
    updateScroll(position, position);
}

void Scroller::setWildScrollPosition(double position) {
    if (position == _wildScrollPosition) return;
    // With an end of 100, a wild 130 keeps the position at 100 while the content goes to 130; a
    // wild -20 keeps it at 0.
    updateScroll(toInt32(std::clamp(position, 0.0, static_cast<double>(maxScrollPosition()))), position);
}

void Scroller::updateScroll(int position, double wildPosition, bool isNewStart) {
    // Read before the new position is stored, because page() is worked out from it.
    const int pageBefore = page();
    // The exchange stands before the "or", so the position is stored in either case. A new start
    // counts as a move and as another page even if the numbers are the same.
    const bool hasMoved = std::exchange(_scrollPosition, position) != position || isNewStart;
    const bool isShifted = std::exchange(_wildScrollPosition, wildPosition) != wildPosition;
    const bool isOtherPage = page() != pageBefore || isNewStart;

    // The order matters: onScrolled() and placeContent() finish before the signals, so listeners
    // meet content that is already in place. A pull beyond the end changes the wild position
    // alone, and then only placeContent() runs.
    if (hasMoved) onScrolled(isOtherPage);
    if (isShifted) placeContent();
    if (isOtherPage) _pageChanged.dispatch();
    if (hasMoved) _scrollPositionChanged.dispatch();
}

// The viewport goes against the scroll direction: an offset of 40 sets it to -40, which brings
// what lies at 40 to the near edge.
void Scroller::moveViewport(double offset) {
    if (isHorizontal())
        _viewport->setX(-offset);
    else
        _viewport->setY(-offset);
}

void Scroller::setOrientation(const std::string& orientation) {
    if (orientation == _orientation) return;
    _orientation = orientation;
    _orientationChanged.dispatch();
}

// Pages

void Scroller::setScrollMode(const std::string& mode) {
    // Thrown before anything is stored, so the former mode stays in force.
    if (mode != PAGE && mode != FLUENT) throw UIError("Unsupported scroll mode " + mode + ", use fluent or page.");
    _scrollMode = mode;
}

double Scroller::pageSize() const {
    if (isHorizontal()) return pageWidth();
    return _orientation == VERTICAL ? pageHeight() : 1;
}

double Scroller::viewportSize() const {
    if (isHorizontal()) return width();
    return _orientation == VERTICAL ? height() : 0;
}

// Rounded up, so that a rest shorter than a page counts as one: an end of 250 with pages of 100
// gives last page 3.
int Scroller::lastPage() const { return pageSize() > 0 ? toInt32(std::ceil(maxScrollPosition() / pageSize())) : 0; }

int Scroller::page() const {
    if (pageSize() <= 0) return 0;
    const int end = maxScrollPosition();
    // At the end the last page counts as reached even if it is a short one. With an end of 250 and
    // pages of 100, position 250 is page 3, though dividing would give 2.
    return end > 0 && _scrollPosition == end ? lastPage() : toInt32(std::floor(_scrollPosition / pageSize()));
}

void Scroller::setPage(int page) {
    // A page beyond the end is cut by the clamping: page 3 of 100 each asks for 300, gets 250, and
    // page() then answers 3.
    if (page != this->page()) setScrollPosition(toInt32(page * pageSize()));
}

// Input

void Scroller::setMouseWheelEnabled(bool enabled) {
    _mouseWheelEnabled = enabled;
    if (enabled)
        interaction().onMouseWheel().add(on<&Scroller::onMouseWheel>(this));
    else
        interaction().onMouseWheel().remove(on<&Scroller::onMouseWheel>(this));
    updateInvisibleSkin();
}

int Scroller::automaticWheelSteps() const { return _scrollMode == PAGE ? toInt32(pageSize()) : 1; }

void Scroller::setMouseWheelSteps(int steps) {
    _mouseWheelSteps = steps;
    // Wheel turns gathered under the former count don't carry over to the new one.
    _wheelOffset = 0;
}

void Scroller::onMouseWheel(double delta) {
    _wheelOffset += toInt32(roundHalfUp(delta));
    // Small turns add up until they reach the step count, and opposite ones cancel out. The check
    // for 0 is needed when that count is 0, as there would be no direction to take.
    if (_wheelOffset == 0 || std::abs(_wheelOffset) < mouseWheelSteps()) return;
    // With 3 steps, three turns of -1 make -3, which moves forward once and empties the sum.
    // Anything above the count is dropped, so one event moves by one page or one scroll step.
    const int direction = std::exchange(_wheelOffset, 0) < 0 ? 1 : -1;
    if (_scrollMode == PAGE)
        setPage(page() + direction);
    else
        setScrollPosition(_scrollPosition + direction * _scrollStep);
}

void Scroller::setDragEnabled(bool enabled) {
    _dragControl->setEnabled(enabled);
    updateInvisibleSkin();
}

int Scroller::dragTolerance() const { return toInt32(_dragControl->dragTolerance()); }

// Skin

/// The pointer is taken over the whole area, not only over the content.
void Scroller::updateInvisibleSkin() {
    // A skin that is already there is kept, and the invisible one stays when dragging and wheel
    // are both switched off again.
    if (container()->skin() || (!dragEnabled() && !_mouseWheelEnabled)) return;
    container()->setSkin(framework().quadFrom(0, 0));
    _hasInvisibleSkin = true;
}

const Ref<UITexture>& Scroller::skin() const {
    static const Ref<UITexture> NONE;
    return _hasInvisibleSkin ? NONE : GroupUIControl::skin();
}

void Scroller::setSkin(const Ref<UITexture>& skin) {
    GroupUIControl::setSkin(skin);
    // Cleared before the update, which puts an invisible skin back if the container has none now
    // and input still needs it.
    _hasInvisibleSkin = false;
    updateInvisibleSkin();
}

const ClassTable& Scroller::classTable() {
    // Built once, on the first call. A pointer to a virtual setter such as setOrientation() still
    // reaches the override of a derived list when it is called.
    static const ClassTable table =
        ClassTable::of<Scroller>("Scroller", GroupUIControl::classTable())
            .property("orientation", "String", &Scroller::orientation, &Scroller::setOrientation)
            .property("scrollMode", "String", &Scroller::scrollMode, &Scroller::setScrollMode)
            .property("scrollPosition", "Int", &Scroller::scrollPosition, &Scroller::setScrollPosition)
            .property("wildScrollPosition", "Float", &Scroller::wildScrollPosition, &Scroller::setWildScrollPosition)
            .property("maxScrollPosition", "Int", &Scroller::maxScrollPosition, &Scroller::setMaxScrollPosition)
            .property("page", "Int", &Scroller::page, &Scroller::setPage)
            .property("pageWidth", "Int", &Scroller::pageWidth, &Scroller::setPageWidth)
            .property("pageHeight", "Int", &Scroller::pageHeight, &Scroller::setPageHeight)
            .property("scrollStep", "Int", &Scroller::scrollStep, &Scroller::setScrollStep)
            .property("mouseWheelEnabled", "Bool", &Scroller::mouseWheelEnabled, &Scroller::setMouseWheelEnabled)
            .property("mouseWheelSteps", "Int", &Scroller::mouseWheelSteps, &Scroller::setMouseWheelSteps)
            .property("dragEnabled", "Bool", &Scroller::dragEnabled, &Scroller::setDragEnabled)
            .property("dragTolerance", "Int", &Scroller::dragTolerance, &Scroller::setDragTolerance)
            .property("elastic", "Bool", &Scroller::elastic, &Scroller::setElastic)
            .property("snapToPage", "Bool", &Scroller::snapToPage, &Scroller::setSnapToPage)
            .property("snapPosition", "Int", &Scroller::snapPosition, &Scroller::setSnapPosition)
            .property("dragValues", "DragValues", &Scroller::dragValues, &Scroller::setDragValues)
            .signal("onScrollStarted", "UISignal<Void -> Void>")
            .signal("onScrollEnded", "UISignal<Void -> Void>")
            .creatable(madeWithFactory<Scroller>);
    return table;
}

}  // namespace brinvale
